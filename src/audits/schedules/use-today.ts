import { useSyncExternalStore } from 'react';

import { dayjs } from '@/domain/dates';
import { onAppActiveChange } from '@/platform/life-cycle';

const getToday = () => dayjs().format('YYYY-MM-DD');

function onMidnight(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(next, dayjs().endOf('day').diff() + 1);
  };
  const next = () => {
    listener();
    wait();
  };
  wait();
  // Timers stand still while a phone sleeps.
  const stopListening = onAppActiveChange(next);
  return () => {
    clearTimeout(timer);
    stopListening();
  };
}

/** "YYYY-MM-DD" by the phone's clock, also in an app that stays open overnight. */
export const useToday = () => useSyncExternalStore(onMidnight, getToday, getToday);
