import { useAtomValue } from 'jotai';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useIsActiveQuestion } from './active-question';
import { useReportForm } from './report-form';
import { useOpenReport } from './report-provider';
import { useQuestionnaireNavigation } from './use-questionnaire-navigation';

/** A step to another question draws no button of it again, but where the audit begins and ends. */
export function QuestionnaireFooter() {
  const { LL } = useI18nContext();
  const { onPressPrevious, onPressNext, onPressReview, onPressClear } = useQuestionnaireNavigation();
  const { questions } = useReportForm().getValues();
  const isFirst = useIsActiveQuestion(0);
  const isLast = useIsActiveQuestion(questions.length - 1);
  const [isClearing, setIsClearing] = useState(false);

  return (
    <XStack gap="$tw2" px="$tw4" py="$tw2" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button f={1} px="$tw2" variant="link" onPress={() => setIsClearing(true)}>
        {LL.common.clear()}
      </Button>
      <Button f={1} px="$tw2" variant="outlined" disabled={isFirst} onPress={onPressPrevious}>
        {LL.common.previous()}
      </Button>
      {isLast ? (
        <ReviewButton onPress={onPressReview} />
      ) : (
        <Button f={1} px="$tw2" onPress={onPressNext}>
          {LL.common.next()}
        </Button>
      )}
      <QuestionnaireClearQuestionModal isVisible={isClearing} setIsVisible={setIsClearing} onConfirm={onPressClear} />
    </XStack>
  );
}

/** Greyed while questions are unfinished. It then leads to those. */
function ReviewButton({ onPress }: { onPress: () => void }) {
  const { LL } = useI18nContext();
  const { questions } = useReportForm().getValues();
  const isComplete = useAtomValue(useOpenReport().answeredAtom) >= questions.length;
  return (
    <Button f={1} px="$tw2" opacity={isComplete ? 1 : 0.5} onPress={onPress}>
      {LL.common.review()}
    </Button>
  );
}

interface ModalProps {
  isVisible: boolean;
  setIsVisible: (isVisible: boolean) => void;
  onConfirm: () => void;
}

function QuestionnaireClearQuestionModal({ isVisible, setIsVisible, onConfirm }: ModalProps) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.clearQuestionConfirmation;
  const close = () => setIsVisible(false);
  const confirm = () => {
    onConfirm();
    close();
  };
  return (
    <WarningDialog open={isVisible} onOpenChange={setIsVisible} title={texts.title()} description={texts.description()}>
      <XStack jc="flex-end" gap="$tw3">
        <Button variant="outlined" onPress={close}>
          {LL.common.cancel()}
        </Button>
        <Button onPress={confirm}>{LL.common.ok()}</Button>
      </XStack>
    </WarningDialog>
  );
}
