import { useIsMutating } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';

import { type OpenReport } from '@/audits/answering/open-report';
import { questionnaireUploadProgressAtom } from '@/audits/attachments/attachment-state';
import { usePrevalidateReportAttachmentController } from '@/audits/attachments/missing-files';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { openPayoff } from '@/audits/submission/payoff-data';
import { discardChanges } from '@/audits/submission/remove-submitted';
import { getFailureText, getPostFailure } from '@/audits/submission/submission-failure';
import { type LostFiles, type SubmissionResult, submitReport, submitRest } from '@/audits/submission/submit-report';
import { LostSectionError } from '@/audits/team/lost-section';
import { ReportSubmittedError } from '@/audits/team/submitted-report';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { useLeaveReport } from '@/features/questionnaire/report-address';
import { useI18nContext } from '@/i18n/i18n-context';
import { getFrontScreen } from '@/services/navigation/open-screen';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { useSubmissionGround } from './submission-ground';
import { useCompletenessCheck, useSubmitFailureToast } from './use-completeness-check';

const SUBMIT = ['submit-report'];

type Rest = NonNullable<Extract<SubmissionResult, { state: 'files-failed' }>['rest']>;

/** The whole report, or what is left of it without the files that failed. */
type Way = LostFiles | Rest;

/** Who answers another audit meanwhile, or looks at something else, isn't led away from there. */
function isInAudit({ key }: OpenReport): boolean {
  const { path, params } = getFrontScreen();
  const isOfReport = params.firebaseReportID === key.firebaseReportID;
  const isOfSection = key.sectionIndex === undefined || Number(params.sectionIndex) === key.sectionIndex;
  return path.startsWith('/questionnaire') && isOfReport && isOfSection;
}

/** Dialogs of their own tell that somebody else has the section, or that the whole is done. */
const isToldElsewhere = (error: unknown) => error instanceof LostSectionError || error instanceof ReportSubmittedError;

/** Submits the screen's report. One submission runs at a time, also when the person leaves the screen meanwhile. */
export function useSubmission() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.error;
  const ground = useSubmissionGround();
  const navigation = useNavigation();
  const toast = useToastController();
  const showFailure = useSubmitFailureToast();
  const isComplete = useCompletenessCheck();
  const leaveReport = useLeaveReport();
  const { prevalidateReportAttachment } = usePrevalidateReportAttachmentController();

  const getAuditName = () => {
    const { questionnaireName, siteName } = ground.report.form.getValues();
    return [questionnaireName, siteName].filter(Boolean).join(', ');
  };
  /** On other screens nobody could tell which audit it is about. */
  const tellFailure = (message: string, title?: string) =>
    showFailure(navigation.isFocused() ? message : [getAuditName(), message].filter(Boolean).join(': '), title);

  const submitThis = [...SUBMIT, ground.report.name];
  const { mutate, variables, data, reset } = useSingleMutation({
    mutationKey: submitThis,
    waitsFor: [SUBMIT],
    networkMode: 'always',
    meta: { skipGlobalError: true },
    // The progress of the last report would be shown until the first file arrives.
    onMutate: () => rootStateStore.set(questionnaireUploadProgressAtom, 0),
    mutationFn: (way: Way) => (typeof way === 'object' ? submitRest(ground, way) : submitReport(ground, way)),
    onSuccess: (result) => {
      // It may have arrived: the list tells, as soon as the server answers again.
      if (result.state === 'not-posted') void scheduleListController.invalidateScheduleQueries();
      if (result.state !== 'submitted') {
        // The dialogs are on the screen that the person has left.
        if (!navigation.isFocused()) {
          const { title, description } = getPostFailure(result.state === 'not-posted' && result.error, LL);
          tellFailure(description, title);
        }
        return;
      }
      const isOfTeam = ground.report.key.auditType === 'team';
      if (isOfTeam) void queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.report(ground.report.id) });
      if (isInAudit(ground.report) && !isOfTeam) {
        openPayoff(result.payoff);
      } else if (isOfTeam) {
        if (isInAudit(ground.report)) leaveReport();
        toast.show(LL.questionnaire.teamReport.submitSection.successMessage(), { preset: 'success' });
      } else if (ground.report.isOwn()) {
        toast.show(LL.questionnaire.payoff.reportSubmitted(), {
          message: getAuditName(),
          preset: 'success',
        });
      }
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
    },
    onError: (error) => {
      if (isToldElsewhere(error) && navigation.isFocused()) return;
      tellFailure(getFailureText(error, texts));
    },
  });

  const submit = (way: Way) => {
    if (!ground.report.isOnPhone()) return showFailure(texts.reportNotLoaded());
    if (isComplete()) mutate(way);
  };
  return {
    /** A submission of any report: the next one waits. */
    isRunning: useIsMutating({ mutationKey: SUBMIT }) > 0,
    isThisRunning: useIsMutating({ mutationKey: submitThis }) > 0,
    submit: () => submit(prevalidateReportAttachment ? 'looked-for' : 'asked-about'),
    submitWithoutLost: () => submit('given-up'),
    submitRest: (rest: Rest) => submit(rest),
    /** Asks nothing again that the person has answered already. */
    retry: () => variables && submit(variables),
    /** Why the last submission ended before its end, until `forgetResult`. */
    result: data,
    discardChanges: () => {
      reset();
      void discardChanges(ground.report);
      leaveReport();
      void scheduleListController.invalidateScheduleQueries();
    },
    forgetResult: reset,
  };
}

export type Submission = ReturnType<typeof useSubmission>;
