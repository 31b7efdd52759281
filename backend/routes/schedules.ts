/*
 * Answers GET requests about audits in a range of days: listings grouped by day, a percentage, the
 * days with something planned, and two totals. Each handler reads its query, turns the range into
 * a list of dates with daysOf, and gives both to findAudits, which returns one entry per day with
 * filtered and sorted rows. The handlers differ in how they group, count or thin out those
 * entries. The query schemas extend one another, so a field added to a base schema also becomes
 * part of the routes built on it.
 */
import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type BackendEnv, type Routes } from '#backend';
import { signedIn } from '#identity';
import { day, list, text } from '#query-fields';
import { readQuery, reply } from '#reply';
import { ownAudits } from '#schedules';
import { type SignedIn } from '#sessions';
import { type Dayjs, dayjs } from '@/domain/dates';
import { currentPeriodEndDate, currentPeriodStartDate } from '@/domain/organization-period';
import { type ActiveScheduleDetails, type ScheduleDay, type SiteScheduleDetail } from '@/domain/schedule';
import { groupByScheduleDetails, sortFilterScheduleDetails } from '@/domain/schedule-lists';

/**
 * Strict, and so are the schemas extended from it: a field that a route doesn't list fails
 * validation instead of being ignored.
 */
const daysQuery = z.strictObject({ startDate: day, endDate: day });
const indicatorQuery = daysQuery.extend({ users: list });
const countQuery = daysQuery.extend({ types: list, viewBy: text });
const progressQuery = indicatorQuery.extend({ sites: list, status: list, types: list });
const listQuery = progressQuery.extend({
  /** Audit types, in spite of its name. */
  scheduleType: list,
  search: text,
  sortFields: text,
  sortDirections: text,
  viewBy: text,
});
const activeQuery = listQuery.extend({ date: day.optional() });

type ScheduleContext = Context<BackendEnv & { Variables: SignedIn }>;
type Days = z.output<typeof daysQuery>;
/**
 * Partial because the routes for progress, counts and indicators have fewer fields, yet all of
 * them pass their query to findAudits.
 */
type Query = Partial<z.output<typeof listQuery>>;

export const scheduleRoutes: Routes = (app) => {
  for (const path of ['/v1.0/schedules/lite', '/v1.0/schedules/lite/v2']) {
    app.get(path, signedIn, (c) => {
      const query = readQuery(c, listQuery, '[]');
      return reply(c, group(findAudits(c, query, daysOf(query)), query));
    });
  }

  /** The whole period of the organisation that holds the day. Days without audits are left out. */
  app.get('/v1.0/schedules/lite/active-period', signedIn, (c) => {
    const query = readQuery(c, activeQuery, '[]');
    const period = c.var.backend.data.organizations.get(c.var.user.organizationID)?.schedule;
    const start = currentPeriodStartDate(period, dayjs(query.startDate));
    const end = start && currentPeriodEndDate(period, start);
    // Without a start or an end of the period, the range falls back to the dates in the query.
    // Otherwise the query's endDate plays no part, and its startDate only picks the period.
    const days = daysOf(start && end ? { startDate: toText(start), endDate: toText(end) } : query);
    const found = findAudits(c, query, days).filter(({ rows }) => rows.length);
    return reply(c, group(found, query));
  });

  app.get('/v1.0/schedules/lite/progress', signedIn, (c) => {
    const query = readQuery(c, progressQuery, '[]');
    return reply(c, getPercentage(findAudits(c, query, daysOf(query))));
  });

  /** The days on which something is planned. */
  app.get('/v1.0/schedules/lite/indicator', signedIn, (c) => {
    const query = readQuery(c, indicatorQuery, '[]');
    const planned = findAudits(c, { ...query, types: ['scheduled'] }, daysOf(query)).filter(({ rows }) => rows.length);
    // The reply maps dates to true. A date that is absent has nothing planned, so false is never
    // sent.
    return reply(c, Object.fromEntries(planned.map(({ date }) => [date, true])));
  });

  app.get('/v1.0/schedules/lite/count', signedIn, (c) => {
    const query = readQuery(c, countQuery, '[]');
    const rows = findAudits(c, query, daysOf(query)).flatMap((found) => found.rows);
    return reply(c, { totalScheduled: rows.length, totalCompleted: countCompleted(rows) });
  });
};

interface FoundDay {
  date: string;
  rows: SiteScheduleDetail[];
}

/**
 * The lookup auditsOf is made once and then asked for each day. Every requested day gets an entry
 * in the given order, even one without rows, so callers that want only the days with audits filter
 * afterwards. A missing or empty list of sites lets all sites through.
 */
function findAudits({ var: { backend, user } }: ScheduleContext, query: Query, days: string[]): FoundDay[] {
  const { sites = [], users = [] } = query;
  const auditsOf = ownAudits(backend, user, users);
  const isWanted = ({ siteID }: SiteScheduleDetail) => !sites.length || sites.includes(siteID);
  return days.map((date) => ({ date, rows: sortFilterScheduleDetails(auditsOf(date).filter(isWanted), query) }));
}

/**
 * The percentage is taken over the rows of all days together. It isn't an average of the days' own
 * percentages, so a busy day weighs more than a quiet one.
 */
const group = (found: FoundDay[], { viewBy = 'none' }: Query): ActiveScheduleDetails => ({
  totalPercentage: getPercentage(found),
  details: found.map(({ date, rows }): ScheduleDay => ({ date, schedules: groupByScheduleDetails(rows, viewBy) })),
});

const countCompleted = (rows: SiteScheduleDetail[]) => rows.filter(({ status }) => status === 'completed').length;

/** How much of what was planned is done. */
function getPercentage(found: FoundDay[]): number {
  // Rows of another scheduleType count neither as planned nor as done. With three scheduled rows,
  // two of them completed, the result is 67, however many unscheduled ones were completed too.
  // With nothing planned it is 0, which avoids dividing by zero.
  const planned = found.flatMap(({ rows }) => rows).filter(({ scheduleType }) => scheduleType === 'scheduled');
  return planned.length ? Math.round((countCompleted(planned) / planned.length) * 100) : 0;
}

const toText = (date: Dayjs) => date.format('YYYY-MM-DD');

/**
 * Both ends count: from the 1st to the 3rd of a month the difference is 2, so the length is 3 and
 * the offsets 0, 1 and 2 give the three dates. An end before the start gives an empty list, not an
 * error. The limit of 366 lets a full leap year through and is checked before the list is built.
 */
function daysOf({ startDate, endDate }: Days): string[] {
  const length = dayjs(endDate).diff(startDate, 'day') + 1;
  if (length > 366) throw new HTTPException(400, { message: 'Ask for a year at most' });
  return Array.from({ length: Math.max(length, 0) }, (_, index) => toText(dayjs(startDate).add(index, 'day')));
}
