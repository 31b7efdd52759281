import { useRouter } from '@/services/navigation/use-router';

import { useAnswering } from './answering';
import { useReportAddress } from './report-address';

type ReviewPath = '/questionnaire/overview' | '/questionnaire/summary';

/** Leads to a screen that shows the answers as the phone has them. */
export function useOpenReview() {
  const { push } = useRouter();
  const { keeper } = useAnswering();
  const query = useReportAddress();
  return (pathname: ReviewPath) => {
    void keeper.keep();
    push({ pathname, query });
  };
}
