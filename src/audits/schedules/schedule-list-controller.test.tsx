import { QueryClientProvider } from '@tanstack/react-query';
import { Slot } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';

import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import * as network from '@/platform/network-state';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { type ListState } from '@/services/query/list-state';
import { queryClient } from '@/services/query/query-client';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { organizationSettingsService } from './organization-settings-service';
import { scheduleListController } from './schedule-list-controller';
import { NotOnPhoneError, scheduleOfflineRepository } from './schedule-offline-repository';
import { scheduleUsecase } from './schedule-usecase';

jest.mock('@/platform/secure-store');

let list: { state: ListState; rows?: string[] };
let sections: ReturnType<typeof scheduleListController.useActivePeriodSectionQuery>['data'];
let open: Record<string, boolean>;

function Schedule() {
  const query = scheduleListController.useAllForDateQuery();
  list = { state: scheduleListController.useListState(query), rows: query.data?.map(({ siteID }) => siteID) };
  sections = scheduleListController.useActivePeriodSectionQuery().data;
  [open] = scheduleListController.useActivePeriodSectionOpenState();
  return null;
}

const layout = () => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>
      <Slot />
    </RootStoreProvider>
  </QueryClientProvider>
);
const settle = (milliseconds = 0) => act(async () => void (await jest.advanceTimersByTimeAsync(milliseconds)));
async function show(initialUrl = '/home/schedule') {
  const { unmount } = renderRouter({ _layout: layout, 'home/schedule': Schedule }, { initialUrl });
  await settle();
  return unmount;
}

const day = (date = '', ...siteIDs: string[]): ActiveScheduleDetails => ({
  details: [{ date, schedules: { allSchedules: siteIDs.map((siteID) => ({ siteID }) as SiteScheduleDetail) } }],
});
const goOffline = (isOffline: boolean) => act(async () => connectivityStateRepository.setEnabledOfflineMode(isOffline));

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 2, 23, 59, 30) });
  jest.spyOn(network, 'useNetworkState').mockReturnValue({ connected: true });
  queryClient.clear();
  connectivityStateRepository.setEnabledOfflineMode(false);
});
afterEach(() => jest.restoreAllMocks());

test('the list is fetched again when offline mode ends, whether a screen shows it or not', async () => {
  jest
    .spyOn(scheduleUsecase, 'getActiveSchedule')
    .mockImplementation(async ({ startDate }, isOffline) => day(startDate, isOffline ? 'phone' : 'server'));
  await goOffline(true);
  const close = await show();
  expect(list).toEqual({ state: 'ready', rows: ['phone'] });
  await goOffline(false);
  await settle();
  expect(list.rows).toEqual(['server']);

  await goOffline(true);
  await settle();
  close();
  await goOffline(false);
  await show();
  expect(list.rows).toEqual(['server']);
});

test('while a reply takes its time, or never comes, the list is that of the phone', async () => {
  const today = { startDate: '2026-03-02', endDate: '2026-03-02' };
  scheduleOfflineRepository.saveActiveSchedule(today, day('2026-03-02', 'phone'));
  let fail = (_: Error) => undefined as void;
  const reply = new Promise<never>((_, reject) => (fail = reject));
  jest.spyOn(scheduleUsecase, 'getActiveSchedule').mockReturnValue(reply);
  await show();
  expect(list).toEqual({ state: 'ready', rows: ['phone'] });
  // Something was done to an audit here.
  scheduleOfflineRepository.saveActiveSchedule(today, day('2026-03-02', 'phone now'));
  act(() => void scheduleListController.invalidateScheduleQueries());
  await settle();
  expect(list).toEqual({ state: 'ready', rows: ['phone now'] });
  fail(new Error('Refused'));
  await settle();
  expect(list).toEqual({ state: 'ready', rows: ['phone now'] });
  storage.clear();
});

