/*
 * Turns the state of a submission into what the person sees: a dialog for lost files, one for
 * failed uploads or a failed post, a note about another report's submission, and the progress. The
 * dialogs hold no open state of their own. They open on the state of the result, and closing one
 * calls forgetResult, so the result has to be cleared for a dialog to go away.
 */
import { useAtomValue } from 'jotai';

import { questionnaireUploadProgressAtom } from '@/audits/attachments/attachment-state';
import { listMissingFiles } from '@/audits/attachments/missing-files';
import { getPostFailure, SubmittedBeforeError } from '@/audits/submission/submission-failure';
import { useReportForm } from '@/features/questionnaire/report-form';
import { fixedTexts } from '@/features/review/fixed-texts';
import { AttachmentErrorModalBase } from '@/features/review/missing-files-dialog';
import { UploadProgress } from '@/features/review/upload-progress';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, Text, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { type Submission } from './use-submission';

interface Props {
  submission: Submission;
}

/** Files that the phone no longer has: the person attaches them again, or submits without them. */
export function AttachmentErrorModal({ submission: { result, submitWithoutLost, forgetResult } }: Props) {
  // The entries come from the form's present values, not from the result, so the list follows what
  // the form holds at the time of rendering.
  return (
    <AttachmentErrorModalBase
      entries={listMissingFiles(useReportForm().getValues())}
      open={result?.state === 'files-missing'}
      onOpenChange={forgetResult}
      onCancel={forgetResult}
      onSubmit={submitWithoutLost}
    />
  );
}

/** Something didn't get through. What did is kept, so that another try sends only the rest. */
export function AttachmentUploadError({ submission }: Props) {
  const { result, submitRest, retry, discardChanges, forgetResult } = submission;
  const { LL } = useI18nContext();
  const { isOffline } = useConnectivity();
  const texts = LL.questionnaire;
  const isPostFailed = result?.state === 'not-posted';
  // The report had already been submitted before this try. Posting again can't help, so the dialog
  // offers to discard the changes in place of a retry.
  const isOver = isPostFailed && result.error instanceof SubmittedBeforeError;
  // Stays undefined when files failed, which makes the titles and descriptions below fall back to
  // the texts about uploads.
  const failure = isPostFailed ? getPostFailure(result.error, LL) : undefined;
  // Failed files bring their own rest and canRetry. A failed post has no rest, so the button that
  // submits the rest is left out, and it can be retried unless the report was submitted before.
  const { rest, canRetry } =
    result?.state === 'files-failed' ? result : { rest: undefined, canRetry: isPostFailed && !isOver };
  const isOpen = isPostFailed || result?.state === 'files-failed';
  // A report submitted before is let through to the full dialog even offline, since discarding the
  // changes is still offered there.
  if (isOffline && !isOver) {
    // No other press helps until the network is back. Behind it, the person can check out.
    return (
      <WarningDialog
        open={isOpen}
        onOpenChange={forgetResult}
        title={failure?.title ?? texts.error.submitFailed()}
        description={texts.teamReport.offlineReportSyncLocally.description()}
      >
        <Button onPress={forgetResult}>{LL.common.ok()}</Button>
      </WarningDialog>
    );
  }
  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={forgetResult}
      title={failure?.title ?? fixedTexts.attachmentUploadFailed}
      description={failure?.description ?? texts.alert.attachmentUploadFailed()}
    >
      <XStack jc="flex-end" gap="$tw3" flexWrap="wrap">
        <Button variant="outlined" onPress={forgetResult}>
          {isOver ? LL.common.close() : LL.common.no()}
        </Button>
        {isOver && <Button onPress={discardChanges}>{texts.summary.discardChanges()}</Button>}
        {rest && (
          <Button variant={canRetry ? 'outlined' : 'solid'} onPress={() => submitRest(rest)}>
            {LL.common.yes()}
          </Button>
        )}
        {canRetry && <Button onPress={retry}>{LL.common.retry()}</Button>}
      </XStack>
    </WarningDialog>
  );
}

/** Why the button is grey: one report is submitted at a time. */
export function OtherSubmission({ submission: { isRunning, isThisRunning } }: Props) {
  const { LL } = useI18nContext();
  // Shown just when a submission runs and it isn't this report's; for this one the progress dialog
  // is open instead.
  if (!isRunning || isThisRunning) return null;
  return (
    <Text caption ta="center" pb="$tw2" role="status">
      {LL.questionnaire.summary.otherSubmission()}
    </Text>
  );
}

export function SubmissionProgress({ submission, total }: Props & { total: number }) {
  // The count is shared through the atom, not kept per report. The dialog therefore opens on
  // isThisRunning, or the upload of another report would show up here.
  const uploaded = useAtomValue(questionnaireUploadProgressAtom);
  return <UploadProgress isOpen={submission.isThisRunning} uploaded={uploaded} total={total} />;
}
