import { AnswerFlag, AnswerText, isAnswerFlag, toAnswerFlag } from './answer-flag';
import { hasAnswer } from './has-answer';
import { type Question, type RangeOptions } from './question';

const { GREEN_FLAG, YELLOW_FLAG, RED_FLAG } = AnswerFlag;

/** A decimal that is still being typed ends in "." and has no flag yet. */
function readNumber(answer: Question['answer']): number | undefined {
  if (typeof answer === 'number') return answer;
  const text = answer?.trim();
  return text && !text.endsWith('.') ? Number(text) : undefined;
}

/** The first range that holds the answer decides. Outside all ranges an answer is red where green is defined. */
export function getRangeFlagDetail(
  answer: Question['answer'],
  rangeOptions: RangeOptions[] | undefined,
  question?: Pick<Question, 'minRange' | 'maxRange'>,
): AnswerFlag | undefined {
  const value = readNumber(answer);
  if (value === undefined || Number.isNaN(value)) return undefined;
  if (value < (question?.minRange ?? -Infinity) || value > (question?.maxRange ?? Infinity)) return undefined;

  const options = rangeOptions ?? [];
  const match = options.find(({ rangeFrom, rangeTo }) => rangeFrom <= value && value <= rangeTo);
  if (match?.flag) return toAnswerFlag(match.flag);
  if (options.some(({ flag }) => flag === 'green')) return RED_FLAG;
  return options.some(({ flag }) => flag === 'red') ? GREEN_FLAG : undefined;
}

export function getScoreFlagDetail(question: Question): AnswerFlag | undefined {
  if (!hasAnswer(question)) return undefined;
  const answer = Number(question.answer);
  if (Number.isNaN(answer)) return GREEN_FLAG;
  const ratio = answer / (question.score ?? 0);
  // 0 is the middle of a scale that starts below it.
  if (ratio === 0) return question.negativeScoreToggle ? YELLOW_FLAG : RED_FLAG;
  if (ratio >= 0.8) return GREEN_FLAG;
  return ratio >= 0.5 ? YELLOW_FLAG : RED_FLAG;
}

export function hasRedChoice({ answers, checklistsV2 }: Question): boolean {
  return Boolean(checklistsV2?.some(({ label, hasRedFlag }) => hasRedFlag && answers?.includes(label)));
}

/** The flag of a question's own answer, without its follow-up questions. */
export function getQuestionFlagColor(question: Question): AnswerFlag | undefined {
  const { answer } = question;
  if (answer === AnswerText.NOT_APPLICABLE) return undefined;
  switch (question.type) {
    case 'binary':
    case 'binary-with-red-flag':
      return isAnswerFlag(answer) ? answer : undefined;
    case 'multiple-choice-score':
      return isAnswerFlag(question.flag) ? question.flag : undefined;
    case 'range-flag':
      return getRangeFlagDetail(answer, question.rangeOptions, question);
    case 'score':
      return getScoreFlagDetail(question);
    case 'checklist':
      if (!question.answers?.length || !question.checklistsV2) return undefined;
      return hasRedChoice(question) ? RED_FLAG : GREEN_FLAG;
    case 'open':
      return question.isTriggerIssue && question.issueFlag !== 'green' ? toAnswerFlag(question.issueFlag) : undefined;
    default:
      return undefined;
  }
}
