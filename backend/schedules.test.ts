/*
 * Checks the schedule lists, their counts and a few neighbouring routes over HTTP, against one
 * server that all tests here share. Data and clock belong to that server, so each group or test
 * first resets them through `control`. Answers are unpacked by `open`, and `groupsOf`, `rowsOf`
 * and `inShort` cut them down to what a test compares.
 */
import { type ScheduleDay, type SiteScheduleDetail } from '@/domain/schedule';

import { type RunningServer } from './server';
import { post, start, tokenOf } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

/** A Wednesday. In Jakarta it is 10:30, in Denpasar 11:30. */
const morning = '2026-03-04T03:30:00Z';
/**
 * Both ends are included, so equal dates ask for exactly one day.
 */
const today = 'startDate=2026-03-04&endDate=2026-03-04';

/**
 * Turns a refusal into an error with the server's message, so that tests can expect it with
 * `rejects.toThrow`. The body is read before the status is looked at, so an answer that isn't JSON
 * fails in parsing.
 */
async function open(response: Response) {
  const { data, message } = await response.json();
  if (!response.ok) throw new Error(message);
  return data;
}

const control = async (route: string, body: object) => open(await post(`${server.url}/_dev/${route}`, body));

const get = async (path: string, userID = 'ayu') =>
  open(await fetch(`${server.url}/v1.0${path}`, { headers: { Authorization: await tokenOf(server, userID) } }));

/**
 * Reads only the first day of the answer, so the query should ask for a single day.
 */
async function groupsOf(query: string, userID?: string): Promise<Record<string, SiteScheduleDetail[]>> {
  const { details } = await get(`/schedules/lite/v2?${query}`, userID);
  return details[0].schedules;
}

/**
 * Without `viewBy` the rows come in the one group `allSchedules`. If that group is missing, the
 * list counts as empty.
 */
const rowsOf = async (query: string, userID?: string) => (await groupsOf(query, userID)).allSchedules ?? [];

const inShort = ({ scheduleID, status }: SiteScheduleDetail) => `${scheduleID}: ${status}`;

describe('on a morning with the sample data', () => {
  // One reset serves the whole group, because its tests only read. A test that changes data would
  // need its own.
  beforeAll(() => control('reset', { now: morning }));

  test('a row has the status of its report, or of its window in the time zone of the site', async () => {
    const rows = await rowsOf(today);
    // Denpasar's window ends at 11:00 in its own zone and it is 11:30 there, hence overdue. Other
    // rows and their order don't matter to this check.
    expect(rows.map(inShort)).toEqual(
      expect.arrayContaining([
        'opening-check-jakarta-sudirman: completed',
        'opening-check-bandung-braga: not-started',
        'opening-check-denpasar-renon: overdue',
        'incident-report-jakarta-kota-tua: not-started',
      ]),
    );
    // Here the order does matter: the audit under way has to be the first row. The pattern wants
    // an id of 24 characters with exactly one "_", and something on either side of it.
    expect(rows[0]).toMatchObject({
      scheduleID: 'store-standards-jakarta-sudirman',
      status: 'in-progress',
      totalAnswered: 4,
      firebaseReportID: expect.stringMatching(/^(?=.{24}$)[^_]+_[^_]+$/),
    });
    expect(rows.find(({ scheduleID }) => scheduleID === 'opening-check-denpasar-renon')?.scheduleDuration).toBe(
      '04 Mar 2026 06:00 AM - 04 Mar 2026 11:00 AM GMT +08:00',
    );
  });

  // The cases cover lists with "[]", a single value without it, a search that ignores case, and an
  // empty search that limits nothing. The requests are made as ayu, so `users[]=bram` gives the
  // audits that the two share, not all of bram's.
  test.each([
    [
      'sites[]=jakarta-sudirman&status[]=completed&status[]=not-started',
      [
        'food-safety-jakarta-sudirman: not-started',
        'coffee-quality-jakarta-sudirman: not-started',
        'opening-check-jakarta-sudirman: completed',
      ],
    ],
    [
      'search=STANDARDS&sortFields=siteName&sortDirections=desc&status=not-started',
      [
        'store-standards-jakarta-kota-tua: not-started',
        'store-standards-denpasar-renon: not-started',
        'store-standards-bandung-braga: not-started',
      ],
    ],
    ['types=adhoc', ['incident-report-jakarta-kota-tua: not-started']],
    ['scheduleType=team&search=', ['warehouse-safety-jakarta-cakung: not-started']],
    ['users[]=bram', ['warehouse-safety-jakarta-cakung: not-started']],
  ])('%s narrows and orders the list', async (query, expected) => {
    expect((await rowsOf(`${today}&${query}`)).map(inShort)).toEqual(expected);
  });

  test('the list comes in the groups that were asked for', async () => {
    // Object entries keep the order of the answer, so the expected lists fix the order of the
    // groups as well as their sizes. The statuses add up: 14 + 1 + 1 + 1 = 17, and so do the
    // types, 16 + 1.
    const sizesOf = async (viewBy: string) =>
      Object.entries(await groupsOf(`${today}&viewBy=${viewBy}`)).map(([name, rows]) => `${name} ${rows.length}`);
    expect(await sizesOf('status')).toEqual(['not-started 14', 'in-progress 1', 'completed 1', 'overdue 1', 'all 17']);
    expect(await sizesOf('scheduleType')).toEqual(['single 16', 'team 1']);
    expect((await sizesOf('location'))[0]).toBe('Café Braga 4');
  });

  test('the counts leave out what nobody planned', async () => {
    // Of the 17 rows of the day one is adhoc, which leaves 16.
    expect(await get(`/schedules/lite/count?${today}&types=scheduled&viewBy=none`)).toEqual({
      totalScheduled: 16,
      totalCompleted: 1,
    });
    // 1 of 16 is 6.25 percent; a whole number is expected.
    expect(await get(`/schedules/lite/progress?${today}`)).toBe(6);
    // Days without an audit must be missing from the answer, not false: the 23rd and 24th are
    // asked for but don't appear.
    const days = await get('/schedules/lite/indicator?startDate=2026-02-23&endDate=2026-02-26&users[]=ayu');
    expect(days).toEqual({ '2026-02-25': true, '2026-02-26': true });
    expect(await get('/statistics/dashboard/home-page-metrics')).toMatchObject({ reportsCompletedToday: 1 });
    expect(await get('/app-engine/notification-events/count/unread')).toBe(5);
  });

  test('old sample data still have audits, and the active period is the month of the day', async () => {
    expect((await rowsOf('startDate=2026-06-10&endDate=2026-06-10')).length).toBeGreaterThan(10);
    // One day is asked for, and all 30 days of its month come back.
    const { details } = await get('/schedules/lite/active-period?startDate=2026-06-10&endDate=2026-06-10');
    const dates = details.map(({ date }: ScheduleDay) => date);
    expect([dates.length, dates[0], dates.at(-1)]).toEqual([30, '2026-06-01', '2026-06-30']);
  });

  test.each([
    ['/departments', 'name'],
    ['/sites', 'name'],
    ['/questionnaires/questioncategories', 'label'],
    ['/questionnaires/questionnaireIndexes/minified?props=title&props=questionnaireIndexID', 'title'],
    [`/schedules/lite/active-period?${today}`, undefined],
  ])('%s holds nothing of another organisation', async (path, name) => {
    // For the routes with a `name`, ayu's answer has to hold something first; otherwise an empty
    // one for nils would prove little.
    const own = await get(path);
    if (name) expect(own[0]).toHaveProperty(name);
    const foreign = await get(path, 'nils');
    // The active period wraps its days in `details`; the other routes answer with a bare list.
    expect(foreign.details ?? foreign).toEqual([]);
  });
});

