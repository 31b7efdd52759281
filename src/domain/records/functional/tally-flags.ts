/**
 * The colours that `countReportScore` counts. They differ on purpose from those that the auditor sees
 * (`getQuestionFlagColor`), and give a text of their own where there is no colour.
 */
import { AnswerFlag, AnswerText, toAnswerFlag } from '@/domain/answer-flag';
import { type OptionFlag, type Question, type RangeOptions } from '@/domain/question';

/** Old checklists hold plain texts. */
const isUnlabelled = (item: unknown) =>
  typeof item === 'object' && item !== null && 'label' in item && 'hasRedFlag' in item && (item.label ?? null) === null;

export function getCheckListFlagColor({ checklistsV2, answers }: Question): AnswerFlag | 'not-valid' {
  const items = Array.isArray(checklistsV2) ? checklistsV2 : [];
  const isNotApplicable = answers?.length === 1 && answers[0] === AnswerText.NOT_APPLICABLE;
  if (!items.length || isUnlabelled(items[0]) || !answers || isNotApplicable) return 'not-valid';
  const isRed = items.some(({ label, hasRedFlag }) => hasRedFlag && label && answers.includes(label));
  return isRed ? AnswerFlag.RED_FLAG : AnswerFlag.GREEN_FLAG;
}

export function getMultipleScoreFlagColor({ multipleChoiceScore, answer }: Question): AnswerFlag | 'Error' {
  return toAnswerFlag(multipleChoiceScore?.find(({ label }) => label === answer)?.flag) ?? 'Error';
}

export function getOpenFlagColor({ answer, comment, isTriggerIssue, issueFlag }: Question): AnswerFlag | '' {
  if (answer === AnswerText.NOT_APPLICABLE || !comment || !isTriggerIssue || issueFlag === 'green') return '';
  return toAnswerFlag(issueFlag) ?? '';
}

/** A boundary that two ranges share belongs to the upper one. Three and more ranges aren't looked at. */
function getRangeWord(answer: number, first: RangeOptions, others: RangeOptions[]): OptionFlag | undefined {
  const fallback = first.flag === 'green' ? 'red' : 'green';
  const [second] = others;
  if (others.length > 1) return fallback;
  const isSecondLower = second?.rangeTo === first.rangeFrom;
  const upper = second && !isSecondLower ? second : first;
  const lower = isSecondLower ? second : first;
  if (second && lower.rangeFrom <= answer && answer < lower.rangeTo) return lower.flag;
  return upper.rangeFrom <= answer && answer <= upper.rangeTo ? upper.flag : fallback;
}

export function getRangeFlagColor({ answer, rangeOptions }: Question): AnswerFlag | 'not-applicable' | 'Error' {
  if (typeof answer !== 'number' || Number.isNaN(answer)) return AnswerText.NOT_APPLICABLE;
  const [first, ...others] = rangeOptions ?? [];
  return (first && toAnswerFlag(getRangeWord(answer, first, others))) ?? 'Error';
}
