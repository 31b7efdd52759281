import { useIsMutating, useMutation } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';

import { questionnaireUploadProgressAtom } from '@/audits/attachments/attachment-state';
import { usePrevalidateReportAttachmentController } from '@/audits/attachments/missing-files';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { payoffHref } from '@/audits/submission/payoff-data';
import { getFailureText } from '@/audits/submission/submission-failure';
import { type SubmissionResult, submitReport, submitRest } from '@/audits/submission/submit-report';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { openScreen, returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';

import { traced, useSubmissionGround } from './submission-ground';
import { useCompletenessCheck, useSubmitFailureToast } from './use-completeness-check';

const SUBMIT = ['submit-report'];

type Rest = NonNullable<Extract<SubmissionResult, { state: 'files-failed' }>['rest']>;

/** Checks the files first where the organisation wants it, sends them unchecked, or goes on without those that failed. */
type Way = 'checked' | 'unchecked' | Rest;

/** Submits the screen's report. One submission runs at a time, also when the person leaves the screen meanwhile. */
export function useSubmission() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.error;
  const ground = useSubmissionGround();
  const navigation = useNavigation();
  const showFailure = useSubmitFailureToast();
  const isComplete = useCompletenessCheck();
  const { prevalidateReportAttachment } = usePrevalidateReportAttachmentController();

  const { mutate, data, reset } = useMutation({
    mutationKey: SUBMIT,
    networkMode: 'always',
    meta: { skipGlobalError: true },
    mutationFn: (way: Way) =>
      traced('submitReport', ground, () =>
        typeof way === 'object'
          ? submitRest(ground, way)
          : submitReport(ground, { checksFiles: prevalidateReportAttachment && way === 'checked' }),
      ),
    onSuccess: (result) => {
      if (result.state === 'not-posted') observabilitySentry.logError(result.error);
      if (result.state !== 'submitted') {
        // The dialogs are on the screen that the person has left.
        if (!navigation.isFocused()) showFailure(texts.submitFailedMsg());
        return;
      }
      returnTo(ROUTE.schedules);
      openScreen(payoffHref(result.payoff));
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
    },
    onError: (error) => {
      observabilitySentry.logError(error, { firebaseReportID: ground.report.id });
      showFailure(getFailureText(error, texts));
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
    if (!ground.report.isOnPhone()) showFailure(texts.reportNotLoaded());
    else if (isComplete()) start(way);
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