test('a list that stays open overnight shows the new day', async () => {
  const fetch = jest
    .spyOn(scheduleUsecase, 'getActiveSchedule')
    .mockImplementation(async ({ startDate }) => day(startDate, `on ${startDate}`));
  await show();
  expect(list.rows).toEqual(['on 2026-03-02']);
  await settle(31_000);
  expect(list.rows).toEqual(['on 2026-03-03']);
  expect(fetch).toHaveBeenCalledTimes(2);
});

test('a chosen day stays over midnight', async () => {
  const fetch = jest.spyOn(scheduleUsecase, 'getActiveSchedule').mockResolvedValue(day('2024-02-29', 'a'));
  await show('/home/schedule?date=2024-02-29&search=a&siteIds=one&types=scheduled&types=other');
  await settle(60_000);
  const asked = { startDate: '2024-02-29', endDate: '2024-02-29', search: 'a', siteIds: ['one'] };
  expect(fetch.mock.calls).toEqual([[asked, false]]);
  expect(list.rows).toEqual(['a']);
});

test.each<[ListState, Error, boolean | undefined]>([
  ['failed', new Error('Refused'), true],
  ['offline', new NotOnPhoneError(), false],
  ['loading', new NotOnPhoneError(), undefined],
])('a list without rows is %s after "%s"', async (state, error, connected) => {
  jest.spyOn(network, 'useNetworkState').mockReturnValue({ connected });
  jest.spyOn(scheduleUsecase, 'getActiveSchedule').mockRejectedValue(error);
  await goOffline(error instanceof NotOnPhoneError);
  await show();
  expect(list).toEqual({ state });
});

test('a day that the phone lacks is loading as soon as the server is asked', async () => {
  const ask = jest.spyOn(scheduleUsecase, 'getActiveSchedule').mockRejectedValue(new NotOnPhoneError());
  await goOffline(true);
  await show();
  expect(list.state).toBe('offline');
  ask.mockReturnValue(new Promise(() => undefined));
  await goOffline(false);
  await settle();
  expect(list.state).toBe('loading');
});

test('a phone that says too late that it lacks the day is not taken for the server', async () => {
  jest.spyOn(scheduleUsecase, 'getActiveSchedule').mockImplementation(async ({ startDate }, isOffline) => {
    await new Promise((resolve) => setTimeout(resolve, 100));
    if (isOffline) throw new NotOnPhoneError();
    return day(startDate, 'server');
  });
  await goOffline(true);
  await show();
  await goOffline(false);
  await settle(200);
  expect(list).toEqual({ state: 'ready', rows: ['server'] });
});

test('the sections of the active period open by a press, and close with new data', async () => {
  const daily = jest.spyOn(scheduleUsecase, 'getActiveSchedule');
  jest.spyOn(scheduleUsecase, 'getActivePeriodSchedule').mockImplementation(async ({ startDate }) => ({
    details: [...day(startDate, 'a', 'b').details, ...day('2026-03-01', 'c').details],
  }));
  await show('/home/schedule?tab=active-period');
  expect(sections).toMatchObject({ schedules: [{}, {}, {}], sections: [{ index: 0 }, { title: '2026-03-01' }] });
  await act(async () => sections?.sections[1]!.onPress(true));
  expect(open).toEqual({ '2026-03-01': true });

  await act(async () => void (await scheduleListController.invalidateScheduleQueries()));
  expect(open).toEqual({});
  expect(daily).not.toHaveBeenCalled();
});

test.each([
  [5, false, 5],
  ['1440', false, 1440],
  [4, false, 10],
  [1441, false, 10],
  [undefined, false, 10],
  [60, true, 10],
])('a cooling period of %s, automatic %s, means %s minutes', (coolingPeriod, isAutoCoolingPeriod, minutes) => {
  const interval = organizationSettingsService.getScheduleUpdateInterval({ coolingPeriod, isAutoCoolingPeriod });
  expect(interval).toBe(minutes * 60_000);
});
