/*
 * Checks over HTTP what people are told about submitted reports, notifications and scores: who
 * sees what, how lists are filtered and paged, and when a report can be read as a page. One server
 * runs for all the tests, and before each of them its data and clock are set back, so counts such
 * as 40 rows or 5 unread hold whatever ran before. Requests go through `sendAs` in the name of a
 * person, while some tests also reach into `server.backend`, which lives in the same process. Time
 * passes only when a test moves the clock.
 */
import { type Question } from '@/domain/question';

import { type RunningServer } from './server';
import { nothingEntered, post, sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

/** In Jakarta it is 10:30. */
beforeEach(() => post(`${server.url}/_dev/reset`, { now: '2026-03-04T03:30:00Z' }));

const get = async (userID: string, path: string) => (await sendAs(server, userID, 'GET', path)).data;
/**
 * Both ends count, so this is eight days, from Wednesday to Wednesday.
 */
const week = 'startDate=2026-02-25&endDate=2026-03-04';
/**
 * The high limit keeps the largest result expected here, 40 rows, on one page. Otherwise a length
 * would measure the page and not the filter.
 */
const rowsOf = async (userID: string, query: string) =>
  (await get(userID, `/reports/lite/summary/v3?limit=100&${query}`)).docs;

test('each person finds the submitted reports that they may see, the newest first', async () => {
  const [newest, ...others] = await rowsOf('ayu', week);
  expect(newest).toMatchObject({
    scheduledDate: '04 Mar 2026',
    siteName: 'Café Sudirman',
    isAdhoc: false,
    flagCount: { red: 0 },
    downloadUrl: expect.stringContaining('/report-pages/'),
  });
  // The 25th is the first day asked for, so this fails if the start of the range is left out.
  expect(others.some(({ scheduledDate }: typeof newest) => scheduledDate === '25 Feb 2026')).toBe(true);
  // An earlier period for four people. Nils belongs to another organisation and must get an empty
  // list, not an error.
  const counts = await Promise.all(
    ['citra', 'gede', 'dewi', 'nils'].map(
      async (userID) => (await rowsOf(userID, 'startDate=2026-01-01&endDate=2026-02-20')).length,
    ),
  );
  // Gede sees his departments, where Ayu works, and Dewi sees everybody.
  const [citra, gede, dewi, nils] = counts as [number, number, number, number];
  // Compares the counts with each other instead of fixing them, so the starting data may grow as
  // long as the wider view still finds more.
  expect([citra > 0, gede > citra, dewi > gede, nils]).toEqual([true, true, true, 0]);
});

// The search ignores case, and "+" arrives as a space, so "ayu lestari" must stand as a whole in
// one of the names searched. Filters narrow what Ayu may see: naming Citra as auditor opens
// nothing and gives 0 rows.
test.each([
  ['sites[]=bandung-braga&search=COFFEE', 7],
  ['auditors[]=citra', 0],
  ['search=ayu+lestari&sites[]=jakarta-kota-tua', 40],
])('reports of a week with %s', async (query, count) => {
  expect(await rowsOf('ayu', `${week}&${query}`)).toHaveLength(count);
});

// There are two kinds of pages. `totalPages` counts pages of groups, here 1, while `dataPage`
// turns the pages inside a group: 40 rows at 15 a page come as 15, 15 and 10.
test('a group tells how many rows it has, and gives them page by page', async () => {
  const rows: unknown[] = [];
  for (let dataPage = 1; dataPage <= 3; dataPage += 1) {
    const query = `${week}&groupBy=site&sites[]=jakarta-kota-tua&dataPage=${dataPage}`;
    const { docs, totalPages } = await get('ayu', `/reports/lite/summary/v2?${query}`);
    expect([totalPages, docs['jakarta-kota-tua']]).toMatchObject([
      1,
      { groupId: 'jakarta-kota-tua', title: 'Corner Shop Kota Tua', dataLength: 40, dataLimit: 15, dataPage },
    ]);
    rows.push(...docs['jakarta-kota-tua'].data);
  }
  // 40 different rows out of three pages mean that no row was repeated at a page break and none
  // was skipped.
  expect(new Set(rows.map((row) => JSON.stringify(row))).size).toBe(40);
});

test('half a minute after its submission a report can be read as a page, on which typed text is only text', async () => {
  const { backend, url } = server;
  // Taken straight from the server's data, so the test needs no check-in of its own.
  const draft = backend.data.reports
    .all()
    .find(({ status, site }) => status === 'draft' && site === 'jakarta-sudirman')!;
  const markup = '<img src=x onerror="alert(1)">';
  // The markup goes into the comment of each question, so it is tested both as a remark and, for
  // open questions, as the answer itself.
  const questions = draft.questions.map((question): Question => ({
    ...question,
    answer: 'green-flag',
    comment: markup,
    remedy: 'Call the cooling service',
  }));
  // The same instant as the server's clock after the reset, so the report is 0 seconds old when it
  // is first listed.
  const time = '2026-03-04T03:30:00Z';
  const submission = { ...nothingEntered, questions, checkOutAt: time, submittedAt: time };
  await sendAs(server, 'ayu', 'POST', `/reports/app/lite/${draft.site}/${draft.reportID}/submit`, submission);
  // Asks again at each call, because the same row gains its address once the clock has moved.
  const newest = async () => (await rowsOf('ayu', 'startDate=2026-03-04&endDate=2026-03-04'))[0];
  expect(await newest()).toMatchObject({ questionnaireName: draft.questionnaireName });
  expect((await newest()).downloadUrl).toBeUndefined();

  // 31 seconds after the submission, just past the 30 that the page takes. This moves the clock
  // and keeps the data; a reset would lose the submitted report.
  await post(`${url}/_dev/clock`, { now: '2026-03-04T03:30:31Z' });
  const { downloadUrl } = await newest();
  // A plain `fetch` without a signed-in person: the token in the address is enough to read the
  // page.
  const page = await (await fetch(downloadUrl)).text();
  expect(page).toContain('&lt;img src=x onerror=&quot;alert(1)&quot;&gt;');
  expect(page).not.toContain('<img src=x');
  expect(page).toContain('Recommended: Call the cooling service');
  expect(page).not.toContain('undefined');

  // A token belongs to one report. Put before the id of another, it is refused.
  const other = backend.data.reports.all().find(({ reportID }) => reportID !== draft.reportID)!;
  expect((await fetch(downloadUrl.replace(draft.reportID, other.reportID))).status).toBe(403);
  // Without a token the reader still gets a page that says what to do, with the status 403.
  const ended = await fetch(downloadUrl.replace(/token=.*/, ''));
  expect([ended.status, await ended.text()]).toEqual([
    403,
    expect.stringContaining('Ask whoever sent it for a new one'),
  ]);
});

test('notifications are those of 30 days, and become read one by one', async () => {
  const events = (query: string, userID = 'ayu') => get(userID, `/app-engine/notification-events?${query}`);
  const first = await events('page=1&limit=10&readStatus=all');
  const last = await events('page=3&limit=10&readStatus=all');
  // Three pages of 10, 10 and 5 make 25 notifications.
  expect([first.docs.length, last.docs.length, last.totalPages]).toEqual([10, 5, 3]);
  const [event] = first.docs;
  expect(event).toMatchObject({ eventId: 'event-1', entityId: 'sample-issue-1', read: false });
  expect((await events('', 'citra')).docs).toEqual([]);

  const read = (userID: string) =>
    sendAs(server, userID, 'PUT', `/app-engine/notification-events/${event.eventId}/read`);
  // For Citra the event of somebody else doesn't exist, hence 404. The count of 4 below also
  // depends on this attempt having changed nothing.
  await expect(read('citra')).rejects.toThrow('404');
  await read('ayu');
  expect((await events('readStatus=unread')).docs).toHaveLength(4);
  expect(await get('ayu', '/app-engine/notification-events/count/unread')).toBe(4);

  // 57 days later all of them are older than 30 days. They must leave the list and the unread
  // count alike, or a badge would count what nobody can open.
  await post(`${server.url}/_dev/clock`, { now: '2026-04-30T03:30:00Z' });
  expect((await events('readStatus=all')).docs).toEqual([]);
  expect(await get('ayu', '/app-engine/notification-events/count/unread')).toBe(0);
});

test('a score tells how much of what was due is done', async () => {
  // `userIDs` comes after the empty lists, which limit nothing, so the people in `of` are the one
  // filter besides the days.
  const ask = async (userID: string, of: string[], path: string, startDate = '2026-02-25') => {
    const all = { siteIDs: [], departmentIDs: [], questionnaireIDs: [], categories: [], roles: [] };
    const filter = { metric: 'health', groupBy: 'user', startDate, endDate: '2026-03-04', ...all, userIDs: of };
    return (await sendAs(server, userID, 'POST', `/statistics/dashboard/issue/${path}`, filter)).data;
  };
  // Nothing of what was planned for the warehouse's team is done, and one of Citra's issues is.
  const citra = await ask('citra', ['citra'], 'detail', '2026-01-28');
  expect(citra).toMatchObject({ issueBasedScore: 100, lmsBasedScore: 0 });
  expect(citra.reportBasedScore).toBeLessThan(50);
  // With nobody named, the result doesn't depend on who asks. Naming a person whom one may not see
  // is refused, unlike in the report lists, where it gives no rows.
  expect(await ask('ayu', [], 'detail')).toEqual(await ask('citra', [], 'detail'));
  await expect(ask('citra', ['helena'], 'detail')).rejects.toThrow('403');

  const weeks = await ask('ayu', ['ayu'], 'weekly-completion-score', '2026-02-02');
  // Weeks are named by their Mondays. The last one begins on 2 March and is cut off by the end
  // date, the 4th.
  expect(weeks.map(({ week }: { week: string }) => week)).toEqual(['2 Feb', '9 Feb', '16 Feb', '23 Feb', '2 Mar']);
  // Index 3 is the week of 23 February, the last whole one.
  expect(weeks[3].score.healthScore).toBeGreaterThan(0);
});
