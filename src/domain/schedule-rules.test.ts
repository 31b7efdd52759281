import { dayjs } from './dates';
import { getReportStatus, type ReportRow } from './report-summary';
import { type SiteScheduleDetail } from './schedule';
import { getDurationInfo, getScheduleStatus } from './schedule-day-status';
import { groupByScheduleDetails, type ScheduleFilter, sortFilterScheduleDetails } from './schedule-lists';

const [complete, draft, none] = [{ status: 2 }, { status: 1 }, { status: 0 }];
const day = dayjs.tz('2024-03-05 13:00', 'Asia/Jakarta');
const from8To17 = { startTime: 480, endTime: 1020 };

test.each([
  ['07:59:59', { enforceCheckIn: true }, none, 'not-started', false, true],
  ['08:00:00', { enforceCheckIn: true }, none, 'not-started', true, true],
  ['17:00:00', { enforceCheckIn: true }, draft, 'in-progress', true, true],
  ['17:00:01', { enforceCheckIn: true }, draft, 'overdue', false, true],
  ['17:00:01', { enforceCheckOut: true }, complete, 'completed', true, false],
  ['17:00:01', {}, draft, 'in-progress', true, true],
  ['17:00:01', {}, none, 'none', true, true],
  ['23:59:00', { enforceCheckOut: true, endTime: 0 }, none, 'not-started', true, true],
  ['23:59:01', { enforceCheckOut: true, endTime: 0 }, none, 'overdue', true, false],
])('at %s with %j and %j: %s', (time, window, report, dayStatus, allowedToCheckIn, allowedToCheckOut) => {
  const now = dayjs.tz(`2024-03-05 ${time}`, 'Asia/Jakarta');
  expect(getScheduleStatus(day, now, { ...from8To17, ...window }, report)).toEqual({
    dayStatus,
    allowedToCheckIn,
    allowedToCheckOut,
  });
});

test('the window as text, in the time zone asked for', () => {
  const text = '05 Mar 2024 08:00 AM - 05 Mar 2024 05:00 PM GMT +07:00';
  expect(getDurationInfo(from8To17, dayjs('2024-03-04T18:00:00Z'), 'Asia/Jakarta')).toBe(text);
});

describe('the report that a schedule shows', () => {
  const id = (letter: string) => `site-${letter.repeat(24)}`;
  const rows: ReportRow[] = [
    { status: 'draft', reportID: id('a') },
    { status: 'complete', reportID: id('b'), totalQuestions: 9, totalAnsweredQuestions: 9 },
    { status: 'complete', reportID: id('c') },
    { status: 'draft', reportID: id('e'), isAdhoc: true },
    { status: 'complete', reportID: id('d'), isAdhoc: true },
  ];

  test('the first of the furthest; of adhoc ones the newest', () => {
    expect(getReportStatus(rows, false, 5)).toEqual({
      status: 2,
      totalAnsweredQuestions: 9,
      totalQuestions: 9,
      firebaseReportID: 'b'.repeat(24),
      isPendingUpload: false,
    });
    expect(getReportStatus(rows, true, 5)).toMatchObject({
      status: 1,
      firebaseReportID: 'e'.repeat(24),
      totalQuestions: 0,
    });
  });

  test('none when nothing has been started', () => {
    const unused = [{ status: 'no_report' }, { status: 'expired', reportID: id('a') }];
    expect(getReportStatus(unused, false, 5)).toMatchObject({ status: 0, firebaseReportID: '', totalQuestions: 5 });
  });
});

const row = (siteName: string, status: SiteScheduleDetail['status'], more: Partial<SiteScheduleDetail> = {}) => ({
  scheduleID: siteName,
  questionnaireID: 'opening',
  questionnaireName: 'Opening (new)',
  siteID: siteName,
  siteName,
  scheduledDate: '2024-03-05',
  scheduleType: 'scheduled' as const,
  status,
  ...more,
});
const rows = [
  row('B', 'completed', { auditType: 'team' }),
  row('A', 'none', { questionnaireName: null as never }),
  row('C', 'in-progress', { scheduleType: 'adhoc', auditType: 'single' }),
];

test.each<[string, ScheduleFilter, string]>([
  ['in the order of what needs the auditor', {}, 'CBA'],
  ['by status as text', { sortFields: 'status', sortDirections: 'asc' }, 'BCA'],
  ['downwards unless asked otherwise', { sortFields: 'siteName' }, 'CBA'],
  ['with signs of a pattern in the search', { search: 'OPENING (' }, 'CB'],
  ['without what a pattern would find', { search: 'Opening.' }, ''],
  ['of a status', { status: ['none', 'completed'] }, 'BA'],
  ['of a type', { types: ['adhoc'] }, 'C'],
  ['of an audit type, or without one', { scheduleType: ['team'] }, 'BA'],
])('rows %s', (_, filter, names) => {
  expect(sortFilterScheduleDetails(rows, filter).map(({ siteName }) => siteName)).toEqual([...names]);
});

test('groups', () => {
  const names = (view: string) =>
    Object.entries(groupByScheduleDetails(rows, view)).map(([name, group]) => [
      name,
      ...group.map((one) => one.siteID),
    ]);
  expect(names('status')).toEqual([
    ['not-started'],
    ['in-progress', 'C'],
    ['completed', 'B'],
    ['overdue'],
    ['all', 'B', 'A', 'C'],
  ]);
  expect(names('location')).toEqual([
    ['A', 'A'],
    ['B', 'B'],
    ['C', 'C'],
  ]);
  expect(names('scheduleType')).toEqual([
    ['single', 'C'],
    ['team', 'B'],
  ]);
  expect(names('none')).toEqual([['allSchedules', 'B', 'A', 'C']]);
});
