import { oncePerObject } from '@/domain/once-per-object';

const isNothing = (value: unknown) => value == null || value === '' || (Array.isArray(value) && value.length === 0);

/** A form or the server fills in what a record leaves out: that alone makes no difference. */
export function isSame(left: unknown, right: unknown): boolean {
  if (Object.is(left, right) || (isNothing(left) && isNothing(right))) return true;
  if (typeof left !== 'object' || typeof right !== 'object' || !left || !right) return false;
  const [one, other] = [left, right] as [Record<string, unknown>, Record<string, unknown>];
  return (
    Object.keys(one).every((key) => isSame(one[key], other[key])) &&
    Object.keys(other).every((key) => key in one || isNothing(other[key]))
  );
}

const inOrder = (_: string, value: unknown) => {
  if (typeof value !== 'object' || !value || Array.isArray(value)) return value;
  const entries = Object.entries(value).filter(([, part]) => !isNothing(part));
  return Object.fromEntries(entries.sort(([one], [other]) => (one < other ? -1 : 1)));
};

const getOrderedText = oncePerObject((value) => JSON.stringify(value, inOrder) ?? 'null');

/** A short text that is the same for all that `isSame` finds the same. */
export const getFingerprint = oncePerObject((value) => {
  // Only questions that were answered since are written anew, and not all three hundred.
  const list = Array.isArray(value) && `[${value.map(getOrderedText).join(',')}]`;
  const text = list || (JSON.stringify(value, inOrder) ?? '');
  // Two with different factors: by one alone, "Aa" and "BB" are the same.
  let [one, other] = [0, 0];
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at);
    one = (Math.imul(one, 31) + code) | 0;
    other = Math.imul(other ^ code, 0x01000193);
  }
  return `${text.length}-${one >>> 0}-${other >>> 0}`;
});
