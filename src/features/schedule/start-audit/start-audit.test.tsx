import { fireEvent, userEvent } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { reportUsecase } from '@/audits/check-in/report-usecase';
import { getEnd } from '@/audits/reports/cached-report';
import { reportService } from '@/audits/reports/report-service';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { location as deviceLocation } from '@/platform/location';
import { useNetworkState } from '@/platform/network-state';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository, showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { locationAtom } from '@/services/location/location-state';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { ScheduleStartReport } from './schedule-start-report';
import { confirmStartReport, hideStartReportConfirmation } from './start-sheet-state';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/platform/location', () => ({ location: { getPermission: jest.fn(), currentFix: jest.fn() } }));

const Layout = () => (
  <AppFrame>
    <Stack />
  </AppFrame>
);
const Elsewhere = () => null;
const routes = {
  _layout: Layout,
  'home/schedule': ScheduleStartReport,
  'home/report': Elsewhere,
  'questionnaire/index': Elsewhere,
  'questionnaire/summary': Elsewhere,
};

const row = {
  scheduleID: 'daily',
  questionnaireName: 'Opening',
  siteID: 'shop',
  scheduledDate: '2026-03-02',
  scheduleType: 'scheduled',
  status: 'not-started',
} as SiteScheduleDetail;

const noPosition = rootStateStore.get(locationAtom);
const fix = { latitude: 1, longitude: 2, timestamp: new Date(2026, 2, 2, 9).getTime() };

const startCheckInReport = jest.spyOn(reportUsecase, 'startCheckInReport');
const resetScheduleReport = jest.spyOn(scheduleUsecase, 'resetScheduleReport');
const getSchedule = jest.spyOn(scheduleUsecase, 'getActiveSchedule');

const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const buttons = () => screen.getAllByRole('button').flatMap((button) => button.props['aria-label'] ?? textOf(button));
const textOf = (element: { children: unknown[] }): string =>
  element.children.map((child) => (typeof child === 'string' ? child : textOf(child as never))).join('');
const press = async (name: string) => {
  await userEvent
    .setup({ advanceTimers: jest.advanceTimersByTimeAsync })
    .press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};

async function open(change: Partial<SiteScheduleDetail> = {}) {
  const schedule = { ...row, ...change };
  getSchedule.mockResolvedValue({ details: [{ date: '2026-03-02', schedules: { allSchedules: [schedule] } }] });
  const app = renderRouter(routes, { initialUrl: '/home/schedule' });
  await wait();
  act(() => confirmStartReport(row));
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 2, 9) });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  queryClient.clear();
  lastSignedInUser.set('ana');
  hideStartReportConfirmation();
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(locationAtom, noPosition);
  jest.mocked(deviceLocation.getPermission).mockResolvedValue(true);
  jest.mocked(deviceLocation.currentFix).mockResolvedValue(fix);
  startCheckInReport.mockReset().mockResolvedValue({ firebaseReportID: 'one_report' });
  resetScheduleReport.mockReset().mockResolvedValue();
});

test.each<[Partial<SiteScheduleDetail>, string[]]>([
  [{}, ['Check In']],
  [{ status: 'overdue' }, ['Check In']],
  [{ isPendingUpload: true }, ['Check In']],
  [{ status: 'in-progress' }, ['Reset', 'Continue']],
  [{ status: 'in-progress', isPendingUpload: true }, ['Modify', 'Sync with Server']],
  [{ status: 'completed' }, ['View Report']],
])('the audit %j offers %j', async (change, offered) => {
  await open(change);
  expect(buttons()).toEqual(['Close', ...offered]);
});

test.each<[string, () => unknown, string]>([
  [
    'is mocked',
    () => jest.mocked(deviceLocation.currentFix).mockResolvedValue({ ...fix, mocked: true }),
    'Your location is being mocked. Please turn off the mock location to continue.',
  ],
  [
    'may not be read',
    () => jest.mocked(deviceLocation.getPermission).mockResolvedValue(false),
    'Location not found. Check settings and retry.',
  ],
  [
    'is still looked for',
    () => jest.mocked(deviceLocation.currentFix).mockReturnValue(new Promise(() => undefined)),
    'Fetching your current location. Please wait a moment.',
  ],
])('nothing can be started while the position %s', async (_, prepare, text) => {
  prepare();
  await open({ status: 'in-progress' });
  expect(screen.getByText(text)).toBeOnTheScreen();
  expect(buttons()).toEqual(['Close']);
});

