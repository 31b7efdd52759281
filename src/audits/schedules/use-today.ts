import { useSyncExternalStore } from 'react';

import { dayjs } from '@/domain/dates';
import { onAppActiveChange } from '@/platform/life-cycle';

const getToday = () => dayjs().format('YYYY-MM-DD');
const getMinute = () => dayjs().startOf('minute').valueOf();

const onNext = (unit: 'day' | 'minute') => (listener: () => void) => {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(next, dayjs().endOf(unit).diff() + 1);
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
};

const onMidnight = onNext('day');
const onNextMinute = onNext('minute');

/** "YYYY-MM-DD" by the phone's clock, also in an app that stays open overnight. */
export const useToday = () => useSyncExternalStore(onMidnight, getToday, getToday);

/** When the present minute began, for what may begin or end while somebody looks at it. */
export const useMinute = () => useSyncExternalStore(onNextMinute, getMinute, getMinute);
