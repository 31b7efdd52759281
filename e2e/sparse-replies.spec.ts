/*
 * Opens the app's screens while the server's replies are thinned out, and collects what a person
 * would see go wrong. listAddresses prepares the audits and gathers the addresses while replies
 * are still whole; changeReplies then passes JSON replies through rewrite, which asks a Write
 * function about each member; findFaults opens one address and returns its complaints. Two tests
 * thin out the replies, each in one way. With ONE_FIELD set, further tests make a single member
 * null at a time, to name the one that a screen can't do without.
 */
import { type BrowserContext, type Page, type Request } from '@playwright/test';

import { expect, expectSomeText, findAudit, type JourneyBackend, signIn, test } from './journey';

type Json = Record<string, unknown>;
/** Gives another value for a member, or none. Its path begins with that of the request. */
type Write = (member: unknown, path: string) => unknown;

const isRecord = (value: unknown): value is Json =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/**
 * Members are offered to write before their content is walked, so nothing below a replaced member
 * is visited. Items of a list aren't offered themselves, and they share one path: for a request to
 * /v1.0/x, the name in {data: [{name: 'a'}]} is at /v1.0/x.data[].name.
 */
function rewrite(value: unknown, write: Write, path: string): unknown {
  if (Array.isArray(value)) return value.map((item) => rewrite(item, write, `${path}[]`));
  if (!isRecord(value)) return value;
  const members = Object.entries(value).map(([name, member]) => {
    const at = `${path}.${name}`;
    // An undefined member disappears when the reply is written as JSON, which is how a list goes
    // missing.
    return [name, rewrite(write(member, at), write, at)];
  });
  return Object.fromEntries(members);
}

/** An entry is found by these, and drawn as what it is. */
const isNeeded = (path: string) => /(ID|Id|\.id|\.key|\.type|[dD]ate)$/.test(path);
/** A reply without anything, stock schedules, products and the summary of a team's audit: taken whole or not at all. */
const isWhole = (path: string) => /\.data$|\/skus\/(?!reports)|\/reports\/app\/[^/]+$/.test(path);
const isRequired = (path: string) => isNeeded(path) || isWhole(path);

/** Servers that keep to the texts, and say as little as these allow. */
const servers: Record<string, Write> = {
  'all members of list items are null': (member, path) =>
    path.includes('[]') && typeof member !== 'object' && !isRequired(path) ? null : member,
  'all lists are missing': (member, path) => (Array.isArray(member) && !isRequired(path) ? undefined : member),
};

const always = 'startDate=2020-01-01&endDate=2099-12-31';

const tabs = ['home-page', 'overview', 'schedule', 'issues', 'inventory', 'file-repo', 'gallery-listing'];
const filters = ['gallery', 'issues', 'notification', 'report', 'repository', 'schedule'];

/** Of all screens that show what a server sends. The person has a draft of each kind of audit. */
async function listAddresses(page: Page, backend: JourneyBackend): Promise<string[]> {
  const { reports, stockReports } = await backend.state();
  const isDraft = ({ status }: Json) => status === 'draft';
  // A draft of each kind must exist: findLast gives undefined otherwise, and reading its members
  // throws.
  const { reportID, site } = reports.findLast(isDraft);
  const stock = stockReports.findLast(isDraft);

  const title = 'Team Round';
  const questions = ['Shop', 'Store'].map((category) => ({ type: 'open', category, content: 'How is it?' }));
  const questionnaire = { questionnaireID: 'round-1', questionnaireIndexID: 'round', title, questions };
  await backend.audits({ questionnaire, userID: 'ayu', members: ['bram'] });
  await findAudit(page, title);
  // Checking in leads to the lobby, whose address carries the report's ID that the summary needs.
  await page.getByRole('button', { name: 'Check In', exact: true }).click();
  await page.waitForURL(/team-lobby/);
  const { pathname, search, searchParams } = new URL(page.url());

  return [
    ...tabs.map((tab) => `/home/${tab}`),
    ...filters.map((list) => `/${list}/filter-option`),
    '/home/schedule?tab=active-period',
    ...['location', 'status', 'scheduleType'].map((view) => `/home/schedule?viewBy=${view}`),
    '/schedule/filtered',
    `/home/report?${always}`,
    `/home/report?${always}&groupBy=site`,
    `/home/gallery?${always}`,
    ...['', '/overview', '/summary'].map((part) => `/questionnaire${part}?firebaseReportID=${reportID}&siteID=${site}`),
    `${pathname}${search}`,
    `/questionnaire/team-audit-summary?mongoReportId=${searchParams.get('reportId')}`,
    `/inventory/schedules?siteId=${stock.siteID}`,
    `/inventory/audit?draftReportID=${stock.reportID}`,
    `/inventory/review?reportID=${stock.reportID}`,
    ...[8, 11, 13].map((number) => `/issues/details?issueID=sample-issue-${number}`),
    '/issues/create',
    '/issues/create-generic',
    '/notification/notification-list',
    '/repository/dashboard',
    '/settings',
    '/settings/video-tutorial',
  ];
}

