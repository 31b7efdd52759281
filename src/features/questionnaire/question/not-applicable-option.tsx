import { useRef } from 'react';

import { AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { useReportForm } from '@/features/questionnaire/report-form';

import { useEntered, useQuestion } from './open-question';
import { QuestionOption } from './question-option';

export const { NOT_APPLICABLE } = AnswerText;

/** What marks a question as not applicable, or takes that back with an empty text. */
function notApplicable({ type, uomOptions }: Question, value: typeof NOT_APPLICABLE | ''): Partial<Question> {
  const entered: Partial<Question> = { answer: value, flag: undefined };
  if (type === 'checklist') return { ...entered, answers: value ? [value] : [] };
  return type === 'number' && uomOptions?.length && value ? { ...entered, uom: '' } : entered;
}

/** Whatever would have to be chosen from is missing. */
function isWithoutChoices({ type, multipleChoices, multipleChoiceScore, checklistsV2 }: Question): boolean {
  switch (type) {
    case 'multiple-choice':
      return !multipleChoices?.length;
    case 'multiple-choice-score':
      return !multipleChoiceScore?.length;
    case 'checklist':
      return !checklistsV2?.length;
    default:
      return false;
  }
}

interface Props {
  /** The answer is a text, which the comment holds. */
  isText?: boolean;
}

/** Only for a question that may stay without an answer, or that can't be answered: no audit may be stuck for that. */
export function NotApplicableOption({ isText = false }: Props) {
  const form = useReportForm();
  const { path, question, enter } = useQuestion();
  const typed = useRef<Pick<Question, 'answer' | 'comment'>>({ answer: '', comment: '' });
  const isSelected = useEntered(({ answer, answers, comment }) =>
    isText ? comment === NOT_APPLICABLE : answer === NOT_APPLICABLE || Boolean(answers?.includes(NOT_APPLICABLE)),
  );
  if (question.answerRequired && !isWithoutChoices(question)) return null;
  const press = () => {
    if (!isText) return enter(notApplicable(question, isSelected ? '' : NOT_APPLICABLE));
    // A text that took minutes comes back after a slip of the finger.
    if (isSelected) return enter(typed.current);
    const { answer = '', comment = '' } = form.getValue<Question>(path)!;
    typed.current = { answer, comment };
    enter({ ...notApplicable(question, NOT_APPLICABLE), comment: NOT_APPLICABLE });
  };
  return <QuestionOption label="N/A" value={NOT_APPLICABLE} isSelected={isSelected} onPress={press} />;
}

export const useIsNotApplicable = () => useEntered(({ answer }) => answer === NOT_APPLICABLE);
