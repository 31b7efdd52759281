/*
 * Offers one button at a time: either to bring the report to the server, or to submit it after a
 * confirmation. When the sync ends, its state makes the component draw the submit button in place
 * of the first one. Submitting goes through a dialog, whose texts and choices depend on whether
 * the questionnaire has a newer version. The running of the submission itself lies with the
 * submission object that is passed in.
 */
import { useState } from 'react';

import { useIsQuestionnaireChangedQuery } from '@/audits/check-in/questionnaire-version-controller';
import { QuestionnaireRedoConfirmation } from '@/features/questionnaire/questionnaire-redo-confirmation';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { OtherSubmission } from './submission-dialogs';
import { useCompletenessCheck } from './use-completeness-check';
import { useReportSync } from './use-report-sync';
import { type Submission } from './use-submission';

interface Props {
  submission: Submission;
  /**
   * When left out, the report counts as already on the server and the sync step is skipped.
   */
  isPendingUpload?: boolean;
}

/** The last step of an audit. A report that was checked out without a network is first brought to the server. */
export function ConfirmSubmit({ submission, isPendingUpload }: Props) {
  const { LL } = useI18nContext();
  const { data: version } = useIsQuestionnaireChangedQuery();
  const sync = useReportSync();
  const isComplete = useCompletenessCheck();
  // While the version is still loading or unknown this is false, so only a clear "no" from the
  // query counts as outdated.
  const isOutdated = version?.latestQuestionnaire === false;
  // An outdated report skips the sync, so that the choice to begin anew comes first. A failed sync
  // leads on to submitting as well, so the person isn't stuck at this step.
  if (isOutdated || !isPendingUpload || sync.isSuccess || sync.isError) {
    return <SubmitButton submission={submission} isOutdated={isOutdated} />;
  }
  return (
    <Button
      disabled={sync.isPending}
      icon={sync.isPending && <Spinner color="$shade0" />}
      onPress={() => isComplete() && sync.mutate()}
    >
      {sync.isPending ? LL.common.syncing() : LL.common.syncServer()}
    </Button>
  );
}

/** When the questionnaire has a newer version, the person may also begin anew with that. */
function SubmitButton({ submission, isOutdated }: Props & { isOutdated: boolean }) {
  const { isRunning, submit } = submission;
  const { LL } = useI18nContext();
  const { alert, summary } = LL.questionnaire;
  const [isAsking, setIsAsking] = useState(false);
  const isComplete = useCompletenessCheck();
  // Only opens the dialog. Nothing is sent before confirm runs.
  const ask = () => {
    // Whoever may want to begin anew should know it before the last signature.
    if (isOutdated || isComplete()) setIsAsking(true);
  };
  // Closes the dialog before the submission starts. From then on isRunning, and no longer
  // isAsking, keeps the button disabled.
  const confirm = () => {
    setIsAsking(false);
    submit();
  };
  return (
    <>
      <OtherSubmission submission={submission} />
      <Button disabled={isAsking || isRunning} onPress={ask}>
        {LL.common.submit()}
      </Button>
      <WarningDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={isOutdated ? alert.questionnaireUpdated() : summary.confirmSubmitModal.title()}
        description={isOutdated ? alert.questionnaireUpdateAvailable() : summary.confirmSubmitModal.description()}
      >
        <XStack jc="flex-end" gap="$tw3">
          {isOutdated ? (
            <QuestionnaireRedoConfirmation />
          ) : (
            <Button variant="outlined" onPress={() => setIsAsking(false)}>
              {LL.common.no()}
            </Button>
          )}
          <Button disabled={isRunning} onPress={confirm}>
            {isOutdated ? LL.common.submit() : LL.common.yes()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
