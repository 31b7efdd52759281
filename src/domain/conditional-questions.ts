import { hasAnswer } from './has-answer';
import { type Question } from './question';

/** The follow-up questions that the current answer opens. */
export function getConditionalQuestions(question: Question): Question[] {
  if (!question.isConditional || !hasAnswer(question)) return [];
  const followUps = question.conditionalQuestion?.conditions?.[String(question.answer)];
  // A typed answer such as "constructor" finds something that is no list.
  return Array.isArray(followUps) ? followUps : [];
}
