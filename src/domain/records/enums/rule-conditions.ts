/*
 * Supplies the parts of a rule condition and the builders that turn a comparison into text. A
 * `Comparator` value is itself the key into `Expression`, so `Expression[Comparator.LESS_THAN](3,
 * 5)` gives '3 < 5'. The `satisfies` clause makes the compiler demand a builder for each
 * comparator, so a changed text must be changed in both places.
 */
import { type ValueOf } from '@/domain/value-of';

/** The left operand of a rule condition. */
export const ConditionType = {
  TOTAL_GREEN_FLAGS: 'Total count of GREEN answers',
  TOTAL_RED_FLAGS: 'Total count of RED answers',
  TOTAL_YELLOW_FLAGS: 'Total count of YELLOW answers',
  ALWAYS_TRUE: 'always-true',
} as const;
export type ConditionType = ValueOf<typeof ConditionType>;

/**
 * The two range comparators take three operands, the others two. 'In between' includes both
 * bounds: for 5 within 5 and 10 it gives '5 >= 5 && 5 <= 10'.
 */
export const Comparator = {
  IS_EQUAL: 'Is equal to',
  IS_NOT_EQUAL: 'Is not equal to',
  LESS_THAN_OR_EQUAL: 'Less than or equal to',
  GREATED_THAN_OR_EQUAL: 'Greater than or equal to',
  LESS_THAN: 'Less than',
  GREATER_THAN: 'Greater than',
  IN_BETWEEN: 'In between',
  NOT_IN_BETWEEN: 'Not in between',
  AND: 'And',
  OR: 'Or',
} as const;
export type Comparator = ValueOf<typeof Comparator>;

/**
 * Text is allowed beside numbers so that the result of one builder can be an operand of another.
 * It goes in without quotes.
 */
type Operand = string | number;

/** Builds the text of a comparison. Operands are written as they are, so the grouping of a longer chain is its reader's. */
export const Expression = {
  'Is equal to': (left: Operand, right: Operand) => `${left} == ${right}`,
  'Is not equal to': (left: Operand, right: Operand) => `${left} !== ${right}`,
  'Less than or equal to': (left: Operand, right: Operand) => `${left} <= ${right}`,
  'Greater than or equal to': (left: Operand, right: Operand) => `${left} >= ${right}`,
  'Less than': (left: Operand, right: Operand) => `${left} < ${right}`,
  'Greater than': (left: Operand, right: Operand) => `${left} > ${right}`,
  'In between': (value: Operand, lower: Operand, upper: Operand) => `${value} >= ${lower} && ${value} <= ${upper}`,
  'Not in between': (value: Operand, lower: Operand, upper: Operand) => `${value} < ${lower} || ${value} > ${upper}`,
  // Joins two finished texts: '3 > 1' and '2 < 5' give '3 > 1 && 2 < 5'.
  And: (left: Operand, right: Operand) => `${left} && ${right}`,
  Or: (left: Operand, right: Operand) => `${left} || ${right}`,
} satisfies Record<Comparator, (...operands: never[]) => string>;