const changeReplies = (context: BrowserContext, write: Write) =>
  context.route(/\/v1\.0\//, async (route, request) => {
    // Asks the server first and changes only the body, so the status stays the server's own.
    const response = await route.fetch().catch(() => undefined);
    // The page is gone, and nobody waits for it.
    if (!response) return;
    const isJson = response.ok() && response.headers()['content-type']?.includes('json');
    // Failed replies and those that aren't JSON pass unchanged, as an undefined json keeps the
    // original body.
    const json = isJson ? rewrite(await response.json(), write, new URL(request.url()).pathname) : undefined;
    await route.fulfill({ response, json });
  });

/** The last screen may still have asked for something. */
test.afterEach(({ context }) => context.unrouteAll({ behavior: 'ignoreErrors' }));

/** What a person would complain of. */
async function findFaults(page: Page, address: string): Promise<string[]> {
  // Counted without the query, so requests that differ only there add up. 12 for one path pass, 13
  // are reported.
  const counts = new Map<string, number>();
  const count = (request: Request) => {
    const { pathname } = new URL(request.url());
    counts.set(pathname, (counts.get(pathname) ?? 0) + 1);
  };
  page.on('request', count);
  await page.goto(address);
  await expectSomeText(page);
  await page.waitForLoadState('networkidle');
  page.off('request', count);
  // Those with a name tell how much of something is done.
  const spinner = page.locator('[role=progressbar]:not([aria-label])').filter({ visible: true });
  // A spinner still there after 10 seconds becomes a complaint instead of an error, so the
  // remaining addresses are still opened.
  const isWaiting = expect(spinner).toHaveCount(0, { timeout: 10_000 });
  const faults = await isWaiting.then(
    () => [],
    () => ['waits without end'],
  );
  const text = await page.locator('#root').innerText();
  return [
    ...faults,
    ...[...counts].flatMap(([path, times]) => (times > 12 ? [`asks ${times} times for ${path}`] : [])),
    ...(text.match(/.*(\bnull\b|undefined|NaN|Invalid Date|can't be shown|Failed to obtain).*/g) ?? []),
  ].map((fault) => `${address}: ${fault}`);
}

for (const [name, write] of Object.entries(servers)) {
  test(`no screen stops when ${name}`, async ({ page, context, backend }) => {
    test.slow();
    await signIn(page);
    // Comes before changeReplies, so that finding the audit and checking in are done with whole
    // replies.
    const addresses = await listAddresses(page, backend);
    await changeReplies(context, write);
    const faults: string[] = [];
    for (const address of addresses) faults.push(...(await findFaults(page, address)));
    expect(faults).toEqual([]);
  });
}

/** Tells which member it is, in half an hour: ONE_FIELD=1 npm test -- sparse-replies */
const parts = process.env.ONE_FIELD ? 6 : 0;
// Without ONE_FIELD, parts is 0 and no test is made here.
for (let part = 0; part < parts; part += 1) {
  test(`no screen stops when one member is null, part ${part + 1}`, async ({ page, context, backend }) => {
    test.setTimeout(0);
    await signIn(page);
    const addresses = await listAddresses(page, backend);
    const seen = new Set<string>();
    // The route below reads this at each reply, so assigning it changes what the next page load
    // gets. No path equals the empty text, which leaves replies whole.
    let changed = '';
    await changeReplies(context, (member, path) => {
      seen.add(path);
      return path === changed ? null : member;
    });
    const faults: string[] = [];
    const tried = new Set<string>();
    // Shares the addresses out by remainder: the first part takes those at 0, 6, 12 and so on.
    for (const address of addresses.filter((_, index) => index % parts === part)) {
      changed = '';
      faults.push(...(await findFaults(page, address)));
      // The loop assigns the outer variable, not one of its own. Its list is fixed when it starts,
      // so a member first seen during these visits waits for the next address.
      for (changed of [...seen].filter((path) => !tried.has(path) && !isRequired(path))) {
        tried.add(changed);
        faults.push(...(await findFaults(page, address)).map((fault) => `${changed}, ${fault}`));
      }
    }
    console.log(`${tried.size} members`);
    expect(faults).toEqual([]);
  });
}
