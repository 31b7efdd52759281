/*
 * Adds up the points and the flag colours of a report. `countReportScore` puts follow-up questions
 * beside their parents, drops the answers that are not applicable, and then handles points and
 * colour separately for each question. Score questions get their colour from a ratio, the other
 * types from their answer or from the functions in `tally-flags`.
 */
import { AnswerText } from '@/domain/answer-flag';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { type Question } from '@/domain/question';
import { getPoints } from '@/domain/scores';

import { getCheckListFlagColor, getMultipleScoreFlagColor, getOpenFlagColor, getRangeFlagColor } from './tally-flags';

interface ColorCount {
  red: number;
  green: number;
  yellow: number;
}

export interface ReportTally {
  /** `raw` of `total`, or -1 when nothing is scored. */
  score: { weighted: number; total: number; raw: number };
  flag: ColorCount;
  /** The flags of score questions alone. */
  scoreFlag: ColorCount;
}

function getScoreColor({ answer, score = 0, negativeScoreToggle }: Question): keyof ColorCount | undefined {
  if (typeof answer !== 'number' || score === 0) return undefined;
  // With the toggle the scale runs from -score to score and is shifted onto 0 to 1: for a score of
  // 10, -10 gives 0, 0 gives 0.5 and 10 gives 1.
  const ratio = negativeScoreToggle ? (answer + score) / (2 * score) : answer / score;
  // The limits belong to the better colour: exactly 0.5 is yellow and exactly 0.8 is green.
  if (ratio < 0.5) return 'red';
  return ratio < 0.8 ? 'yellow' : 'green';
}

function getFlag(question: Question): unknown {
  switch (question.type) {
    case 'binary':
    case 'binary-with-red-flag':
      return question.answer;
    case 'range-flag':
      return getRangeFlagColor(question);
    case 'multiple-choice-score':
      return getMultipleScoreFlagColor(question);
    case 'checklist':
      return getCheckListFlagColor(question);
    case 'open':
      return getOpenFlagColor(question);
    default:
      return undefined;
  }
}

function getColor(question: Question): keyof ColorCount | undefined {
  if (question.type === 'score') return getScoreColor(question);
  const flag = getFlag(question);
  // Texts such as 'Error' or 'not-valid' match no colour, so those questions aren't counted as
  // flags.
  return (['red', 'yellow', 'green'] as const).find((color) => flag === `${color}-flag`);
}

/**
 * A multiple choice counts even without a matching option, so its attainable points still lower
 * the result; a scale counts only once it has a number.
 */
const isScored = ({ type, answer, score = 0 }: Question) =>
  type === 'multiple-choice-score' || (type === 'score' && score > 0 && typeof answer === 'number');

/** Follow-up questions count, one level deep. */
export function countReportScore(report: { questions?: Question[] }, asPercentage = false): ReportTally {
  const score = { weighted: -1, total: 0, raw: 0 };
  const flag = { red: 0, green: 0, yellow: 0 };
  const scoreFlag = { red: 0, green: 0, yellow: 0 };
  const questions = (report.questions ?? []).flatMap((question) => [question, ...getConditionalQuestions(question)]);
  // The filter runs after the follow-up questions were added, so it drops them one by one, by
  // their own answers.
  for (const question of questions.filter(({ answer }) => answer !== AnswerText.NOT_APPLICABLE)) {
    if (isScored(question)) {
      const { achieved, attainable } = getPoints(question);
      score.raw += achieved;
      score.total += attainable;
    }
    const color = getColor(question);
    if (!color) continue;
    flag[color] += 1;
    if (question.type === 'score') scoreFlag[color] += 1;
  }
  // The check keeps -1 for a report without points and avoids dividing by zero.
  if (score.total !== 0) score.weighted = (score.raw / score.total) * (asPercentage ? 100 : 1);
  return { score, flag, scoreFlag };
}
