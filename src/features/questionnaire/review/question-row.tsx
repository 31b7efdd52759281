import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';

import { type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Text, View, XStack, YStack } from '@/ui';
import { Pressable, PressableIcon } from '@/ui/pressable';

import { AnswerBlock } from './answer-block';

interface Props {
  /** Before the text. */
  no: string | number;
  question: Question;
  isIndented?: boolean;
  onPress: () => void;
  /** With it, the row shows the answer, and a button that folds it. */
  answer?: { isFolded: boolean; onToggle: () => void };
}

/** Leads to a question. */
export function QuestionRow({ no, question, isIndented, onPress, answer }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.gallery.details;
  return (
    <XStack ai="flex-start" borderTopWidth={1} boc="$neutralGray200" pl={isIndented ? '$tw8' : '$tw4'}>
      <Pressable
        f={1}
        miw={0}
        jc="flex-start"
        py="$tw3"
        pl={0}
        pr="$tw2"
        hoverStyle={{ bg: '$neutralGray50' }}
        onPress={onPress}
      >
        <YStack f={1} miw={0} gap="$tw1" ai="flex-start">
          <Text bold ta="left">
            {question.answerRequired && <Text red>* </Text>}
            {no}. {question.content}
          </Text>
          {answer && !answer.isFolded && <AnswerBlock question={question} />}
        </YStack>
      </Pressable>
      {answer ? (
        <PressableIcon
          p="$tw3"
          mr="$tw1"
          br="$tw6"
          aria-label={`${answer.isFolded ? texts.show() : texts.hide()}: ${texts.answer()} ${no}`}
          aria-expanded={!answer.isFolded}
          onPress={answer.onToggle}
        >
          {answer.isFolded ? (
            <ChevronDown size={20} color={color.neutralGray800} />
          ) : (
            <ChevronUp size={20} color={color.neutralGray800} />
          )}
        </PressableIcon>
      ) : (
        <View w="$tw4" />
      )}
    </XStack>
  );
}