test('a given questionnaire is on the list of today once, in its newest version', async () => {
  // No `now` is given, because the dates below are reckoned from the real clock.
  await control('reset', {});
  const questionnaire = {
    questionnaireIndexID: 'fridge',
    questionnaireID: 'fridge-1',
    title: 'Fridge',
    questions: [{ type: 'binary' }],
  };
  const wanted = { siteID: 'seoul-yeonnam', userID: 'citra' };
  await control('audits', { questionnaire, ...wanted });
  // The same `questionnaireIndexID` under a new `questionnaireID` is a newer version. The second
  // call finds the schedule of the first and plans no other, so one row remains, now with two
  // questions.
  const newer = { ...questionnaire, questionnaireID: 'fridge-2', questions: [{ type: 'binary' }, { type: 'open' }] };
  await control('audits', { questionnaire: newer, ...wanted });

  // The phone may be a day before or behind the site. At noon in UTC the last day ends: no run may cross that.
  for (const hours of [-11.9, 0, 14]) {
    // Shifts the clock and cuts off the UTC date, which gives the date on a phone that far from
    // UTC. At 13:00 UTC on 4 March, 14 hours give 5 March, and -11.9 hours still give the 4th.
    const date = new Date(Date.now() + hours * 3_600_000).toISOString().slice(0, 10);
    const rows = await rowsOf(`startDate=${date}&endDate=${date}&search=fridge`, 'citra');
    // Matching against an array also compares its length, so a second row would fail here.
    expect(rows).toMatchObject([{ siteName: 'Café Yeonnam', totalQuestion: 2, status: 'not-started' }]);
  }
  await expect(control('audits', { questionnaire, siteID: 'nowhere' })).rejects.toThrow('No site nowhere');
});

// At 20:00 UTC on 31 January it is already 03:00 on 1 February in Jakarta, so phones may ask for
// either day and thereby for either month.
test.each([
  [morning, ['2026-03-04']],
  // The month ends on some phones earlier than on others.
  ['2026-01-31T20:00:00Z', ['2026-01-31', '2026-02-01']],
])('the large scenario has its size on %s wherever the phone is', async (now, todays) => {
  await control('reset', { scenario: 'large', now });
  for (const date of todays) {
    const range = `startDate=${date}&endDate=${date}`;
    const rows = await rowsOf(range);
    expect(rows).toHaveLength(300);
    expect(rows.filter(({ totalQuestion }) => totalQuestion === 300)).toHaveLength(1);
    const { details } = await get(`/schedules/lite/active-period?${range}`);
    // The 2000 are counted over all days of the month, the 300 above on the one day.
    expect(details.flatMap(({ schedules }: ScheduleDay) => schedules.allSchedules)).toHaveLength(2000);
  }
});
