import { type ValueOf } from './value-of';

/** The colour flag of an answer. */
export const AnswerFlag = {
  RED_FLAG: 'red-flag',
  YELLOW_FLAG: 'yellow-flag',
  GREEN_FLAG: 'green-flag',
} as const;
export type AnswerFlag = ValueOf<typeof AnswerFlag>;

/** The answer that marks a question as not applicable. */
export const AnswerText = {
  NOT_APPLICABLE: 'not-applicable',
} as const;
export type AnswerText = ValueOf<typeof AnswerText>;

/** How many answers carry each flag. */
export type FlagCount = Record<AnswerFlag, number>;

export const isAnswerFlag = (value: unknown): value is AnswerFlag =>
  value === AnswerFlag.GREEN_FLAG || value === AnswerFlag.YELLOW_FLAG || value === AnswerFlag.RED_FLAG;

/** Options inside a question carry "green", "yellow" or "red". */
export function toAnswerFlag(optionFlag: string | undefined): AnswerFlag | undefined {
  if (optionFlag === 'green') return AnswerFlag.GREEN_FLAG;
  if (optionFlag === 'yellow') return AnswerFlag.YELLOW_FLAG;
  return optionFlag === 'red' ? AnswerFlag.RED_FLAG : undefined;
}
