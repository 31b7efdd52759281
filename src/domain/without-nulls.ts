/**
 * The same without members that are `null`, so that defaults stand for them. Elements of lists stay. What has none comes back as
 * it is: whoever compares objects sees no change.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    const items = value.map(withoutNulls);
    return items.some((item, index) => item !== value[index]) ? (items as Value) : value;
  }
  const all = Object.entries(value);
  const kept = all.flatMap(([name, member]) => (member === null ? [] : [[name, withoutNulls(member)] as const]));
  const isSame = kept.length === all.length && kept.every(([, member], index) => member === all[index]![1]);
  return isSame ? value : (Object.fromEntries(kept) as Value);
}
