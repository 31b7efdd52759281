/*
 * With the clock at 08:00, relative and absolute lifetimes must reach the same 09:00.
 */
import { getTokenExpirationAt } from './token-expiry';

const now = Date.parse('2026-03-02T08:00:00Z');

// The last row isn't above the lower bound, so it counts as seconds from `now`.
test.each([
  [3600, '2026-03-02T09:00:00.000Z'],
  ['3600', '2026-03-02T09:00:00.000Z'],
  [undefined, '2026-03-02T09:00:00.000Z'],
  [0, '2026-03-02T09:00:00.000Z'],
  [1_772_442_000, '2026-03-02T09:00:00.000Z'],
  [1_772_442_000_000, '2026-03-02T09:00:00.000Z'],
  [1_000_000_000, '2057-11-08T09:46:40.000Z'],
])('a lifetime of %s', (expiresIn, expected) => {
  expect(getTokenExpirationAt(expiresIn, now).toISOString()).toBe(expected);
});
