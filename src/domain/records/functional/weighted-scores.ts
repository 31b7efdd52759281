/*
 * Weighs the answers of scales and of multiple choices, for one question and for a list.
 * `getFinalScoreQuestion` sums the weighted scores and the weights separately and divides them
 * only at the end, so heavier questions count for more.
 */
import { AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { roundInTwoDecimalPlaces } from '@/domain/rounding';
import { getChosenOption, getMaxScore, getOptionScores } from '@/domain/scores';

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** Nothing when it has no answer on its scale. */
function getWeightedAnswer({ type, answer, score = 0, scoreWeight }: Question): number | undefined {
  if (type !== 'score' || typeof answer !== 'number') return undefined;
  // 4 on a scale of 10 with weight 20 gives 8. Without a weight the scale's own maximum is used,
  // and a scale of 0 gives 0 instead of a division by zero.
  return score ? roundInTwoDecimalPlaces((answer / score) * (scoreWeight ?? score)) : 0;
}

/** A chosen option gives its part of all options' scores. */
export function countWeightedScore(question: Question): number | 'N/A' {
  const chosen = getChosenOption(question);
  if (!chosen) return getWeightedAnswer(question) ?? 'N/A';
  const all = sum(getOptionScores(question));
  // An option with 5 points, where all options add up to 15, gives 0.33.
  return all ? roundInTwoDecimalPlaces((chosen.score ?? 0) / all) : 0;
}

export function getWeight(question: Question): string {
  // Checking for a number keeps a weight of 0, which is shown as "0" and not as "N/A".
  if (question.type === 'score' && typeof question.scoreWeight === 'number') return String(question.scoreWeight);
  return question.type === 'multiple-choice-score' ? String(sum(getOptionScores(question))) : 'N/A';
}

export const getQuestionWeight = (question: Question) =>
  question.type === 'score' ? (question.scoreWeight ?? 0) : getMaxScore(question);

/** A chosen option gives its score, unweighted. */
export const getWeightedQuestionScore = (question: Question) =>
  getWeightedAnswer(question) ?? getChosenOption(question)?.score ?? 0;

/** `percentage` is NaN when nothing in the list has a weight. */
export function getFinalScoreQuestion(questions: Question[]): { score: number; percentage: number } {
  // Dropped from both sums, so a question that isn't applicable neither helps nor harms: 8 of 20
  // stays 40 percent whatever its weight.
  const answered = questions.filter(({ answer }) => answer !== AnswerText.NOT_APPLICABLE);
  const score = sum(answered.map(getWeightedQuestionScore));
  const weight = sum(answered.map(getQuestionWeight));
  return {
    score: roundInTwoDecimalPlaces(score),
    percentage: roundInTwoDecimalPlaces((score / weight) * 100),
  };
}
