/*
 * Runs the home, filtered and filter screens in a router, with the use cases replaced by spies and
 * with time, network and session under control. `beforeEach` sets the clock, goes online, empties
 * the query cache and gives the spies their usual answers. A test then changes the answers it
 * needs, opens a route and checks the texts, the route and the calls that the use cases received.
 * Atoms and the query client outlive a test, so what a test changes in them has to be set back
 * there.
 */
import { onlineManager } from '@tanstack/react-query';
import { fireEvent, userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { NotOnPhoneError } from '@/audits/schedules/schedule-offline-repository';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { groupByScheduleDetails } from '@/domain/schedule-lists';
import { useNetworkState } from '@/platform/network-state';
import { connectivityStateRepository, showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { siteUsecase } from '@/services/look-ups/sites';
import { organizationUsecase } from '@/services/organization/organization-settings';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { ScheduleFilterOptionScreen } from './schedule-filter-option-screen';
import { ScheduleFilteredScreen } from './schedule-filtered-screen';
import { ScheduleHomeScreen } from './schedule-home-screen';

// Jest lifts these calls above the imports, so the screens already get the mocks when they load.
jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  // With 100 for each item and 900 for the window, nine items fit, which is enough for the lists
  // here.
  measureItemLayout: () => ({ x: 0, y: 0, width: 100, height: 100 }),
}));

const Layout = () => (
  <AppFrame>
    <Stack />
  </AppFrame>
);

/**
 * The keys are the paths that the tests open and the screens lead to, so the target of a press has
 * to stand here.
 */
const routes = {
  _layout: Layout,
  'home/schedule': ScheduleHomeScreen,
  'schedule/filtered': ScheduleFilteredScreen,
  'schedule/filter-option': ScheduleFilterOptionScreen,
};

const today = '2026-03-02';
/**
 * The ID is the name in lower case, so `siteIds=harbour` in a route means the site Harbour.
 * `others` is spread last to win over the defaults, and the cast allows for the fields left out.
 */
const audit = (siteName: string, others: Partial<SiteScheduleDetail> = {}) =>
  ({
    siteName,
    siteID: siteName.toLowerCase(),
    questionnaireName: 'Safety',
    scheduleType: 'scheduled',
    scheduledDate: today,
    status: 'not-started',
    ...others,
  }) as SiteScheduleDetail;
/**
 * Three audits at two sites, one of them completed: hence `All Schedules (3)` and `1/3` in the
 * tests below.
 */
const audits = [audit('Harbour'), audit('Airport', { status: 'completed' }), audit('Airport', { status: 'overdue' })];

/**
 * Replacing the use cases leaves the hooks, the queries and the reading of the route at work in
 * each test.
 */
const getSchedule = jest.spyOn(scheduleUsecase, 'getActiveSchedule');
const getPeriod = jest.spyOn(scheduleUsecase, 'getActivePeriodSchedule');
const getProgress = jest.spyOn(scheduleUsecase, 'getActiveScheduleProgress');

/**
 * Moves the fake clock inside `act`, so the renders that timers and promises cause are done before
 * the next line. The default of 300 ms is shorter than the pause that the search waits for.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
/**
 * `userEvent` waits between its steps, so it has to move the fake clock itself or a press would
 * hang. The last match is taken because a stack can keep the screens below mounted.
 */
const press = async (name: string | RegExp, role = 'button') => {
  await userEvent
    .setup({ advanceTimers: jest.advanceTimersByTimeAsync })
    .press(screen.getAllByRole(role as 'button', { name }).at(-1)!);
  await wait();
};
const searchField = () => screen.getByPlaceholderText('Search by questionnaire or location');
/**
 * An answer of the server holds its payload two levels deep, in `data.data`.
 */
const ok = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;

/** Signs in someone whose organisation divides its time like this. */
function signInAt(schedule: object) {
  // User and organisation go straight into the query cache, so neither has to be requested. The
  // keys must be those of the app's own queries, and `organizationID` leads from the one to the
  // other.
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', organizationID: 'demo' });
  queryClient.setQueryData(['user', 'organization', 'demo'], { schedule });
}

