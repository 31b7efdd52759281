/*
 * Checks, for each scenario, that the sample rows of separate tables agree: ids point to rows that
 * exist, people have known roles, time zones are valid and dates don't lie in the future. Most
 * checks filter for offenders and expect an empty list, so a failure prints the offenders
 * themselves.
 */
import { roleID } from './roles';
import { daysBefore, scenarios } from './sampling';
import { tables } from './tables';

test.each(scenarios)('the sample data of "%s" fit together', (scenario) => {
  // Shared by all tables, so that their dates are reckoned from the same moment as the last check.
  const sampling = { now: new Date(), scenario, demoPasswordHash: '' };
  const people = tables.users.sample(sampling);
  const departments = tables.departments.sample(sampling);
  const sites = tables.sites.sample(sampling);
  const questionnaires = tables.questionnaires.sample(sampling);
  const schedules = tables.schedules.sample(sampling);
  const reports = tables.reports.sample(sampling);
  const known = new Set<string | undefined>([
    ...people.map(({ userID }) => userID),
    ...departments.map(({ departmentID }) => departmentID),
    ...sites.map(({ siteID }) => siteID),
    ...questionnaires.flatMap(({ questionnaireID, questionnaireIndexID }) => [questionnaireID, questionnaireIndexID]),
    ...schedules.map(({ scheduleID }) => scheduleID),
  ]);

  const used = [
    ...departments.flatMap(({ leaderID, users }) => [leaderID, ...users]),
    ...sites.flatMap((s) => [
      s.assignedAuditor,
      ...(s.supervisors ?? []),
      s.primaryDepartment,
      ...(s.departmentList ?? []),
    ]),
    ...schedules.flatMap(({ auditors, siteID, questionnaireIndexID }) => [...auditors, siteID, questionnaireIndexID]),
    ...reports.flatMap(({ auditor, site, questionnaire, scheduleKey }) => [auditor, site, questionnaire, scheduleKey]),
  ];
  expect(used.filter((id) => !known.has(id))).toEqual([]);
  const roles = new Set(tables.roles.sample(sampling).map(roleID));
  expect(people.filter((person) => !roles.has(roleID(person)))).toEqual([]);
  // Keys that hold these ids are split at "_".
  expect([...known].filter((id) => id?.includes('_'))).toEqual([]);
  // The lookahead demands exactly 24 characters; the rest demands a single "_" with text on both
  // sides.
  expect(reports.filter(({ reportID }) => !/^(?=.{24}$)[^_]+_[^_]+$/.test(reportID))).toEqual([]);
  // The constructor throws a `RangeError` for an unknown zone and for "", so a site without a time
  // zone fails as well.
  for (const { timezone } of sites)
    expect(() => new Intl.DateTimeFormat('en', { timeZone: timezone ?? '' })).not.toThrow();
  // A missing date becomes "", which sorts before any other text and therefore passes.
  const dates = [...people, ...sites].flatMap(({ createdAt = '', updatedAt = '' }) => [createdAt, updatedAt]);
  expect(dates.filter((date) => date > daysBefore(sampling.now, 0))).toEqual([]);
});
