import { useState } from 'react';

import { useRedoReport } from '@/audits/check-in/questionnaire-version-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Spinner, useToastController, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** Begins the screen's report anew, after a question. Draw it only while it is offered: it watches the position. */
export function QuestionnaireRedoConfirmation() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.toast;
  const toast = useToastController();
  const [isAsking, setIsAsking] = useState(false);
  const { redoReport, isRedoing } = useRedoReport({
    onRedone: () =>
      toast.show(texts.updateComplete(), {
        message: texts.updateCompleteMsg(),
        preset: 'success',
      }),
  });
  return (
    <>
      <Button variant="outlined" boc="$indicatorred" color={color.indicatorred} onPress={() => setIsAsking(true)}>
        {LL.common.redo()}
      </Button>
      <WarningDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={LL.questionnaire.alert.redoConfirmation()}
        description={LL.questionnaire.alert.redoQuestionnaireWarning()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" onPress={() => setIsAsking(false)}>
            {LL.common.no()}
          </Button>
          <Button disabled={isRedoing} icon={isRedoing && <Spinner color="$shade0" />} onPress={redoReport}>
            {LL.common.yes()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}
