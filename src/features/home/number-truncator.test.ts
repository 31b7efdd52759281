/*
 * Pins the short form at its edges: no value, negatives, fractions, 1000 itself.
 */
import { numberTruncator } from './number-truncator';

test.each([
  [undefined, 0],
  [-2, -2],
  [12.5, '12.50'],
  [1000, 1000],
  [1000.5, '1.00K'],
  [1234, '1.234K'],
  [2000, '2K'],
])('%p is %p', (value, short) => expect(numberTruncator(value)).toBe(short));
