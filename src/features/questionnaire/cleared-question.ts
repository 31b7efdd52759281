import { type Question } from '@/domain/question';

const nothing: Partial<Question> = {
  answer: '',
  answers: [],
  comment: '',
  flag: undefined,
  priority: undefined,
  photos: [],
  videos: [],
  documents: [],
  uom: '',
};

/** Without anything that was entered, in the follow-up questions of all answers too. Their recommendations stay. */
export function clearedQuestion(question: Question): Question {
  const { isConditional, conditionalQuestion } = question;
  const cleared = { ...question, ...nothing, remedy: '' };
  if (!isConditional) return cleared;
  const conditions = Object.entries(conditionalQuestion?.conditions ?? {}).map(([answer, followUps]) => [
    answer,
    followUps.map((followUp) => ({ ...followUp, ...nothing })),
  ]);
  return { ...cleared, conditionalQuestion: { ...conditionalQuestion, conditions: Object.fromEntries(conditions) } };
}
