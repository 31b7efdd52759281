/*
 * Takes stock audits through a running server, from the list of schedules over check-in and
 * counting to submission or deletion. The replies are then fed to the app's own domain functions,
 * which ties what the server stores to what the app would offer. The clock is set to the same
 * Wednesday before each test, and days are passed as dates beside it. A refused request makes the
 * helpers reject with the status and message, so a plain `await` also asserts success.
 */
import { dayjs } from '@/domain/dates';
import { type SKUReport } from '@/domain/stock-report';
import { getScheduleStatusEnum, getStockOffer, type SKUSchedule } from '@/domain/stock-schedule';

import { type RunningServer } from './server';
import { post, sendAs, start, uploadAs } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
/** A Wednesday. */
const now = '2026-03-04T03:30:00Z';
/**
 * The day of `now` in Jakarta too, where it is 10:30 in the morning.
 */
const today = '2026-03-04';
beforeEach(() => post(`${server.url}/_dev/reset`, { now }));

/** Gives the payload of the reply. */
const as = async (userID: string, method: string, path: string, body?: object) =>
  (await sendAs(server, userID, method, `/skus${path}`, body)).data;

/**
 * Asks for a single day, as start and end are the same. Some tests below pick schedules by their
 * place in the reply and so rely on its order.
 */
const schedulesOf = (siteID: string, day = today) =>
  as(
    'ayu',
    'GET',
    `/schedules/active?siteID=${siteID}&userID=ayu&startDate=${day}&endDate=${day}&timezone=Asia/Jakarta`,
  );
/**
 * The check-in time stays `now` even for another scheduled date.
 */
const checkIn = (scheduleID: string, scheduledDate = today): Promise<SKUReport> =>
  as('ayu', 'POST', '/reports', { scheduleID, scheduledDate, checkInAt: now });

/** Without anything but its products. */
const submitProducts = (reportID: string, skuDetails: object[] = []) => {
  const nothingElse = { signatures: [], selfieSignatures: [], emailTargets: [] };
  const times = { checkInAt: now, checkOutAt: now, submittedAt: now };
  return as('ayu', 'POST', `/reports/submit/${reportID}`, { skuDetails, ...nothingElse, ...times });
};

const upload = () => uploadAs(server, 'ayu', 'shelf.jpg', 'image/jpeg');

test('the schedules of a site tell what is done, missed and under way', async () => {
  expect(await as('ayu', 'GET', '/site-skus/fetchSites/ayu')).toEqual(
    expect.arrayContaining([expect.objectContaining({ siteName: 'Café Sudirman', numberOfSchedules: 2 })]),
  );
  const [, movement] = await schedulesOf('jakarta-sudirman');
  // Week 10 is the one that holds today. Of two audits a week, one was done in week 8 and none in
  // week 9, while week 10 has neither a finished audit nor a draft.
  expect(movement.occurenceNumberSchedule.weeklyOccurences).toMatchObject({
    '2026-08': { totalScheduled: 2, totalCompleted: 1 },
    '2026-09': { totalScheduled: 2, totalCompleted: 0 },
    '2026-10': { totalScheduled: 2, totalCompleted: 0, draftReportID: '' },
  });
  const [monthly] = await schedulesOf('jakarta-kota-tua');
  expect(monthly.occurenceNumberSchedule.monthlyOccurences['2026-03']).toMatchObject({
    draftReportID: 'sample-stock-monthly-kota-tua',
    draftReportProgress: 21,
  });
  const [chosen] = await schedulesOf('bandung-braga');
  expect(chosen.specificDaysSchedule.unfinishedDates).toContain(today);
});

test('an audit from its check-in to its submission, each request sent twice', async () => {
  const scheduleID = 'stock-daily-sudirman';
  const { reportID, skuDetails = [], emailTargets } = await checkIn(scheduleID);
  // A repeated check-in gives back the open report instead of starting a second one.
  expect((await checkIn(scheduleID)).reportID).toBe(reportID);
  // Somebody else's report is answered as if it didn't exist.
  await expect(as('citra', 'GET', `/reports/${reportID}`)).rejects.toThrow('404');

  const [beans, decaf, filter] = skuDetails;
  // The three cases that matter: a number, a zero, which is a count too, and null for not counted.
  // The changed name and count must not get through, as those belong to the server.
  const counted = [
    { ...beans, final: 12.5, name: 'Renamed by a phone', count: 999 },
    { ...decaf, final: 0 },
    { ...filter, final: null },
  ];
  const updated: SKUReport = await as('ayu', 'PATCH', `/reports/${reportID}`, { skuDetails: counted });
  expect(updated.skuDetails?.slice(0, 3)).toMatchObject([
    { name: beans?.name, count: beans?.count, final: 12.5, isLowStock: false },
    { final: 0, isLowStock: true },
    { isLowStock: false },
  ]);

  const submission = (photo: string) => ({
    skuDetails: [{ ...counted[0], photos: [photo] }, ...counted.slice(1)],
    signatures: [],
    selfieSignatures: [],
    emailTargets,
    checkInAt: now,
    checkOutAt: now,
    submittedAt: now,
  });
  const submit = (photo: string) => as('ayu', 'POST', `/reports/submit/${reportID}`, submission(photo));
  // The photo has to be one that was uploaded. This refusal leaves the report open, so the next
  // submission goes through.
  await expect(submit('a/path/on/the/phone.jpg')).rejects.toThrow('400 A photo or signature');
  const result = await submit(await upload());
  // 12.5 and 0 count as checked and null does not, which makes 2. Only the zero is low.
  expect(result).toMatchObject({
    siteName: 'Café Sudirman',
    totalSKUChecked: 2,
    scheduleType: 'opname',
    lowStockSKUs: { total: 1, skus: [{ skuID: 'CF-002', count: 0 }] },
  });
  // A repeated submission is refused even with a fresh photo, and so are a new check-in for that
  // day and a deletion.
  await expect(submit(await upload())).rejects.toThrow('409 This stock audit has been submitted already');

  await expect(checkIn(scheduleID)).rejects.toThrow('409 This stock audit is done');
  await expect(as('ayu', 'DELETE', `/reports/${reportID}`)).rejects.toThrow('409');
  const tomorrow = await checkIn(scheduleID, '2026-03-05');
  // The next audit starts from what was last counted: the 12.5 entered as `final` is now the
  // expected `count`.
  expect(tomorrow.skuDetails?.[0]?.count).toBe(12.5);
});

