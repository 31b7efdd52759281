import { useCallback, useDeferredValue, useSyncExternalStore } from 'react';

import { getQuestionFilePath } from '@/audits/attachments/attachment-names';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { type Question } from '@/domain/question';
import { Spinner } from '@/ui';

import { QuestionnaireQuestion } from './question/questionnaire-question';
import { useReportAddress } from './report-address';
import { useReportForm } from './report-form';

/** One question, and below it those that its answer opens. */
export function QuestionnaireQuestionContainer({ index }: { index: number }) {
  const { siteID, firebaseReportID, auditType } = useReportAddress();
  const reportID = auditType === 'team' ? getFirebaseReportID(firebaseReportID) : firebaseReportID;
  const filePath = (followUpPosition?: number) => getQuestionFilePath(siteID, reportID, index, followUpPosition);
  return (
    <>
      <QuestionnaireQuestion
        path={['questions', index]}
        questionNumber={index + 1}
        questionIndex={index}
        filePath={filePath()}
      />
      <FollowUps index={index} filePath={filePath} />
    </>
  );
}

interface FollowUpsProps {
  index: number;
  filePath: (followUpPosition: number) => string;
}

function FollowUps({ index, filePath }: FollowUpsProps) {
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
      questionIndex={position}
      filePath={filePath(position)}
      isConditionalQuestion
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
