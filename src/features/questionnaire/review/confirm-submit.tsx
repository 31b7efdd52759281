import { useState } from 'react';

import { useIsQuestionnaireChangedQuery } from '@/audits/reports/questionnaire-version-controller';
import { QuestionnaireRedoConfirmation } from '@/features/questionnaire/questionnaire-redo-confirmation';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { type Submission, useReportSync } from './use-submission';

interface Props {
  submission: Submission;
}

/** The last step of an audit. A report that was checked out without a network is first brought to the server. */
export function ConfirmSubmit({ submission, isPendingUpload }: Props & { isPendingUpload?: boolean }) {
  const { LL } = useI18nContext();
  const { data: version } = useIsQuestionnaireChangedQuery();
  const sync = useReportSync();
  if (version?.latestQuestionnaire === false) return <ConfirmSubmitQuestionnaireVersion submission={submission} />;
  if (!isPendingUpload || sync.isSuccess || sync.isError) return <SubmitButton submission={submission} />;
  return (
    <Button
      disabled={sync.isPending}
      icon={sync.isPending && <Spinner color="$shade0" />}
      onPress={() => sync.mutate()}
    >
      {sync.isPending ? LL.common.syncing() : LL.common.syncServer()}
    </Button>
  );
}

function SubmitButton({ submission: { isRunning, submit } }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary.confirmSubmitModal;
  const [isAsking, setIsAsking] = useState(false);
  const confirm = () => {
    setIsAsking(false);
    submit();
  };
  return (
    <>
      <Button disabled={isAsking || isRunning} onPress={() => setIsAsking(true)}>
        {LL.common.submit()}
      </Button>
      <WarningDialog open={isAsking} onOpenChange={setIsAsking} title={texts.title()} description={texts.description()}>
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsAsking(false)}>
            {LL.common.no()}
          </Button>
          <Button disabled={isRunning} onPress={confirm}>
            {LL.common.yes()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}

/** Stands in its place when the questionnaire has a newer version: the person submits the old one, or begins anew. */
function ConfirmSubmitQuestionnaireVersion({ submission: { isRunning, submit } }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.alert;
  const [isAsking, setIsAsking] = useState(false);
  const confirm = () => {
    setIsAsking(false);
    submit();
  };
  return (
    <>
      <Button disabled={isRunning} onPress={() => setIsAsking(true)}>
        {LL.common.submit()}
      </Button>
      <WarningDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.questionnaireUpdated()}
        description={texts.questionnaireUpdateAvailable()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <QuestionnaireRedoConfirmation />
          <Button disabled={isRunning} onPress={confirm}>
            {LL.common.submit()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
