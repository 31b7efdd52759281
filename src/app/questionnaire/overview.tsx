import { Stack } from 'expo-router';

import { QuestionnaireOverviewScreen } from '@/features/questionnaire/review/questionnaire-overview-screen';
import { SectionSubmission } from '@/features/team-report/section-submission';
import { useI18nContext } from '@/i18n/i18n-context';

export default function QuestionnaireOverviewRoute() {
  const { LL } = useI18nContext();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: LL.questionnaire.questionsList() }} />
      <QuestionnaireOverviewScreen>
        <SectionSubmission />
      </QuestionnaireOverviewScreen>
    </>
  );
}
