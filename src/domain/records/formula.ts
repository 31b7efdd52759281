import { type Comparator, type ConditionType } from '@/domain/records/enums/rule-conditions';
import { type ValueOf } from '@/domain/value-of';

import { or, unchanged } from './fill-rules';
import { record } from './record';
import { now } from './times';

export const ActionType = {
  QUESTIONNAIRE_GRADE: 'questionnaire_grade',
} as const;
export type ActionType = ValueOf<typeof ActionType>;

export class Action extends record({
  actionType: or<ActionType>('questionnaire_grade'),
  value: or(''),
}) {}

/** A leaf compares a count of answers with a value, an inner node joins two conditions. */
export interface ConditionNode {
  id: string;
  leftOperand: ConditionType | ConditionNode | null;
  questions: unknown[];
  comparator: Comparator;
  /** A value or another node. */
  rightOperand: unknown;
}

export class Condition extends record({
  /** Conditions of the same millisecond share it, unless the source has one. */
  id: or((_: unknown, time: Date) => String(time.getTime())),
  leftOperand: or<ConditionNode['leftOperand']>('always-true'),
  questions: or([]),
  comparator: or<Comparator>('Is equal to'),
  rightOperand: or<unknown>(0),
}) {}

export class Rule extends record({
  rootCondition: or<Condition | null>(null),
  actions: or<Action[]>([]),
}) {}

/** Named rules for some questionnaires. */
export class Formula extends record({
  formulaId: or(''),
  name: or(''),
  rules: or<Rule[]>([]),
  questionnaireIndexIDs: or<string[]>([]),
  createdAt: or(now),
  updatedBy: or(''),
  createdBy: or(''),
  updatedAt: unchanged<Date>(),
}) {}
