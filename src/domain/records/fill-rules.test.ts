/*
 * Checks the fill rules through real records instead of calling them directly, so that leaving out
 * an `undefined` field is tested too.
 */
import { always, asBoolean, type FillRule, ifAbsent, ifLeftOut, or, unchanged, whenPresent } from './fill-rules';
import { record } from './record';
import { Site } from './site';

/**
 * The order matters: each expected list below is matched to these values by position.
 */
const givens = [undefined, null, '', 0, false, 'given'];
/**
 * Stands for a missing field, which reading the property alone couldn't tell from one that holds
 * `undefined`.
 */
const leftOut = 'no field';

test.each<[string, FillRule<unknown>, unknown[]]>([
  ['or', or('default'), ['default', 'default', 'default', 'default', 'default', 'given']],
  ['ifAbsent', ifAbsent('default'), ['default', 'default', '', 0, false, 'given']],
  ['ifLeftOut', ifLeftOut('default'), ['default', null, '', 0, false, 'given']],
  ['always', always('default'), givens.map(() => 'default')],
  ['unchanged', unchanged(), [leftOut, null, '', 0, false, 'given']],
  ['whenPresent', whenPresent(), [leftOut, leftOut, leftOut, leftOut, leftOut, 'given']],
  ['asBoolean', asBoolean, [false, false, false, false, false, true]],
])('%s fills nothing, null, false values and a true one', (_, rule, expected) => {
  const Sample = record({ field: rule });
  const fill = (field: unknown) => {
    const sample = new Sample({ field });
    return 'field' in sample ? sample.field : leftOut;
  };
  expect(givens.map(fill)).toEqual(expected);
});

// Changes a list of one record and then builds a second: a default shared between records would
// show up there.
test('each record has lists of its own, and keeps what its base filled', () => {
  const first = new Site({ siteID: 'harbour' });
  first.emailTargets.push('office@demo.test');
  expect(new Site({}).emailTargets).toEqual([]);
  expect(first.siteID).toBe('harbour');
});
