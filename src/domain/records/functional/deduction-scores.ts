/*
 * Scores a report by starting from a maximum and adding losses of 0 or less, and chooses between
 * that and the weighted score of the questions. The total of the category weights is worked out
 * first, because each question's loss is scaled by its category's share of it.
 */
import { AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { type Questionnaire } from '@/domain/questionnaire';
import { roundInTwoDecimalPlaces } from '@/domain/rounding';
import { getChosenOption } from '@/domain/scores';

import { getFinalScoreQuestion } from './weighted-scores';

/** What a question takes off the maximum: 0 or less. */
export function getWeightedDeduction(question: Question, totalCategoryWeight?: number): number {
  const { type, answer, score = 0, categoryWeights } = question;
  if (answer === AnswerText.NOT_APPLICABLE) return 0;
  const isOnScale = type === 'score' && typeof answer === 'number' && score !== 0;
  // On a scale the base is a fraction, for a chosen option its points: -5 on a scale of 10 gives
  // -0.5.
  const base = isOnScale ? roundInTwoDecimalPlaces(answer / score) : (getChosenOption(question)?.score ?? 0);
  const loss = Math.min(base, 0);
  // With a category weight of 20 out of 50, -0.5 becomes -0.2. A total of 0 leaves the loss
  // unscaled, which also avoids dividing by zero.
  return totalCategoryWeight ? roundInTwoDecimalPlaces((loss * (categoryWeights ?? 0)) / totalCategoryWeight) : loss;
}

/** Each category's weight once, from its first question. */
function getTotalCategoryWeight(questions: Question[]): number {
  const weights = new Map<string, number>();
  for (const { category = '', categoryWeights } of questions) {
    // "Food/Drink" and "food drink" both become "food-drink" and count as one category.
    const key = category.replace(/[/\s]/g, '-').toLowerCase();
    if (!weights.has(key)) weights.set(key, categoryWeights ?? 0);
  }
  return [...weights.values()].reduce((total, weight) => total + weight, 0);
}

export function getFinalScoreDeduction(questions: Question[], maximum: number): { score: number; percentage: number } {
  const total = getTotalCategoryWeight(questions);
  const score = questions.reduce((rest, question) => rest + getWeightedDeduction(question, total), maximum);
  return {
    score: roundInTwoDecimalPlaces(score),
    percentage: roundInTwoDecimalPlaces((score / maximum) * 100),
  };
}

/** The report's score as a fraction. Without one (0, or nothing scored) it is 1 by deduction and -1 by questions. */
export function newCountScore(
  { questions }: { questions: Question[] },
  { deductionToggle = false, maxScore = 100 }: Pick<Questionnaire, 'deductionToggle' | 'maxScore'>,
): number {
  if (deductionToggle) return getFinalScoreDeduction(questions, maxScore).score / 100 || 1;
  // A percentage of NaN is falsy too, so `||` turns it into -1 just like 0.
  return getFinalScoreQuestion(questions).percentage / 100 || -1;
}