test('a product whose movements nobody has filled in is not checked', async () => {
  const { reportID, skuDetails } = await checkIn('stock-movement-sudirman');
  // Each product gets a final number, so the movement alone makes the difference. The first has
  // `in: 0`, which counts as filled in; the others lack `in`, hence 1 checked.
  const counted = skuDetails?.map((one, place) => ({
    ...one,
    movementIn: [{ type: 'po', ...(place === 0 && { in: 0 }) }],
    final: one.count,
  }));
  expect((await submitProducts(reportID, counted)).totalSKUChecked).toBe(1);
});

test('the list says of a daily audit how far it is today, whatever was done before', async () => {
  const scheduleID = 'stock-daily-sudirman';
  const listed = async (day: string): Promise<SKUSchedule> =>
    (await schedulesOf('jakarta-sudirman', day)).find((one: SKUSchedule) => one.scheduleID === scheduleID);
  // Pairs the status with the kind of offer, both worked out by the app's functions for 05:00 UTC,
  // which is noon in Jakarta.
  const offer = async (day = today) => {
    const schedule = await listed(day);
    const noon = dayjs(`${day}T05:00:00Z`);
    return [getScheduleStatusEnum(schedule, noon), getStockOffer(schedule, noon).kind];
  };
  const countDue = async () =>
    (await sendAs(server, 'ayu', 'GET', '/statistics/dashboard/home-page-metrics')).data.skuSchedules;
  // Taken before the check-in and compared as a difference, so the test doesn't depend on how many
  // audits the sample data has due.
  const due = await countDue();
  expect(await offer()).toEqual(['not-started', 'check-in']);
  const { reportID, skuDetails } = await checkIn(scheduleID);
  expect(await offer()).toEqual(['in-progress', 'continue']);
  await submitProducts(reportID, skuDetails);
  expect(await offer()).toEqual(['completed', 'done']);
  expect(await countDue()).toBe(due - 1);
  expect(await offer('2026-03-05')).toEqual(['not-started', 'check-in']);
});

test('an audit that is still open is offered after midnight, and after the end of its schedule', async () => {
  const { data } = server.backend;
  const daily = data.stockSchedules.get('stock-daily-sudirman')!;
  // Written straight into the server's data, to let the schedule end one day after the check-in.
  data.stockSchedules.put({ ...daily, endDate: '2026-03-05' });
  const { reportID } = await checkIn(daily.scheduleID);
  /** A quarter past one in Jakarta, on the day before in UTC. */
  const offerOn = async (day: string) => {
    // 01:15 on 5 March in Jakarta is 18:15 on 4 March in UTC, so a day worked out in UTC would be
    // the wrong one. The server's clock is moved to the same moment.
    const night = dayjs(`${day}T01:15:00+07:00`);
    await post(`${server.url}/_dev/clock`, { now: night.toISOString() });
    const sites = await as('ayu', 'GET', '/site-skus/fetchSites/ayu');
    const site = sites.find(({ siteID }: { siteID: string }) => siteID === daily.siteID);
    const schedules: SKUSchedule[] = await schedulesOf(daily.siteID, day);
    const schedule = schedules.find(({ scheduleID }) => scheduleID === daily.scheduleID);
    // The offer is undefined when the schedule is no longer listed.
    return [site.numberOfSchedules, schedule && getStockOffer(schedule, night)];
  };
  const draft = { kind: 'continue', reportID, progress: 0 };
  // The report of 4 March is offered in place of a new check-in. On 6 March the schedule is over,
  // and the open report alone keeps it in the list and in the site's number.
  expect(await offerOn('2026-03-05')).toEqual([2, draft]);
  expect(await offerOn('2026-03-06')).toEqual([2, draft]);
  await as('ayu', 'DELETE', `/reports/${reportID}`);
  // With the report gone, 5 March offers a check-in again, while on 6 March the schedule drops out
  // and the number falls from 2 to 1. Each call sets the clock itself, so going back a day is
  // fine.
  expect(await offerOn('2026-03-05')).toEqual([2, { kind: 'check-in' }]);
  expect(await offerOn('2026-03-06')).toEqual([1, undefined]);
});

test('a day that is not chosen has no audit, and a reset audit can begin anew', async () => {
  await expect(checkIn('stock-dates-braga', '2026-03-06')).rejects.toThrow('404 Nothing is scheduled');
  const { reportID } = await checkIn('stock-dates-braga');
  await as('ayu', 'DELETE', `/reports/${reportID}`);
  // Deleting twice succeeds both times, so a request that is sent again does no harm.
  await as('ayu', 'DELETE', `/reports/${reportID}`);
  // The new check-in gets a report of its own and doesn't bring back the deleted one.
  expect((await checkIn('stock-dates-braga')).reportID).not.toBe(reportID);
});