async function open(url: string) {
  const app = renderRouter(routes, { initialUrl: url });
  await wait();
  return app;
}

beforeEach(() => {
  // Months count from 0, so this is nine o'clock on 2 March 2026, the day in `today`.
  jest.useFakeTimers({ now: new Date(2026, 2, 2, 9) });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(showNotAvailableOfflineAtom, false);
  // Otherwise an answer from an earlier test could be served from the cache and the spies would
  // not be called.
  queryClient.clear();
  getProgress.mockReset().mockResolvedValue(40);
  jest.spyOn(siteUsecase, 'getAllSite').mockResolvedValue(ok([]));
  // Gives the same audits for whatever day is asked, in the grouping that is asked for.
  getSchedule.mockReset().mockImplementation(async ({ startDate = '', viewBy = 'none' }) => ({
    details: [{ date: startDate, schedules: groupByScheduleDetails(audits, viewBy) }],
  }));
});

test('a day that failed to load says so, and is there after another try', async () => {
  // Only the first call fails; the retry gets the usual answer.
  getSchedule.mockRejectedValueOnce(new Error('Being rebuilt'));
  await open('/home/schedule');
  expect(screen.getByText('Failed to obtain data. Please try later.')).toBeOnTheScreen();
  expect(screen.queryByText('No Results Found')).toBeNull();
  // A count of zero would claim an empty day, although nothing is known about it.
  expect(screen.queryByText(/\(0\)/)).toBeNull();

  await press('Retry');
  expect(screen.getByText('All Schedules (3)')).toBeOnTheScreen();
  expect(screen.getByText('Harbour')).toBeOnTheScreen();
});

test('offline, what is not on the phone is not taken for an empty list', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  // This error has a text of its own, unlike the plain `Error` in the test above.
  getSchedule.mockRejectedValue(new NotOnPhoneError());
  await open('/home/schedule');
  expect(screen.getByText('This Day Is Not On Your Phone')).toBeOnTheScreen();
  expect(screen.queryByText('No Results Found')).toBeNull();
  expect(screen.queryByText(/\(0\)/)).toBeNull();
});

test('offline, what needs the network only opens the notice', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  const app = await open('/home/schedule');
  // The notice is closed before each press, so every control has to open it by itself. Entries
  // without a role are buttons by the default of `press`. The name stands in the comparison so
  // that a failure tells which control it was.
  for (const [name, role] of [['Location'], ['Filter & Sort'], ['Date Picker'], ['Active Schedules', 'tab']] as const) {
    rootStateStore.set(showNotAvailableOfflineAtom, false);
    await press(name, role);
    expect([name, rootStateStore.get(showNotAvailableOfflineAtom)]).toEqual([name, true]);
  }
  expect(app.getPathnameWithParams()).toBe('/home/schedule');
  // The weekdays belong to the calendar, so their absence shows that it stayed folded.
  expect(screen.queryByText('Sun')).toBeNull();
});

test('the search waits for a pause in typing, and follows a route that changes', async () => {
  await open('/home/schedule?search=h');
  // Forgets the call of the first load, so that only those after typing count.
  getSchedule.mockClear();
  // Each text comes 300 ms after the one before and starts the pause again. After `harb`, 300 +
  // 200 = 500 ms are enough, and only this text is searched for.
  for (const text of ['ha', 'har', 'harb']) {
    fireEvent.changeText(searchField(), text);
    await wait(300);
  }
  expect(getSchedule).not.toHaveBeenCalled();
  await wait(200);
  expect(getSchedule.mock.calls.map(([{ search }]) => search)).toEqual(['harb']);

  // A change of the route has to reach the field and cause one search, without the typed text
  // being sent once more.
  act(() => router.setParams({ search: 'airport' }));
  await wait(600);
  expect(searchField().props.value).toBe('airport');
  expect(getSchedule.mock.calls.map(([{ search }]) => search)).toEqual(['harb', 'airport']);
});

