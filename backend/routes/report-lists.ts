/*
 * Lists submitted reports, flat or in groups by site or auditor, and shows a single one as a web
 * page. Both lists read their query, let listReports choose what the user gets, cut out a page and
 * only then build the rows with reportRow. The page has no signed-in user and relies on a token
 * made for that one report.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { count, day, list, text } from '#query-fields';
import { readQuery, reply } from '#reply';
import { groupReports, listReports, reportRow } from '#report-lists';
import { writeReportPage, writeVoidPage } from '#report-page';
import { takePage } from '#take-page';

const querySchema = z.strictObject({
  page: count(1),
  limit: count(15, 100),
  startDate: day,
  endDate: day,
  search: text,
  sites: list,
  auditors: list,
  sortType: z.enum(['asc', 'desc']).default('desc'),
  /** They are in the order of their days, whatever it says. */
  sortBy: text,
});

const groupedQuerySchema = querySchema.extend({
  groupBy: z.enum(['site', 'auditor']),
  dataPage: count(1),
});

/** Rows of a group that come at once. */
const dataLimit = 15;

/** Submitted reports, to find and to read. */
export const reportListRoutes: Routes = (app) => {
  app.get('/v1.0/reports/lite/summary/v3', signedIn, async (c) => {
    const { backend, user } = c.var;
    // Page and limit are split off, and the rest goes to listReports as the filter. The rows are
    // written after the cut, so reportRow runs for one page of reports and not for all.
    const { page, limit, ...filter } = readQuery(c, querySchema, '[]');
    const { items, totalPages } = takePage(listReports(backend, user, filter), page, limit);
    return reply(c, { docs: await Promise.all(items.map((report) => reportRow(backend, report))), page, totalPages });
  });

  app.get('/v1.0/reports/lite/summary/v2', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { page, limit, groupBy, dataPage, ...filter } = readQuery(c, groupedQuerySchema, '[]');
    const groups = groupReports(backend, listReports(backend, user, filter), groupBy);
    const { items, totalPages } = takePage(groups, page, limit);
    // Two pagings are nested: page and limit choose the groups, dataPage chooses the rows within
    // each of them. The same dataPage holds for all groups of the reply, while dataLength gives
    // the full number of a group's reports, so that a client can tell whether more follow.
    const docs = items.map(async ({ groupId, title, reports }) => {
      const rows = takePage(reports, dataPage, dataLimit).items.map((report) => reportRow(backend, report));
      const data = await Promise.all(rows);
      return [groupId, { groupId, title, data, dataLength: reports.length, dataLimit, dataPage }] as const;
    });
    return reply(c, { docs: Object.fromEntries(await Promise.all(docs)), page, totalPages });
  });

  /** For a browser, which sends no header: the token tells what may be read. */
  app.get('/report-pages/:reportID', async (c) => {
    const { backend } = c.var;
    const claims = await backend.tokens.read('report', c.req.query('token') ?? '');
    const report = backend.data.reports.get(c.req.param('reportID'));
    // Set before the check, so that the refusal carries them too. The address contains the token:
    // it must not stay in shared caches or go to other sites as a referrer. The policy lets no
    // script run.
    c.header('Cache-Control', 'private, no-store');
    c.header('Referrer-Policy', 'no-referrer');
    c.header('Content-Security-Policy', "default-src 'none'; img-src 'self' data:; style-src 'unsafe-inline'");
    // A valid token for another report is refused like none at all, since its subject has to be
    // this very reportID.
    if (!report || claims?.subject !== report.reportID) return c.html(writeVoidPage(), 403);
    return c.html(await writeReportPage(backend, report));
  });
};
