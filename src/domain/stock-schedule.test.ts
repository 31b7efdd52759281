import { dayjs } from './dates';
import { getSiteTime } from './site-clock';
import { getScheduleStatusEnum, getStockOffer, type SKUSchedule } from './stock-schedule';

/** A Wednesday in week 51. */
const now = dayjs.tz('2026-12-16 10:00', 'Asia/Jakarta');
const none = { draftReportID: '', draftReportProgress: 0 };
const draft = { draftReportID: 'draft', draftReportProgress: 40 };

type Details = Partial<SKUSchedule['scheduleDetails']>;

const scheduleOf = (details: Details, rest: Partial<SKUSchedule>): SKUSchedule => ({
  scheduleID: 'count',
  name: 'Count',
  timezone: 'Asia/Jakarta',
  endDate: '2026-12-31',
  stockAuditType: 'scheduled',
  scheduleType: 'opname',
  totalScheduled: 9,
  totalCompleted: 0,
  scheduleDetails: {
    frequency: 'daily',
    timeConfig: { hasDeadline: false },
    routineConfig: { hasSpecificDays: false },
    ...details,
  },
  ...rest,
});

const done = { ...none, totalScheduled: 2, totalCompleted: 2 };
const half = { ...none, totalScheduled: 2, totalCompleted: 1 };
const opening = { timeConfig: { hasDeadline: true, startTime: 601, endTime: 1020 } };
const closed = { timeConfig: { hasDeadline: true, startTime: 480, endTime: 599 } };

const weekly = (
  weeklyOccurences: Record<string, typeof half>,
  details: Details = {},
  rest: Partial<SKUSchedule> = {},
) => scheduleOf({ frequency: 'weekly', ...details }, { occurenceNumberSchedule: { weeklyOccurences }, ...rest });

const days = (scheduledDates: Record<string, typeof none & { isComplete: boolean }>, details: Details = {}) =>
  scheduleOf(
    { frequency: 'custom', routineConfig: { hasSpecificDays: true }, ...details },
    {
      specificDaysSchedule: {
        scheduledDates,
        unfinishedDates: Object.keys(scheduledDates).filter((day) => !scheduledDates[day]!.isComplete),
      },
    },
  );
const open = { ...none, isComplete: false };
const complete = { ...none, isComplete: true };

test.each<[string, SKUSchedule, status: string, offer: string]>([
  ['last week missed', weekly({ '2026-50': half, '2026-51': half }), 'overdue', 'check-in'],
  ['this week done', weekly({ '2026-51': done }), 'completed', 'done'],
  ['this week half done', weekly({ '2026-51': half }), 'not-started', 'check-in'],
  ['a draft after the window', weekly({ '2026-51': { ...half, ...draft } }, closed), 'overdue', 'continue'],
  ['after the window', weekly({ '2026-51': half }, closed), 'overdue', 'passed'],
  ['before the window', weekly({ '2026-51': half }, opening), 'not-started', 'later'],
  ['a draft before the window', weekly({ '2026-51': { ...half, ...draft } }, opening), 'in-progress', 'continue'],
  ['a draft of last week', weekly({ '2026-50': { ...half, ...draft }, '2026-51': done }), 'overdue', 'continue'],
  ['after the last day', weekly({ '2026-51': half }, {}, { endDate: '2026-12-15' }), 'overdue', 'passed'],
  ['yesterday done, today open', days({ '2026-12-15': complete, '2026-12-16': open }), 'not-started', 'check-in'],
  ['a chosen day before the window', days({ '2026-12-16': open }, opening), 'not-started', 'later'],
  ['a chosen day after the window', days({ '2026-12-16': open, '2026-12-18': open }, closed), 'overdue', 'passed'],
  ['today not chosen', days({ '2026-12-15': complete, '2026-12-18': open }), 'not-started', 'another-day'],
  ['all chosen days done', days({ '2026-12-14': complete, '2026-12-15': complete }), 'completed', 'done'],
  ['yesterday missed, today open', days({ '2026-12-15': open, '2026-12-16': open }), 'overdue', 'check-in'],
  ['today done', days({ '2026-12-16': complete, '2026-12-20': open }), 'completed', 'done'],
  ['no day left', days({ '2026-12-15': open }), 'overdue', 'passed'],
  ['totals alone, once done', scheduleOf({}, { totalCompleted: 1 }), 'in-progress', 'check-in'],
  ['all done', scheduleOf({}, { totalCompleted: 9 }), 'completed', 'done'],
])('%s', (_, schedule, status, offer) => {
  expect(getScheduleStatusEnum(schedule, now)).toBe(status);
  expect(getStockOffer(schedule, now).kind).toBe(offer);
});

test.each([
  ['a Saturday, its week done', '2027-01-02', { '2026-53': done }, 'completed'],
  ["its week under the day's own key", '2027-01-02', { '2026-53': half, '2027-53': done }, 'completed'],
  ['a Saturday, the week before missed', '2027-01-02', { '2026-52': half, '2026-53': done }, 'overdue'],
  ['the Monday after, that week missed', '2027-01-04', { '2026-53': half, '2027-01': done }, 'overdue'],
  ['a key that may mean the last week of the year', '2029-02-01', { '2029-01': half, '2029-05': done }, 'completed'],
  ['a Monday in the first week of the next year', '2029-12-31', { '2029-52': half, '2029-01': done }, 'overdue'],
])('around New Year: %s', (_, today, occurrences, status) => {
  const schedule = weekly(occurrences, {}, { endDate: '' });
  expect(getScheduleStatusEnum(schedule, dayjs.tz(`${today} 10:00`, 'Asia/Jakarta'))).toBe(status);
});

test("this week's draft comes before that of another week", () => {
  const schedule = weekly({ '2026-50': { ...half, ...draft }, '2026-51': { ...half, ...draft, draftReportID: 'new' } });
  expect(getStockOffer(schedule, now)).toEqual({ kind: 'continue', reportID: 'new', progress: 40 });
});

test.each([
  [' Asia/Jakarta ', '2026-12-17 01:30'],
  ['Mars/Phobos', '2026-12-16 19:30'],
  ['', '2026-12-16 19:30'],
])('in the zone "%s" it is %s', (zone, time) => {
  const phoneTime = dayjs.tz('2026-12-16 19:30', 'Europe/Paris');
  expect(getSiteTime(phoneTime, zone).format('YYYY-MM-DD HH:mm')).toBe(time);
});
