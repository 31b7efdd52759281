import { PeriodTypes } from '@/domain/records/enums/statistic-periods';

import { ErrorCode, errors } from './error-code';
import { type FillRule, or } from './fill-rules';
import { makeQueryStringArrayOrNull } from './id-lists';
import { record } from './record';

const periodTypes: unknown[] = Object.values(PeriodTypes);

const periodType: FillRule<PeriodTypes> = (given) => {
  if (!periodTypes.includes(given)) throw new ErrorCode(errors.INVALID, 'Invalid period type');
  return given as PeriodTypes;
};

/** Throws for an unknown `periodType`. */
export class PeriodQuery extends record({
  periodType,
  startDate: or(''),
  endDate: or(''),
}) {}

/** A list stays as it is; a text may have an empty piece at its ends. */
const makeArray = (value: unknown): string[] | null =>
  Array.isArray(value) ? value : (makeQueryStringArrayOrNull(value)?.filter(Boolean) ?? null);

const idsOrNull: FillRule<string[] | null> = (given) => makeArray(given);

/** What a statistic is about. `null` is no restriction. */
export class StatisticInternalQuery extends record({
  sites: idsOrNull,
  departments: idsOrNull,
  organizations: idsOrNull,
  users: idsOrNull,
  questionnaires: idsOrNull,
}) {
  makeArray(value: unknown) {
    return makeArray(value);
  }
}