test('several presses make one check-in, and the questionnaire opens', async () => {
  const app = await open();
  const button = screen.getByRole('button', { name: 'Check In' });
  // It also presses a disabled button.
  act(() => {
    fireEvent.press(button);
    fireEvent.press(button);
  });
  await wait();
  expect(startCheckInReport).toHaveBeenCalledTimes(1);
  expect(startCheckInReport.mock.lastCall![0]).toMatchObject({
    schedule: row,
    isOfflineMode: false,
    startCheckInReportParams: { coordinates: { latitude: 1, longitude: 2 }, date: '2026-03-02', scheduleID: 'daily' },
  });
  expect(app.getPathnameWithParams()).toBe('/questionnaire?firebaseReportID=one_report&siteID=shop');
  expect(screen.queryByText('Opening')).toBeNull();
});

test('whoever goes on after the deadline knows it before the first answer', async () => {
  const app = await open({ status: 'overdue', enforceCheckOut: true });
  await press('Check In');
  expect(app.getPathname()).toBe('/questionnaire');
  expect(screen.getByText(/the deadline has passed/)).toBeOnTheScreen();
});

test('a report that only the phone knows is opened by its id there', async () => {
  startCheckInReport.mockResolvedValue({ reportID: 'offline-report-1' });
  const app = await open();
  await press('Check In');
  expect(app.getSearchParams()).toEqual({ firebaseReportID: 'offline-report-1', siteID: 'shop' });
});

test('the reason of a refusal stays in the sheet until the next try, or until it closes', async () => {
  startCheckInReport.mockRejectedValue(new Error('Too early'));
  const app = await open();
  await press('Check In');
  // The toast has gone by then.
  await wait(10_000);
  expect(screen.getByText('Too early')).toBeOnTheScreen();
  await press('Close');
  act(() => confirmStartReport(row));
  await wait();
  expect(screen.queryByText('Too early')).toBeNull();

  startCheckInReport.mockRejectedValue(new ServerError(500, 'Internal Server Error'));
  await press('Check In');
  await wait(10_000);
  expect(screen.getByText('Our server has a problem')).toBeOnTheScreen();
  expect(app.getPathname()).toBe('/home/schedule');
  startCheckInReport.mockResolvedValue({ firebaseReportID: 'one_report' });
  await press('Check In');
  expect(app.getPathname()).toBe('/questionnaire');
});

test('a refusal brings the list up to date, and the sheet offers what is left to do', async () => {
  await open({ status: 'in-progress', isPendingUpload: true });
  const schedules = { allSchedules: [{ ...row, status: 'completed' } as SiteScheduleDetail] };
  getSchedule.mockResolvedValue({ details: [{ date: '2026-03-02', schedules }] });
  startCheckInReport.mockRejectedValue(new RefusalError('This audit has been submitted already'));
  await press('Modify');
  await press('Yes');
  expect(screen.getAllByText('This audit has been submitted already')).not.toEqual([]);
  expect(buttons()).toContain('View Report');
  expect(buttons()).not.toContain('Modify');
});

test('who closes the sheet during a check-in is not led away from the list', async () => {
  let arrive: (result: object) => void = () => undefined;
  startCheckInReport.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  const app = await open();
  await press('Check In');
  await press('Close');
  arrive({ firebaseReportID: 'one_report' });
  await wait();
  expect(app.getPathname()).toBe('/home/schedule');
});

