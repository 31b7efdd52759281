import { useState } from 'react';

import { useIsQuestionnaireChangedQuery } from '@/audits/check-in/questionnaire-version-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { QuestionnaireRedoConfirmation } from './questionnaire-redo-confirmation';

/** Tells that the questionnaire has a newer version. Closed, it stays so until the server answers otherwise. */
export function QuestionnaireNewVersion() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.alert;
  const { data: verdict } = useIsQuestionnaireChangedQuery();
  const [closedVerdict, setClosedVerdict] = useState<typeof verdict>();
  const isOpen = verdict?.latestQuestionnaire === false && verdict !== closedVerdict;
  const close = () => setClosedVerdict(verdict);
  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={close}
      title={texts.questionnaireUpdated()}
      description={texts.questionnaireUpdatedQuestion()}
    >
      <XStack jc="flex-end" gap="$tw3">
        <QuestionnaireRedoConfirmation />
        <Button onPress={close}>{LL.common.continue()}</Button>
      </XStack>
    </WarningDialog>
  );
}
