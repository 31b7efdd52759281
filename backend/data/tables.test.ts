import { roleID } from './roles';
import { daysBefore } from './sampling';
import { tables } from './tables';

test('the sample data fit together', () => {
  const sampling = { now: new Date(), scenario: 'default', demoPasswordHash: '' } as const;
  const people = tables.users.sample(sampling);
  const departments = tables.departments.sample(sampling);
  const sites = tables.sites.sample(sampling);
  const known = new Set([...people.map(({ userID }) => userID), ...departments.map((d) => d.departmentID)]);

  const used = [
    ...departments.flatMap(({ leaderID, users }) => [leaderID, ...users]),
    ...sites.flatMap((s) => [s.assignedAuditor, ...s.supervisors, s.primaryDepartment, ...s.departmentList]),
  ];
  expect(used.filter((id) => !known.has(id))).toEqual([]);
  const roles = new Set(tables.roles.sample(sampling).map(roleID));
  expect(people.filter((person) => !roles.has(roleID(person)))).toEqual([]);
  // Keys that hold a site's id are split at "_".
  expect(sites.filter(({ siteID }) => siteID.includes('_'))).toEqual([]);
  for (const { timezone } of sites) expect(() => new Intl.DateTimeFormat('en', { timeZone: timezone })).not.toThrow();
  const dates = [...people, ...sites].flatMap(({ createdAt, updatedAt }) => [createdAt, updatedAt]);
  expect(dates.filter((date) => date > daysBefore(sampling.now, 0))).toEqual([]);
});
