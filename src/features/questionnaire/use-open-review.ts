import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';

import { useRouter } from '@/services/navigation/use-router';

import { useReportAddress } from './report-address';

type ReviewPath = '/questionnaire/overview' | '/questionnaire/summary';

/** Leads to the other screens of the audit. */
export function useOpenReview() {
  const { push } = useRouter();
  const query = useReportAddress();
  // This screen can still be pressed while the next one is drawn.
  const isLeaving = useRef(false);
  useFocusEffect(useCallback(() => void (isLeaving.current = false), []));
  return (pathname: ReviewPath) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    push({ pathname, query });
  };
}
