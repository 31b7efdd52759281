import { type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, YStack } from '@/ui';

import { getAnswerText, isText } from './answer-text';

/** What was answered, and the comment below it. The comment of a text is its answer. */
export function AnswerBlock({ question }: { question: Question }) {
  const { LL } = useI18nContext();
  return (
    <YStack gap="$tw1">
      <Text ta="left">
        {LL.gallery.details.answer()}: {getAnswerText(question, LL)}
      </Text>
      {!!question.comment && !isText(question) && (
        <Text caption gray ta="left">
          {LL.questionnaire.comment()}: {question.comment}
        </Text>
      )}
    </YStack>
  );
}
