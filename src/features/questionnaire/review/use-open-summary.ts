import { useReportAddress } from '@/features/questionnaire/report-address';
import { returnTo } from '@/services/navigation/open-screen';

/** Leads to the summary, or back to the one that the screen was opened from: a second one would take its photos. */
export function useOpenSummary() {
  const query = useReportAddress();
  return () => returnTo({ pathname: '/questionnaire/summary', query }, 'push');
}
