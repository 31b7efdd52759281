import { useAtomValue } from 'jotai';
import { Fragment, memo, useEffect } from 'react';

import { loadFileSheets } from '@/features/camera/late-sheets';
import { fetchAhead } from '@/platform/fetch-ahead';
import { rootStateStore } from '@/services/stores/root-state-store';

import { loadQuestionSheets } from './late-sheets';
import { QuestionnaireFooter } from './questionnaire-footer';
import { QuestionnaireForm } from './questionnaire-form';
import { QuestionnaireNewVersion } from './questionnaire-new-version';
import { QuestionnaireProgress } from './questionnaire-progress';
import { QuestionnaireSyncHeader } from './questionnaire-sync-header';
import { useOpenReport } from './report-provider';
import { SectionResetAlertDialog } from './section-reset-alert-dialog';
import { useAnsweringLife } from './use-answering-life';

/** The questions of the open report. Nothing of it is drawn again when the phone has moved. */
export const Questionnaire = memo(function Questionnaire() {
  const version = useAtomValue(useOpenReport().versionAtom, { store: rootStateStore });
  return (
    <Fragment key={version}>
      <Life />
      <QuestionnaireSyncHeader />
      <QuestionnaireProgress />
      <QuestionnaireForm />
      <QuestionnaireFooter />
      <QuestionnaireNewVersion />
      <SectionResetAlertDialog />
    </Fragment>
  );
});

function Life() {
  useAnsweringLife();
  // Whoever has opened an audit can answer it without a network.
  useEffect(() => [loadFileSheets, loadQuestionSheets].forEach(fetchAhead), []);
  return null;
}
