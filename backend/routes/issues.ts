/*
 * Lists, shows, creates and changes issues, keeps each person's filters for the list, and names
 * the feedback campaigns. A request for the list passes through three steps: matcher turns the
 * query into a test, inOrder puts the stored issues in order, and takeUntil collects matches up to
 * the end of the page. Only the rows of that page go through issueWriter, which also shapes the
 * replies about single issues. Saved filters belong to one user, and findFilter guards those that
 * are changed or deleted.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { type StoredIssue } from '#data/issues';
import { signedIn } from '#identity';
import { findApproval, peopleInTurn } from '#issue-approvals';
import {
  changeIssue,
  changeIssues,
  changeSchema,
  findIssue,
  getTimeliness,
  issueNumber,
  issueWriter,
  markIssues,
  resolveIssue,
} from '#issues';
import { createIssue, newIssueSchema } from '#new-issues';
import { count, list, text } from '#query-fields';
import { readJson, readQuery, reply } from '#reply';
import { dayjs } from '@/domain/dates';

/**
 * Strict, so a parameter that isn't named here is refused. That is why those without effect must
 * be listed, too.
 */
const querySchema = z.strictObject({
  page: count(1),
  limit: count(25, 100),
  search: text,
  sortBy: z.enum(['createdAt', 'dueDate', 'qPriority', 'qFlag']).default('createdAt'),
  sortType: z.enum(['asc', 'desc']).default('desc'),
  qIssueType: list,
  qQuestionnaire: list,
  qCFQuestionnaireID: list,
  qUser: list,
  qDepartment: list,
  qSite: list,
  qFlag: list,
  qPriorityV2: list,
  qStatus: list,
  qSecStatus: list,
  qApprovers: list,
  qApprovalStatus: list,
  'createdAt[startDate]': text,
  'createdAt[endDate]': text,
  /** Each row says whether it is read, asked or not. */
  unreadStatus: z.literal('true'),
  /** What else may stand in the address of the app's list; it narrows nothing. */
  qStartDate: text,
  qEndDate: text,
  period: text,
  isDefaultApplied: text,
  key: text,
});
type Query = z.output<typeof querySchema>;

const singleChangeSchema = changeSchema.extend({
  issueID: z.string(),
  type: z.string().optional(),
  version: z.literal('v2'),
});
/** Who resolves it is the one who asks. */
const resolutionSchema = z.strictObject({
  issueID: z.string(),
  resolvedBy: z.string(),
  triggerNotification: z.boolean(),
});
/**
 * Shared by the bulk change and the read marks, so neither accepts an empty list.
 */
const issueIDs = z.array(z.string()).min(1, 'Name at least one issue');

/**
 * The detail is free in form: it is stored and returned as it came, and isn't checked against the
 * list's query.
 */
const filterSchema = z.strictObject({
  filterName: z.string().trim().min(1).max(20),
  isDefault: z.boolean(),
  filterDetail: z.record(z.string(), z.unknown()),
});
/** The app sends its row of the list, with the filter in it as it was. */
const filterChangeSchema = z.strictObject({
  value: filterSchema.loose(),
  title: z.string(),
  id: z.string(),
  filterId: z.string(),
  isDefault: z.boolean(),
});

