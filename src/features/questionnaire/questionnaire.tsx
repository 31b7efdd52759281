import { memo } from 'react';

import { QuestionnaireFooter } from './questionnaire-footer';
import { QuestionnaireForm } from './questionnaire-form';
import { QuestionnaireNewVersion } from './questionnaire-new-version';
import { QuestionnaireProgress } from './questionnaire-progress';
import { QuestionnaireSyncHeader } from './questionnaire-sync-header';
import { SectionResetAlertDialog } from './section-reset-alert-dialog';
import { useAnsweringLife } from './use-answering-life';

/** The questions of the open report. Nothing of it is drawn again when the phone has moved. */
export const Questionnaire = memo(function Questionnaire() {
  return (
    <>
      <Life />
      <QuestionnaireSyncHeader />
      <QuestionnaireProgress />
      <QuestionnaireForm />
      <QuestionnaireFooter />
      <QuestionnaireNewVersion />
      <SectionResetAlertDialog />
    </>
  );
});

function Life() {
  useAnsweringLife();
  return null;
}