describe('a report that waits for its upload', () => {
  const waiting = { status: 'in-progress', isPendingUpload: true } as const;

  test('is modified with a new check-in time', async () => {
    await reportService.setCache({ firebaseReportID: 'one_report', value: { questions: [] } });
    const app = await open(waiting);
    await press('Modify');
    expect(startCheckInReport).not.toHaveBeenCalled();
    await press('Yes');
    expect(app.getPathname()).toBe('/questionnaire');
    const { checkInAt } = reportService.getCache({ firebaseReportID: 'one_report' })!;
    expect(checkInAt).toMatch(/^2026-03-02T09:00:\d\d[+-]\d\d:\d\d$/);
  });

  test('stays as it is when a change would come too late', async () => {
    const window = { scheduleType: 'scheduled', enforceCheckOut: true, endTime: 60 } as const;
    const app = await open({ ...waiting, ...window, siteTimezone: 'Asia/Jakarta' });
    await press('Modify');
    await press('Yes');
    expect(app.getPathname()).toBe('/home/schedule');
    expect(startCheckInReport).not.toHaveBeenCalled();
  });

  test.each([
    ['is again what was checked out in time when its changes were left unfinished at the deadline', false],
    ['keeps changes that were submitted in time, though nobody answered before the deadline', true],
  ])('%s', async (_, isSubmitted) => {
    const window = { scheduleType: 'scheduled', enforceCheckOut: true, endTime: 10 * 60 } as const;
    const schedule = { ...row, ...window, siteTimezone: dayjs.tz.guess() };
    const key = { firebaseReportID: 'one_report' };
    const checkedOut = { datetimeOut: '2026-03-02T08:50:00', isPendingUpload: true };
    const question = { type: 'open', comment: 'Tidy' } as const;
    await reportService.setCache({ ...key, value: { schedule, questions: [question], ...checkedOut } });
    const app = await open({ ...schedule, ...waiting });
    await press('Modify');
    await press('Yes');
    const changed = { ...question, comment: 'Ti' };
    await reportService.updateCache({ ...key, value: { questions: [changed] } });
    const pressedAt = dayjs();
    if (isSubmitted) await reportService.noteTimes(key, { pressedAt: pressedAt.toISOString() });
    act(hideStartReportConfirmation);
    app.unmount();
    jest.setSystemTime(new Date(2026, 2, 2, 11));
    await open({ ...schedule, ...waiting });
    await press('Sync with Server');
    const report = reportService.getCache(key)!;
    expect(report.questions).toEqual([isSubmitted ? changed : question]);
    expect(getEnd(report)).toBe(isSubmitted ? pressedAt.format() : checkedOut.datetimeOut);
  });

  test('is synchronised on its summary, which needs the network', async () => {
    const app = await open(waiting);
    act(() => connectivityStateRepository.setEnabledOfflineMode(true));
    await press('Sync with Server');
    expect(rootStateStore.get(showNotAvailableOfflineAtom)).toBe(true);
    expect(startCheckInReport).not.toHaveBeenCalled();
    act(() => connectivityStateRepository.setEnabledOfflineMode(false));
    await press('Sync with Server');
    expect(app.getPathnameWithParams()).toBe('/questionnaire/summary?firebaseReportID=one_report&siteID=shop');
  });
});

describe('a reset', () => {
  const begun = { status: 'in-progress', firebaseReportID: 'one_report' } as const;

  test('asks first, stays open when it fails, and closes the sheet at the end', async () => {
    await open(begun);
    await press('Reset');
    expect(resetScheduleReport).not.toHaveBeenCalled();
    resetScheduleReport.mockRejectedValueOnce(new Error('Refused'));
    await press('Yes');
    expect(screen.getByText('Delete Progress')).toBeOnTheScreen();
    await press('Yes');
    expect(resetScheduleReport.mock.lastCall![0]).toMatchObject({
      siteId: 'shop',
      schedule: begun,
      enabledOfflineMode: false,
    });
    expect(screen.getByText('Schedule reset successfully')).toBeOnTheScreen();
    expect(screen.queryByText('Delete Progress')).toBeNull();
    expect(screen.queryByText('Opening')).toBeNull();
  });

  test.each([
    ['one_report', 'Reset Schedule Not Allowed'],
    ['offline-report-1', 'Delete Progress'],
  ])('of %s without a network: %s', async (firebaseReportID, title) => {
    connectivityStateRepository.setEnabledOfflineMode(true);
    await open({ ...begun, firebaseReportID });
    await press('Reset');
    expect(screen.getByText(title)).toBeOnTheScreen();
  });
});
