/*
 * Shows the shared arguments of `curry` and the direction in which `pipe` and `compose` run.
 */
import { compose, curry, pipe } from './function-composition';

test('a collector runs again with every further argument', () => {
  const call = jest.fn((left: number, right: number) => left + right);
  const collect = curry(call);
  expect(collect(1)).toBe(collect);
  expect(collect(2)).toBe(3);
  collect(3);
  expect(call).toHaveBeenLastCalledWith(1, 2, 3);
});

test('pipe runs forwards, compose backwards', () => {
  const double = (value: number) => value * 2;
  const increase = (value: number) => value + 1;
  // From 5, `pipe` gives 5 * 2 + 1 and `compose` (5 + 1) * 2; without steps the value comes back.
  expect([pipe(double, increase)(5), compose(double, increase)(5), pipe()(5)]).toEqual([11, 12, 5]);
});
