import { useIsMutating, useMutation } from '@tanstack/react-query';
import { type Href, router } from 'expo-router';

import {
  setAttachmentErrors,
  usePrevalidateReportAttachmentController,
} from '@/audits/attachments/attachment-error-list';
import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { questionnaireUploadProgressAtom } from '@/audits/questionnaires/questionnaire-state';
import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { useShowScheduleList } from '@/audits/reports/questionnaire-version-controller';
import { reportService } from '@/audits/reports/report-service';
import { useCheckInReportController } from '@/audits/schedules/check-in-report-controller';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { type Report } from '@/domain/report';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { ReportForm } from '@/features/questionnaire/report-form';
import { validateReport } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';
import { firebaseReportIDCheckerAtom } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { hrefText } from '@/services/navigation/href';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { getMissingEntriesText } from './missing-entries';
import { payoffHref } from './payoff-data';
import { getFailureText } from './submission-failure';
import { type SubmissionGround, type SubmissionResult, submitReport, submitRest, syncReport } from './submit-report';

const SUBMIT = ['submit-report'];

type Rest = NonNullable<Extract<SubmissionResult, { state: 'files-failed' }>['rest']>;

/** Checks the files first where the organisation wants it, sends them unchecked, or goes on without those that failed. */
type Way = 'checked' | 'unchecked' | Rest;

export function useErrorToast() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return (message: string) =>
    toast.show(LL.questionnaire.error.submitFailed(), {
      message,
      nativeToastOptions: { preset: 'error', haptic: 'error' },
    });
}

/** Whether the report has all it needs. Otherwise the person is told what is missing. */
export function useCompletenessCheck() {
  const { LL } = useI18nContext();
  const showError = useErrorToast();
  return (report: Report): boolean => {
    const missing = getMissingEntriesText(validateReport(new ReportForm(report)), LL.questionnaire);
    if (missing) showError(missing);
    return !missing;
  };
}

/** The screen's report, with the id that it gets on the way. */
function useGround(): SubmissionGround {
  const { siteID, firebaseReportID } = useReportAddress();
  const [, setFirebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const { ensureFirebaseReportID } = useCheckInReportController();
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  return {
    siteID,
    firebaseReportID,
    uploadFiles: uploadAttachments,
    ensureServerID: async (id) => {
      const serverID = await ensureFirebaseReportID(id);
      rootStateStore.set(firebaseReportIDCheckerAtom, serverID);
      if (serverID !== id) setFirebaseReportID(serverID);
      return serverID;
    },
  };
}

/** Submits the screen's report. One submission runs at a time, also when the person leaves the screen meanwhile. */
export function useSubmission() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.error;
  const ground = useGround();
  const showError = useErrorToast();
  const isComplete = useCompletenessCheck();
  const showScheduleList = useShowScheduleList();
  const { prevalidateReportAttachment } = usePrevalidateReportAttachmentController();

  const { mutate, data, reset } = useMutation({
    mutationKey: SUBMIT,
    networkMode: 'always',
    meta: { skipGlobalError: true },
    mutationFn: (way: Way) =>
      typeof way === 'object'
        ? submitRest(way)
        : submitReport(ground, { checksFiles: prevalidateReportAttachment && way === 'checked' }),
    onSuccess: (result) => {
      if (result.state === 'files-missing') setAttachmentErrors(result.error);
      if (result.state === 'not-posted') observabilitySentry.logError(result.error);
      if (result.state !== 'submitted') return;
      showScheduleList();
      router.push(hrefText(payoffHref(result.payoff)) as Href);
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
    },
    onError: (error) => {
      observabilitySentry.logError(error, { firebaseReportID: ground.firebaseReportID });
      showError(getFailureText(error, texts));
    },
  });

  const start = (way: Way) => {
    // A second press comes before the button is drawn as disabled.
    if (queryClient.isMutating({ mutationKey: SUBMIT }) > 0) return;
    // That of the last report would be shown until the first file arrives.
    rootStateStore.set(questionnaireUploadProgressAtom, 0);
    mutate(way);
  };
  const submit = (way: 'checked' | 'unchecked' = 'checked') => {
    const firebaseReportID = reportService.getPresentID(ground.firebaseReportID);
    const report = reportService.getCache({ firebaseReportID });
    if (!report) showError(texts.reportNotLoaded());
    else if (isComplete(report)) start(way);
  };
  return {
    isRunning: useIsMutating({ mutationKey: SUBMIT }) > 0,
    submit,
    submitRest: (rest: Rest) => start(rest),
    /** Why the last submission ended before its end, until `forgetResult`. */
    result: data,
    forgetResult: reset,
  };
}

export type Submission = ReturnType<typeof useSubmission>;

/** Brings a checked-out report to the server before it is submitted. */
export function useReportSync() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const ground = useGround();
  return useMutation({
    networkMode: 'always',
    meta: { errorMessage: LL.errors.syncFailed() },
    mutationFn: async () => {
      const { hasAllFiles } = await syncReport(ground);
      if (!hasAllFiles) throw new Error(LL.errors.filesNotUploaded());
    },
    onSuccess: () => {
      const { title, description } = LL.questionnaire.syncSuccess;
      toast.show(title(), { message: description(), nativeToastOptions: { preset: 'done', haptic: 'success' } });
    },
  });
}
