import { useAtomValue } from 'jotai';

import { endSurvey, openSurveyAtom } from '@/services/survey/open-survey';

import { LateDialog } from './late-dialog';

const load = () => import('@/features/survey/survey-dialog');

/** The survey that people are asked to answer now, wherever they are. */
export function DueSurvey() {
  const survey = useAtomValue(openSurveyAtom);
  if (!survey) return null;
  return <LateDialog key={survey.npsReportId} load={load} props={{ survey }} onFailure={() => endSurvey(survey)} />;
}
