import { QuestionnaireOverviewScreen } from '@/features/questionnaire/review/questionnaire-overview-screen';
import { SectionSubmission } from '@/features/team-report/section-submission';

export default function QuestionnaireOverviewRoute() {
  return (
    <QuestionnaireOverviewScreen>
      <SectionSubmission />
    </QuestionnaireOverviewScreen>
  );
}
