import { memo, useCallback, useDeferredValue, useSyncExternalStore } from 'react';

import { getConditionalQuestions } from '@/domain/conditional-questions';
import { type Question } from '@/domain/question';
import { Spinner } from '@/ui';

import { QuestionnaireQuestion } from './question/questionnaire-question';
import { useReportForm } from './report-form';

interface Props {
  index: number;
  /** Where the names of the files of this question, or of a follow-up question, begin. */
  getFilePath: (index: number, followUpPosition?: number) => string;
}

/** One question, and below it those that its answer opens. */
export const QuestionnaireQuestionContainer = memo(function QuestionnaireQuestionContainer({
  index,
  getFilePath,
}: Props) {
  return (
    <>
      <QuestionnaireQuestion path={['questions', index]} questionNumber={index + 1} filePath={getFilePath(index)} />
      <FollowUps index={index} getFilePath={getFilePath} />
    </>
  );
});

function FollowUps({ index, getFilePath }: Props) {
  const form = useReportForm();
  const answer = useAnswerWithFollowUps(index);
  // The pressed answer is marked before its follow-up questions are drawn.
  const drawnAnswer = useDeferredValue(answer);
  if (answer === undefined) return null;
  if (answer !== drawnAnswer) return <Spinner size="large" color="$primary" />;
  return getConditionalQuestions(form.getValues().questions[index]!).map((_, position) => (
    <QuestionnaireQuestion
      key={`${answer}/${position}`}
      path={['questions', index, 'conditionalQuestion', 'conditions', answer, position]}
      questionNumber={`${index + 1} ${String.fromCharCode(97 + position)}`}
      filePath={getFilePath(index, position)}
    />
  ));
}

/** Nothing for an answer that opens no questions, so that typing one redraws nothing here. */
function useAnswerWithFollowUps(index: number): string | undefined {
  const form = useReportForm();
  const follow = useCallback((notify: () => void) => form.follow(['questions', index], notify), [form, index]);
  return useSyncExternalStore(follow, () => {
    const question = form.getValue<Question>(['questions', index]);
    return question && getConditionalQuestions(question).length > 0 ? String(question.answer) : undefined;
  });
}