export const issueRoutes: Routes = (app) => {
  app.get('/v1.0/issues/issues/v2', signedIn, async (c) => {
    const { backend, user } = c.var;
    const query = readQuery(c, querySchema, '[0]');
    const timeZone = backend.data.organizations.get(user.organizationID)?.schedule?.timezone;
    const isWanted = matcher(backend, query, timeZone);
    // The store holds the issues of all organisations, so this comparison keeps the others out of
    // the list. It comes first, which spares them the longer test.
    const matches = (issue: StoredIssue) => issue.organizationID === user.organizationID && isWanted(issue);
    // Page 3 with a limit of 25 skips 50: takeUntil stops at 75 matches, and slice(50) leaves the
    // last 25. Past the end the page is empty.
    const first = (query.page - 1) * query.limit;
    const page = takeUntil(inOrder(backend.data.issues.all(), query), matches, first + query.limit).slice(first);
    return reply(c, await Promise.all(page.map(issueWriter(backend, user))));
  });

  app.get('/v1.0/issues/issues/v2/:issueID', signedIn, async (c) => {
    const { backend, user } = c.var;
    return reply(c, await issueWriter(backend, user)(findIssue(backend, user, c.req.param('issueID'))));
  });

  app.post('/v1.0/issues/issues/create/v2', signedIn, async (c) => {
    const { backend, user } = c.var;
    const issue = await createIssue(backend, user, await readJson(c, newIssueSchema));
    return reply(c, await issueWriter(backend, user)(issue));
  });

  app.put('/v1.0/issues/issues/update', signedIn, async (c) => {
    const { backend, user } = c.var;
    // The fields type and version stay in the change and are passed on with it.
    const { issueID, ...change } = await readJson(c, singleChangeSchema);
    return reply(c, await issueWriter(backend, user)(changeIssue(backend, user, issueID, change)));
  });

  app.put('/v1.0/issues/issues/bulkUpdate', signedIn, async (c) => {
    const body = await readJson(c, z.strictObject({ data: changeSchema, issueIDs }));
    // One change is applied to all the issues named. The reply carries no rows, unlike that of a
    // single change.
    changeIssues(c.var.backend, c.var.user, body.issueIDs, body.data);
    return reply(c, {});
  });

  app.put('/v1.0/issues/issues/quickResolve', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { issueID, triggerNotification } = await readJson(c, resolutionSchema);
    return reply(c, await issueWriter(backend, user)(resolveIssue(backend, user, issueID, triggerNotification)));
  });

  app.post('/v1.0/issues/issues/readStatus/bulk-update', signedIn, async (c) => {
    const { backend, user } = c.var;
    const body = await readJson(c, z.strictObject({ hasRead: z.boolean(), issueIDs }));
    // All issues are found before any is marked, so if findIssue throws for one of them, none is
    // changed.
    const issues = body.issueIDs.map((issueID) => findIssue(backend, user, issueID));
    markIssues(backend, user, issues, body.hasRead);
    return reply(c, {});
  });

  app.get('/v1.0/issues/issue-tracker-filters', signedIn, (c) => reply(c, filtersOf(c.var.backend, c.var.user.userID)));

  app.post('/v1.0/issues/issue-tracker-filters', signedIn, async (c) => {
    const issueTrackerFilterID = randomUUID();
    return reply(
      c,
      keepFilter(c.var.backend, c.var.user.userID, issueTrackerFilterID, await readJson(c, filterSchema)),
    );
  });

  app.put('/v1.0/issues/issue-tracker-filters/:filterID', signedIn, async (c) => {
    const { backend, user } = c.var;
    // Gives a 404 for a filter that doesn't exist or belongs to somebody else, before the body is
    // read.
    const old = findFilter(backend, user.userID, c.req.param('filterID'));
    const { isDefault } = await readJson(c, filterChangeSchema);
    // Only isDefault is taken from the body. Name and detail stay as they are stored, whatever the
    // app's row says about them.
    return reply(c, keepFilter(backend, user.userID, old.issueTrackerFilterID, { ...old, isDefault }));
  });

  /** Does nothing when there is none: the first reply may have been lost. */
  app.delete('/v1.0/issues/issue-tracker-filters/:filterID', signedIn, (c) => {
    const { backend, user } = c.var;
    const filterID = c.req.param('filterID');
    // A filter that exists must be the user's own: findFilter throws before the removal if it
    // isn't.
    if (backend.data.issueFilters.get(filterID)) findFilter(backend, user.userID, filterID);
    backend.data.issueFilters.remove(filterID);
    return reply(c, {});
  });

  app.get('/v1.0/customer-feedback/campaign', signedIn, (c) => {
    const { backend, user } = c.var;
    return reply(
      c,
      backend.data.feedbackCampaigns.all().filter(({ organizationID }) => organizationID === user.organizationID),
    );
  });
};

const filtersOf = ({ data }: Backend, userID: string) => data.issueFilters.all().filter((one) => one.userID === userID);

function findFilter({ data }: Backend, userID: string, filterID: string) {
  const filter = data.issueFilters.get(filterID);
  // A missing filter gives undefined here, which differs from any user ID, so it gets the same
  // answer as another person's.
  if (filter?.userID !== userID) throw new HTTPException(404, { message: 'Filter not found' });
  return filter;
}

/** A person has one default at most: the last one that was chosen. */
function keepFilter(backend: Backend, userID: string, id: string, filter: z.output<typeof filterSchema>) {
  // The record is built from named fields, so anything else in the object passed in isn't kept.
  const { filterName, isDefault, filterDetail } = filter;
  const kept = { issueTrackerFilterID: id, userID, filterName, isDefault, filterDetail };
  if (isDefault) {
    // If A is the default and B is chosen, A is stored again with false, then B with true. The
    // filter being saved is left out, since it is written below. Saving one that isn't a default
    // leaves the others alone.
    const others = filtersOf(backend, userID).filter((one) => one.isDefault && one.issueTrackerFilterID !== id);
    for (const other of others) backend.data.issueFilters.put({ ...other, isDefault: false });
  }
  backend.data.issueFilters.put(kept);
  return kept;
}

/** "report" also finds issues from adhoc and from scheduled audits; a generic issue is found by its category. */
const kindsOf = ({ type, category }: StoredIssue): string[] =>
  type === 'generic' ? [type, category] : type.startsWith('report-') ? [type, 'report'] : [type];

/** What a search looks through. Each issue is a new record after a change, so this holds for its life. */
const searchTexts = new WeakMap<StoredIssue, string>();
function searchTextOf(issue: StoredIssue): string {
  const known = searchTexts.get(issue);
  if (known !== undefined) return known;
  // The line breaks keep the fields apart: "fireexit" doesn't match a question that ends in "fire"
  // followed by the category "exit".
  const text = [issue.questionText, issue.category, issueNumber(issue)].join('\n').toLowerCase();
  searchTexts.set(issue, text);
  return text;
}

