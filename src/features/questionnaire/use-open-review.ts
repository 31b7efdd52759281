import { useRouter } from '@/services/navigation/use-router';

import { useReportAddress } from './report-address';

type ReviewPath = '/questionnaire/overview' | '/questionnaire/summary';

/** Leads to the other screens of the audit. */
export function useOpenReview() {
  const { push } = useRouter();
  const query = useReportAddress();
  return (pathname: ReviewPath) => push({ pathname, query });
}
