import { isSame } from '@/audits/reports/same-content';

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * Joins what a person has made of something with what it has become elsewhere. `before` is what both began with. Where
 * both have changed the same, the person's entry stays. Parts that are the same remain the same objects.
 */
export function mergeEntries<Value>(before: unknown, entered: Value, elsewhere: Value): Value {
  if (isSame(entered, elsewhere)) return entered;
  if (isRecord(entered) && isRecord(elsewhere)) {
    const old = isRecord(before) ? before : {};
    const names = [...new Set([...Object.keys(elsewhere), ...Object.keys(entered)])];
    const merged = names.map((name) => [name, mergeEntries(old[name], entered[name], elsewhere[name])] as const);
    return merged.every(([name, value]) => value === entered[name]) ? entered : (Object.fromEntries(merged) as Value);
  }
  if (Array.isArray(entered) && Array.isArray(elsewhere) && Array.isArray(before)) {
    return mergeLists(before, entered, elsewhere) as Value;
  }
  return isSame(before, entered) ? elsewhere : entered;
}

function mergeLists(before: unknown[], entered: unknown[], elsewhere: unknown[]): unknown[] {
  if (before.length === entered.length && entered.length === elsewhere.length) {
    const merged = entered.map((item, position) => mergeEntries(before[position], item, elsewhere[position]));
    return merged.every((item, position) => item === entered[position]) ? entered : merged;
  }
  if (isSame(before, entered)) return elsewhere;
  // The person has added or removed some, and others have got another path meanwhile.
  const others = before.length === elsewhere.length ? elsewhere : before;
  return entered.map((item) => (before.includes(item) ? others[before.indexOf(item)] : item));
}
