import { dayjs } from '@/domain/dates';
import { roundInTwoDecimalPlaces } from '@/domain/rounding';

import { type Backend } from './backend';
import { isDueOn } from './data/schedules';
import { type User } from './data/users';
import { issuesOf } from './issues';

/** Whose work is counted, and when it was due. An empty list limits nothing. */
export interface WorkFilter {
  /** Days, "YYYY-MM-DD". */
  startDate: string;
  endDate: string;
  userIDs: string[];
  siteIDs: string[];
  departmentIDs: string[];
  questionnaireIDs: string[];
  categories: string[];
  roles: string[];
}

/** Something that somebody had to do. */
interface Work {
  kind: 'audit' | 'issue';
  /** The day on which it was due. */
  day: string;
  isDone: boolean;
}

const daysBetween = (startDate: string, endDate: string): string[] => {
  const count = dayjs(endDate).diff(startDate, 'day') + 1;
  return Array.from({ length: Math.max(count, 0) }, (_, index) =>
    dayjs(startDate).add(index, 'day').format('YYYY-MM-DD'),
  );
};

const fits = (wanted: string[], value: string) => !wanted.length || wanted.includes(value);

/** Whether somebody's work is counted. */
function peopleFilter({ data }: Backend, { userIDs, roles, departmentIDs }: WorkFilter) {
  const departments = data.departments.all().filter(({ departmentID }) => departmentIDs.includes(departmentID));
  return (userID: string) =>
    fits(userIDs, userID) &&
    fits(roles, data.users.get(userID)?.role ?? '') &&
    (!departmentIDs.length || departments.some(({ users }) => users.includes(userID)));
}

/** The planned ones. A report tells that its audit was due, also after the plan was changed. */
function findAudits(
  { data }: Backend,
  { organizationID }: User,
  filter: WorkFilter,
  isCounted: (id: string) => boolean,
) {
  const schedules = data.schedules
    .all()
    .filter((schedule) => schedule.organizationID === organizationID && !schedule.isAdhocOnly)
    .filter(({ auditors, siteID }) => auditors.some(isCounted) && fits(filter.siteIDs, siteID))
    .filter(({ questionnaireIndexID }) => fits(filter.questionnaireIDs, questionnaireIndexID));
  const scheduleIDs = new Set(schedules.map(({ scheduleID }) => scheduleID));
  const days = new Set(daysBetween(filter.startDate, filter.endDate));

  const audits = new Map<string, Work>();
  for (const schedule of schedules) {
    for (const day of days) {
      if (isDueOn(schedule, day)) audits.set(`${schedule.scheduleID} ${day}`, { kind: 'audit', day, isDone: false });
    }
  }
  for (const { scheduleKey, datetimeScheduled: day, status, isAdhoc } of data.reports.all()) {
    if (isAdhoc || !scheduleIDs.has(scheduleKey) || !days.has(day)) continue;
    const key = `${scheduleKey} ${day}`;
    audits.set(key, { kind: 'audit', day, isDone: status === 'complete' || Boolean(audits.get(key)?.isDone) });
  }
  return [...audits.values()];
}

/** A single person's are those that are assigned to them. */
function findIssues(backend: Backend, user: User, filter: WorkFilter, isCounted: (id: string) => boolean): Work[] {
  const isAboutAll = !filter.userIDs.length && !filter.roles.length && !filter.departmentIDs.length;
  return issuesOf(backend, user)
    .filter(({ assignedTo }) => isAboutAll || isCounted(assignedTo))
    .filter(({ siteID, questionnaireIndexID: id }) => fits(filter.siteIDs, siteID) && fits(filter.questionnaireIDs, id))
    .filter(({ category }) => fits(filter.categories, category))
    .map(({ dueDate, status }): Work => ({ kind: 'issue', day: dueDate.slice(0, 10), isDone: status === 'resolved' }))
    .filter(({ day }) => day >= filter.startDate && day <= filter.endDate);
}

/** All that was due. What is due today counts only once it is done: there is still time for it. */
export function findWork(backend: Backend, user: User, filter: WorkFilter): Work[] {
  const timeZone = backend.data.organizations.get(user.organizationID)?.schedule?.timezone;
  const today = dayjs(backend.now()).tz(timeZone).format('YYYY-MM-DD');
  const isCounted = peopleFilter(backend, filter);
  // An audit belongs to no single category.
  const audits = filter.categories.length ? [] : findAudits(backend, user, filter, isCounted);
  const work = [...audits, ...findIssues(backend, user, filter, isCounted)];
  return work.filter(({ day, isDone }) => day < today || (isDone && day === today));
}

/** How much of it is done, in percent; 0 when there was nothing to do. */
export function scoreOf(work: Work[]): number {
  const done = work.filter(({ isDone }) => isDone).length;
  return work.length ? roundInTwoDecimalPlaces((done / work.length) * 100) : 0;
}

/** By calendar week, from the first that the filter touches to the last; each is called after its Monday. */
export function weeklyScores(work: Work[], { startDate, endDate }: WorkFilter) {
  const mondayOf = (day: string) =>
    dayjs(day)
      .subtract((dayjs(day).day() + 6) % 7, 'day')
      .format('YYYY-MM-DD');
  const mondays = [...new Set(daysBetween(startDate, endDate).map(mondayOf))];
  return mondays.map((monday) => ({
    week: dayjs(monday).format('D MMM'),
    score: { healthScore: scoreOf(work.filter(({ day }) => mondayOf(day) === monday)) },
  }));
}
