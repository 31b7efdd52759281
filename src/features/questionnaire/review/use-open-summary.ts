import { type Href, router, useNavigation } from 'expo-router';

import { useReportAddress } from '@/features/questionnaire/report-address';
import { hrefText } from '@/services/navigation/href';

/** Leads to the summary, or back to the one that the screen was opened from: a second one would take its photos. */
export function useOpenSummary() {
  const query = useReportAddress();
  const navigation = useNavigation();
  return () => {
    const isBeneath = navigation.getState()?.routes.some(({ name }) => name === 'questionnaire/summary');
    router[isBeneath ? 'dismissTo' : 'push'](hrefText({ pathname: '/questionnaire/summary', query }) as Href);
  };
}
