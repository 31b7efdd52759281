import { type AnswerFlag, type FlagCount } from './answer-flag';
import { getConditionalQuestions } from './conditional-questions';
import { type Question } from './question';
import { getQuestionFlagColor } from './question-flag';

export const noFlags = (): FlagCount => ({ 'green-flag': 0, 'yellow-flag': 0, 'red-flag': 0 });

/** The flags of a whole report, with the follow-up questions at every depth. */
export function getQuestionFlagCount(questions: Question[]): FlagCount {
  const count = noFlags();
  const add = (question: Question) => {
    getConditionalQuestions(question).forEach(add);
    const flag = getQuestionFlagColor(question);
    if (flag) count[flag] += 1;
  };
  questions.forEach(add);
  return count;
}

/** By category; follow-up questions count, one level deep, under the category of the first of them. */
export function getQuestionFlagCountPerCategory(questions: Question[]): Record<string, Partial<FlagCount>> {
  const counts = new Map<string, Partial<FlagCount>>();
  const add = (category = '', flag: AnswerFlag | undefined) => {
    if (!flag) return;
    const name = category.trim();
    const count = counts.get(name) ?? {};
    counts.set(name, { ...count, [flag]: (count[flag] ?? 0) + 1 });
  };
  for (const question of questions) {
    const followUps = getConditionalQuestions(question);
    for (const followUp of followUps) add(followUps[0]?.category, getQuestionFlagColor(followUp));
    add(question.category, getQuestionFlagColor(question));
  }
  return Object.fromEntries(counts);
}