test('a card opens its group for the same day and search, and the way back leads to the list as it was', async () => {
  // The date is not today, which shows that the card passes on the chosen day.
  const home = '/home/schedule?viewBy=status&date=2026-02-27&search=a';
  const app = await open(home);
  expect(screen.getByText('All Schedules (3)')).toBeOnTheScreen();
  await press(/Completed/);
  expect(app.getPathname()).toBe('/schedule/filtered');
  // `toEqual` also rules out leftovers: `viewBy` is gone, and `originViewBy` tells where the list
  // came from.
  expect(app.getSearchParams()).toEqual({
    originViewBy: 'status',
    statuses: 'completed',
    date: '2026-02-27',
    search: 'a',
  });
  expect(screen.getByText('Friday, 27 February 2026')).toBeOnTheScreen();

  await press('Back');
  expect(app.getPathnameWithParams()).toBe(home);
  expect(searchField().props.value).toBe('a');
});

/**
 * What applying adds if no sorting was chosen. The case with `type` and `desc` shows that a choice
 * is kept.
 */
const sorted = { sortFields: 'siteName', sortDirections: 'asc' };

// Each case holds a name, the query, and the path and parameters after `Apply` and after `Reset`.
// A reset drops filters and sorting but keeps the tab, or the grouping and its date; a list that a
// site opened returns to the plain home. A parameter that is given twice, like `statuses`, arrives
// as an array.
test.each([
  [
    'of a grouped day',
    'viewBy=status&date=2026-02-27&types=adhoc',
    ['/schedule/filtered', { date: '2026-02-27', types: 'adhoc', ...sorted }],
    ['/home/schedule', { viewBy: 'status', date: '2026-02-27' }],
  ],
  [
    'of a list that a site opened',
    'originViewBy=location&siteIds=harbour&statuses=overdue&sortFields=type&sortDirections=desc',
    [
      '/schedule/filtered',
      {
        originViewBy: 'location',
        siteIds: 'harbour',
        statuses: 'overdue',
        sortFields: 'type',
        sortDirections: 'desc',
      },
    ],
    ['/home/schedule', {}],
  ],
  [
    'of the active period',
    'tab=active-period&statuses=overdue&statuses=completed',
    ['/home/schedule', { tab: 'active-period', statuses: ['overdue', 'completed'], ...sorted }],
    ['/home/schedule', { tab: 'active-period' }],
  ],
])('the filter %s is applied and reset', async (_, query, applied, reset) => {
  getPeriod.mockResolvedValue({ details: [] });
  for (const [button, expected] of [
    ['Apply', applied],
    ['Reset', reset],
  ] as const) {
    // Opened afresh for each button, because either of them leaves the filter screen.
    const app = await open(`/schedule/filter-option?${query}`);
    await press(button);
    expect([app.getPathname(), app.getSearchParams()]).toEqual(expected);
    app.unmount();
  }
});

test('values are chosen in a sheet, and count once they are saved', async () => {
  const app = await open('/schedule/filter-option?statuses=overdue');
  // With one status chosen, the button that opens the sheet is named by that count.
  await press('1');
  await press('Completed', 'checkbox');
  // `Save` takes the choice from the sheet into the form, and only `Apply` writes it to the route.
  await press('Save');
  await press('Apply');
  expect(app.getSearchParams().statuses).toEqual(['overdue', 'completed']);
});

test('a day of the active period opens and closes', async () => {
  getPeriod.mockResolvedValue({ details: [{ date: today, schedules: { allSchedules: audits } }] });
  await open('/home/schedule?tab=active-period');
  // The figure is there while the day is still folded and its rows are not drawn.
  expect(screen.getByText('1/3')).toBeOnTheScreen();
  expect(screen.queryByText('Harbour')).toBeNull();
  await press(/2 Mar 2026/);
  expect(screen.getByText('Harbour')).toBeOnTheScreen();
  await press(/2 Mar 2026/);
  expect(screen.queryByText('Harbour')).toBeNull();
});

