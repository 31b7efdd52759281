import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { useAnswering } from './answering';
import { useQuestionnaireNavigation } from './use-questionnaire-navigation';

export function QuestionnaireFooter() {
  const { LL } = useI18nContext();
  const { bottom } = useSafeAreaInsets();
  const { keeper } = useAnswering();
  const navigation = useQuestionnaireNavigation();
  const { activeIndex, shouldGoToPreview, onPressPrevious, onPressNext, onPressClear } = navigation;
  const [isClearing, setIsClearing] = useState(false);
  const { count, total } = useAtomValue(keeper.progressAtom);
  const isComplete = total > 0 && count === total;

  return (
    <XStack gap="$tw2" px="$tw4" pt="$tw2" pb={bottom + 8} bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button f={1} variant="link" onPress={() => setIsClearing(true)}>
        {LL.common.clear()}
      </Button>
      <Button f={1} variant="outlined" disabled={activeIndex === 0} onPress={onPressPrevious}>
        {LL.common.previous()}
      </Button>
      <Button f={1} disabled={shouldGoToPreview && !isComplete} onPress={onPressNext}>
        {shouldGoToPreview ? LL.common.review() : LL.common.next()}
      </Button>
      <QuestionnaireClearQuestionModal isVisible={isClearing} setIsVisible={setIsClearing} onConfirm={onPressClear} />
    </XStack>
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
