import { returnTo } from '@/services/navigation/open-screen';

import { setActiveIndex } from './active-question';
import { useReportAddress } from './report-address';
import { useOpenReport } from './report-provider';

/**
 * For the other screens of an audit: shows the question at a position, from 0. It leads back to the answering screen
 * that lies beneath; a second one would save what the first one still holds.
 */
export function useOpenQuestion() {
  const report = useOpenReport();
  const query = useReportAddress();
  return (position: number) => {
    setActiveIndex(report, position);
    returnTo({ pathname: '/questionnaire', query });
  };
}
