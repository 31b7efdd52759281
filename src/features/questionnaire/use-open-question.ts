import { type Href, router } from 'expo-router';

import { hrefText } from '@/services/navigation/href';

import { setActiveIndex } from './active-question';
import { useReportAddress } from './report-address';

/**
 * For the other screens of an audit: shows the question at a position, from 0. It leads back to the answering screen
 * that lies beneath; a second one would save what the first one still holds.
 */
export function useOpenQuestion() {
  const query = useReportAddress();
  return (position: number) => {
    setActiveIndex(position);
    router.dismissTo(hrefText({ pathname: '/questionnaire', query }) as Href);
  };
}