// The period is the one around today, whatever day is chosen: 2 March 2026 is a Monday, so the
// week runs from the 2nd to the 8th even with a day in December. A unit like `quarter` has no
// text, which leaves the caption at `Your Progress `, and its range is the chosen day alone.
test.each([
  [{ periodUnit: 'week', periodStart: 1 }, '2025-12-28', 'Your Progress This Week', '2026-03-02', '2026-03-08'],
  [{ periodUnit: 'month' }, '2026-02-27', 'Your Progress This Month', '2026-03-01', '2026-03-31'],
  [{ periodUnit: 'year' }, '2025-12-28', 'Your Progress This Year', '2026-01-01', '2026-12-31'],
  [{ periodUnit: 'quarter' }, '2026-02-27', 'Your Progress ', '2026-02-27', '2026-02-27'],
])('the progress of a period %j while %s is chosen', async (schedule, date, caption, startDate, endDate) => {
  signInAt(schedule);
  await open(`/home/schedule?date=${date}&siteIds=harbour&statuses=completed`);
  expect(screen.getByText(caption)).toBeOnTheScreen();
  expect(screen.getByText('40%')).toBeOnTheScreen();
  // All audits count, whatever the list shows.
  expect(getProgress.mock.calls).toEqual([[{ startDate, endDate }]]);
});

// A waiting upload replaces the status except for `not-started`. A count of null is drawn as 0,
// and without a total the count stands alone. An unknown status has no label, but the rest of the
// row stays.
test.each<[Partial<SiteScheduleDetail>, string[]]>([
  [{ status: 'in-progress', totalAnswered: 3, totalQuestion: 10 }, ['In Progress', 'Start Anytime', '3/10 Completed']],
  [{ status: 'completed', isPendingUpload: true }, ['Pending Upload']],
  [{ status: 'not-started', isPendingUpload: true, scheduleType: 'adhoc' }, ['Not Started', 'Adhoc']],
  [
    { auditType: 'team', teamAuditDetails: { totalSection: 5, completedSection: 2 } },
    ['Team', '2/5 Sections Completed'],
  ],
  [{ totalAnswered: null as never, totalQuestion: 16 }, ['0/16 Completed']],
  [{ totalAnswered: 4, questionnaireName: null as never }, ['4 Completed']],
  [{ auditType: 'team', teamAuditDetails: { totalSection: 4 } as never }, ['0/4 Sections Completed']],
  [{ status: 'missed' as never, scheduleDuration: '08:00 - 10:00' }, ['Safety', '08:00 - 10:00']],
])('a row with %j', async (fields, texts) => {
  getSchedule.mockResolvedValue({
    details: [{ date: today, schedules: { allSchedules: [audit('Airport', fields)] } }],
  });
  await open('/home/schedule');
  for (const text of texts) expect(screen.getByText(text)).toBeOnTheScreen();
});

// A refusal and an empty answer have to look alike: a dash and no percentage.
test.each([
  ['refuses', () => Promise.reject(new Error('Being rebuilt'))],
  ['gives none', async () => undefined],
])('there is no figure of the progress when the server %s', async (_, answer) => {
  signInAt({ periodUnit: 'month' });
  getProgress.mockImplementation(answer);
  await open('/home/schedule');
  // Makes sure that the dash follows from the answer and not from a request that was not made.
  expect(getProgress).toHaveBeenCalled();
  expect(screen.getByText('–')).toBeOnTheScreen();
  expect(screen.queryByText(/%/)).toBeNull();
});

test('the progress waits until the period of the organisation is known', async () => {
  signInAt({});
  // Signing in has stored an organisation; without it the user still names one, but its period is
  // unknown.
  queryClient.removeQueries({ queryKey: ['user', 'organization'] });
  jest.spyOn(organizationUsecase, 'getOrganizationById').mockResolvedValue(ok({ schedule: { periodUnit: 'month' } }));
  // Queries pause while the manager is offline, which holds the organisation back until it is
  // switched on again.
  onlineManager.setOnline(false);
  await open('/home/schedule');
  act(() => onlineManager.setOnline(true));
  await wait();
  // One call, and already with the start of the month: a request sent too early would show up as a
  // second call or with another date.
  expect(getProgress.mock.calls).toEqual([[expect.objectContaining({ startDate: '2026-03-01' })]]);
});
