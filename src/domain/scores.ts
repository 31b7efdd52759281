import { AnswerText } from './answer-flag';
import { type Question, type ScoredChoice } from './question';
import { roundInTwoDecimalPlaces } from './rounding';

/** The option that the answer names, of a multiple choice with scores. */
export function getChosenOption({ type, answer, multipleChoiceScore }: Question): ScoredChoice | undefined {
  if (type !== 'multiple-choice-score') return undefined;
  return multipleChoiceScore?.find(({ label }) => label === String(answer));
}

export const getOptionScores = ({ multipleChoiceScore }: Question) =>
  (multipleChoiceScore ?? []).map(({ score }) => score ?? 0);

export function getMaxScore(question: Question): number {
  if (question.type === 'score') return question.score ?? 0;
  if (question.type !== 'multiple-choice-score') return 0;
  const scores = getOptionScores(question);
  return scores.length ? Math.max(...scores) : 0;
}

export function getRawScore(question: Question): number {
  if (question.type === 'score') return typeof question.answer === 'number' ? question.answer : 0;
  return getChosenOption(question)?.score ?? 0;
}

/** A question's share of the report's score: its weight, where it has one, stands for its highest score. */
export function getPoints(question: Question): { achieved: number; attainable: number } {
  if (question.answer === AnswerText.NOT_APPLICABLE) return { achieved: 0, attainable: 0 };
  const highest = getMaxScore(question);
  const raw = getRawScore(question);
  const weight = question.scoreWeight ?? 0;
  if (weight <= 0) return { achieved: raw, attainable: highest };
  return { achieved: highest ? (raw / highest) * weight : 0, attainable: weight };
}

export const getTotalScore = (questions: Question[]) =>
  questions.reduce((sum, question) => sum + getPoints(question).attainable, 0);

export const getFinalScore = (questions: Question[]) =>
  roundInTwoDecimalPlaces(questions.reduce((sum, question) => sum + getPoints(question).achieved, 0));

/** A whole number, or NaN when nothing in the list is scored. */
export const getFinalScorePercentage = (questions: Question[]) =>
  Math.round((getFinalScore(questions) / getTotalScore(questions)) * 100);
