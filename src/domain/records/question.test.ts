/*
 * Checks that `Question` takes its many arguments by place and derives some fields from others.
 */
import { Question } from './question';

test('the parameters keep their places, up to the last', () => {
  // Each argument is its own place counted from 1, so a shifted parameter shows up as a wrong
  // number.
  const places = Array.from({ length: 61 }, (_, index) => index + 1);
  expect(new Question(...places)).toMatchObject({
    photoLimit: 4,
    photoMinimum: 6,
    sku: 21,
    rangeOptions: 22,
    checklistsV2: 33,
    documentMinimum: 35,
    documentLimit: 36,
    uomOptions: 61,
  });
});

test.each([
  ['inventory', 'crate', { inventory: { in: -1, out: -1, final: -1 }, skuInventory: null }],
  ['inventory', '', { inventory: null, skuInventory: null }],
  ['inventory-v2', 'crate', { inventory: null, skuInventory: {} }],
  ['score', '', { isTriggerIssue: true, thresholdValue: 3, scoreWeight: 5 }],
  ['open', '', { isTriggerIssue: false, scoreWeight: 5 }],
])('derived fields of the type "%s" with the unit "%s"', (type, sku, expected) => {
  const values: unknown[] = [type];
  // Indexes count from 0, so `values[20]` is place 21, `sku`. The gaps between them are spread as
  // undefined.
  [values[16], values[17], values[20], values[44], values[46]] = [5, 0, sku, true, 3];
  const question = new Question(...values);
  expect(question).toMatchObject(expected);
  // Tests for the key itself, since a field set to undefined would still be present.
  expect('thresholdValue' in question).toBe(type === 'score');
});
