import { memo, useState } from 'react';

import { AnswerKeeper } from '@/audits/answering/answer-keeper';
import { AnswerSender } from '@/audits/answering/answer-sender';
import { useCheckInReportController } from '@/audits/check-in/check-in-report-controller';
import { reportService } from '@/audits/reports/report-service';
import { type Report } from '@/domain/report';
import { useCameraSettings } from '@/features/camera/use-camera-settings';

import { AnsweringProvider } from './answering';
import { ProgressTriggerProvider } from './progress-trigger';
import { QuestionnaireFooter } from './questionnaire-footer';
import { QuestionnaireForm } from './questionnaire-form';
import { QuestionnaireNewVersion } from './questionnaire-new-version';
import { QuestionnaireProgress } from './questionnaire-progress';
import { QuestionnaireSyncHeader } from './questionnaire-sync-header';
import { useReportAddress } from './report-address';
import { ReportForm, ReportFormProvider } from './report-form';
import { SectionResetAlertDialog } from './section-reset-alert-dialog';
import { useAnsweringLife } from './use-answering-life';

/** The answering screen over a loaded report. Its form is filled once: from then on what the person enters counts. */
export function Questionnaire({ report }: { report: Report }) {
  const address = useReportAddress();
  const { ensureFirebaseReportID } = useCheckInReportController();
  const [{ form, ...answering }] = useState(() => {
    const form = new ReportForm(report);
    const getQuestions = () => form.getValues().questions;
    const replace = (questions: Report['questions']) => form.setValue(['questions'], questions);
    const keeper = new AnswerKeeper(address, { get: getQuestions, replace });
    const ensureServerID = async (id: string) => {
      const knownID = reportService.getPresentID(id);
      const serverID = await ensureFirebaseReportID(id);
      // The server may have had answers of this report already, and they are on the phone now.
      if (serverID !== knownID) keeper.takeOver();
      return serverID;
    };
    const sender = new AnswerSender({ report: address, getQuestions, ensureServerID });
    return { form, keeper, sender };
  });
  return (
    <ReportFormProvider value={form}>
      <AnsweringProvider value={answering}>
        <ProgressTriggerProvider value={answering.keeper.keepSoon}>
          <Content />
        </ProgressTriggerProvider>
      </AnsweringProvider>
    </ReportFormProvider>
  );
}

/** Nothing of it is drawn again when the phone has moved. */
const Content = memo(function Content() {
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
  useCameraSettings();
  return null;
}
