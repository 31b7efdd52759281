/*
 * Fails when the installed kit computes other values than the JSON holds.
 */
import stored from '@/ui/kit-defaults.json';

import { kitDefaults } from './kit-defaults';

test('the stored look is that of the installed kit', () => {
  expect(stored).toEqual(kitDefaults());
});
