/*
 * Guards the names that the package exports at its top level and in its namespaces.
 */
import * as domain from './index';

test('names that exist twice are where users of the package expect them', () => {
  expect(domain.ActivityType).toEqual({ USER: 'user', SYSTEM: 'system' });
  expect(domain.enums.ActivityType).toHaveProperty('CREATE_SITE');
  expect(domain.statistic.PeriodTypes).toBe(domain.enums.PeriodTypes);
  expect(Object.keys(domain)).toEqual(expect.arrayContaining(['internal', 'helper', 'functional', 'services']));
  // These names must stay out of the top level, where `export *` could easily bring them.
  for (const inner of ['default', 'ScaleType', 'PeriodQuery', 'record']) expect(domain).not.toHaveProperty(inner);
});