/**
 * Does the work that is the same for all issues once, and returns the test that runs for each.
 */
function matcher(backend: Backend, query: Query, timeZone?: string): (issue: StoredIssue) => boolean {
  // Taken once, so that all issues of a request are judged late or not at the same moment.
  const now = backend.now();
  // In lower case, as searchTextOf gives its text. A search of blanks becomes empty and excludes
  // nothing.
  const search = query.search?.trim().toLowerCase();
  // A day alone is one of the organisation, and the last one belongs to it.
  const edgeOf = (edge: string | undefined, side: 'startOf' | 'endOf') =>
    edge && /^\d{4}-\d\d-\d\d$/.test(edge) ? dayjs.tz(edge, timeZone)[side]('day').toISOString() : edge;
  // With 2024-05-01 as both edges in Jakarta, the range runs from 2024-04-30T17:00:00.000Z to
  // 2024-05-01T16:59:59.999Z. An edge with a time stays as it was sent. The edges are compared
  // with createdAt as text, so both need the same UTC form.
  const from = edgeOf(query['createdAt[startDate]'], 'startOf');
  const to = edgeOf(query['createdAt[endDate]'], 'endOf');

  // Each pair holds the values asked for and how to read those of an issue, which may be one or
  // several. A new filter needs a line here and a field in querySchema.
  const lists: [string[], (issue: StoredIssue) => string | string[]][] = [
    [query.qIssueType, kindsOf],
    [query.qQuestionnaire, (issue) => issue.questionnaireIndexID],
    [query.qCFQuestionnaireID, (issue) => issue.campaignID],
    [query.qUser, (issue) => issue.assignedTo],
    [query.qDepartment, (issue) => issue.department],
    [query.qSite, (issue) => issue.siteID],
    [query.qFlag, (issue) => issue.severity],
    [query.qPriorityV2, (issue) => issue.priority],
    [query.qStatus, (issue) => issue.status],
    [query.qSecStatus, (issue) => getTimeliness(issue, now)],
    [query.qApprovers, ({ issueID }) => peopleInTurn(backend, issueID)],
    [query.qApprovalStatus, ({ issueID }) => findApproval(backend, issueID)?.status ?? ''],
  ];
  // An empty list means no restriction. Left in, it would turn every issue away, since no value is
  // included in an empty list.
  const chosen = lists.filter(([wanted]) => wanted.length > 0);

  // Within a list one hit is enough, but each list needs one: red and yellow with p0 finds issues
  // that are p0 and either red or yellow.
  return (issue) =>
    chosen.every(([wanted, valuesOf]) => [valuesOf(issue)].flat().some((value) => wanted.includes(value))) &&
    (!from || issue.createdAt >= from) &&
    (!to || issue.createdAt <= to) &&
    (!search || searchTextOf(issue).includes(search));
}

/** The higher, the more urgent. */
const sortKeys: Partial<Record<Query['sortBy'], (issue: StoredIssue) => string>> = {
  dueDate: ({ dueDate }) => dueDate,
  // The keys are compared as text, so they must keep the same length: "10" would sort before "2".
  qPriority: ({ priority }) => ({ p0: '3', p1: '2', p2: '1' })[priority],
  qFlag: ({ severity }) => ({ red: '2', yellow: '1' })[severity],
};

/** Takes them as they are kept, the oldest first. Where two are equal, the newest comes first; what has no key, last. */
function inOrder(issues: StoredIssue[], { sortBy, sortType }: Query): StoredIssue[] {
  // createdAt has no entry in sortKeys: the stored order already serves for it, and nothing is
  // sorted.
  const keyOf = sortKeys[sortBy];
  // reverse, and sort below, reorder the very array that was passed in.
  if (!keyOf) return sortType === 'asc' ? issues : issues.reverse();
  const direction = sortType === 'asc' ? 1 : -1;
  const compare = (a: string, b: string) => {
    // An empty key goes last in both directions, because the direction isn't applied here: with a
    // empty and b set the result is 1, which puts a after b.
    if (!a || !b) return Number(!a) - Number(!b);
    return (a < b ? -1 : Number(a > b)) * direction;
  };
  // The sort is stable, so issues with equal keys keep the order that reverse gave them, also when
  // ascending.
  return issues.reverse().sort((a, b) => compare(keyOf(a), keyOf(b)));
}

/** Looks no further than it must: a page of the newest is the same work among ten thousand. */
function takeUntil(issues: StoredIssue[], matches: (issue: StoredIssue) => boolean, count: number): StoredIssue[] {
  const found = [];
  for (const issue of issues) {
    if (matches(issue)) found.push(issue);
    // Checked after each issue, so the loop ends at the match that fills the page. With fewer
    // matches it runs to the end and returns what there is.
    if (found.length === count) break;
  }
  return found;
}
