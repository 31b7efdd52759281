import { fireEvent, userEvent } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Linking } from 'react-native';

import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { ReportHomeScreen } from './report-home-screen';
import { readReportParams } from './report-params';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
/** The height of the list; a row has 100. */
let mockHeight: number;
// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: mockHeight }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: mockHeight }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 400, height: 100 }),
}));

const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { error: 'Not today' } } as never;

const reportAt = (place: number) => ({
  questionnaireName: `Audit ${place}`,
  submittedAt: new Date(Date.UTC(2026, 2, 4) - place * 60_000).toISOString(),
  downloadUrl: `https://files.test/${place}`,
});
const reports = Array.from({ length: 40 }, (_, place) => reportAt(place));
const pageOf = (page: number) => reports.slice((page - 1) * 15, page * 15);

type Query = Record<string, unknown> & { page: number; dataPage?: number; sites: string[] };
const reply = (path: string, { page, dataPage = 1 }: Query) => {
  if (path.endsWith('/v3')) return ok({ docs: pageOf(page), page, totalPages: 3 });
  const group = { groupId: 'braga', title: 'Café Braga', dataLength: 40, dataLimit: 15 };
  // Some servers name each group, and send null for one without reports.
  const docs = { renon: null, braga: { ...group, data: pageOf(dataPage), dataPage } };
  return ok({ docs, page: 1, totalPages: 1 });
};
const get = jest.spyOn(apiClient.client, 'get');
const queries = () => get.mock.calls.map(([, query]) => query as Query);

const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
const listProps = () => screen.UNSAFE_root.findAll(({ props }) => props.onEndReached && props.data)[0]!.props;
const countRows = () => listProps().data.length;

async function open(query = '') {
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  const routes = { _layout: Layout, 'home/report': ReportHomeScreen, 'report/filter-option': () => null };
  const app = renderRouter(routes, { initialUrl: `/home/report${query}` });
  await wait();
  return app;
}

beforeEach(() => {
  mockHeight = 500;
  jest.useFakeTimers({ now: new Date('2026-03-04T20:00') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  queryClient.clear();
  resetPersonalCells();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', role: 'supervisor' });
  get.mockReset().mockImplementation(async (path, query) => reply(path, query as Query));
});

test.each([
  [{}, { startDate: '2026-03-04', endDate: '2026-03-04', groupBy: 'none', sortType: 'desc', sites: [] }],
  [
    { startDate: '', endDate: '' },
    { startDate: '2026-03-04', endDate: '2026-03-04' },
  ],
  [
    { startDate: 'abc', endDate: '2026-02-31' },
    { startDate: '2026-03-04', endDate: '2026-03-04' },
  ],
  [
    { startDate: '2026-03-01', endDate: '' },
    { startDate: '2026-03-01', endDate: '2026-03-01' },
  ],
  [
    { sites: 'braga', groupBy: 'date' },
    { sites: ['braga'], groupBy: 'none' },
  ],
])('the address %j shows %j', (raw, params) => {
  expect(readReportParams(raw, '2026-03-04')).toMatchObject(params);
});

test('reports of today stay in view while the next page comes, and make room for the next day at midnight', async () => {
  await open();
  expect(queries()).toEqual([expect.objectContaining({ startDate: '2026-03-04', endDate: '2026-03-04', page: 1 })]);
  let arrive = (_reply: never) => undefined as void;
  get.mockReturnValueOnce(new Promise<never>((resolve) => (arrive = resolve)));
  act(() => listProps().onEndReached());
  await wait();
  expect(countRows()).toBe(15);
  // A new report has pushed the last one of the first page to the second.
  await act(async () => arrive(ok({ docs: [reports[14], ...pageOf(2)], page: 2, totalPages: 3 })));
  await wait();
  expect(countRows()).toBe(30);

  await wait(4 * 3_600_000);
  expect(queries().at(-1)).toMatchObject({ startDate: '2026-03-05', endDate: '2026-03-05', page: 1 });
  expect(screen.getByRole('button', { name: 'Today' })).toBeSelected();
});

test('a refused list is not taken for an empty one, and can be asked for again', async () => {
  get.mockResolvedValueOnce(refused);
  await open();
  expect(screen.queryByText('No Results Found')).toBeNull();
  await press('Retry');
  expect(countRows()).toBe(15);
});

test('days that were shown a minute ago are asked for again', async () => {
  await open();
  await press(/7 Days/i);
  get.mockClear();
  await press('Today');
  expect(queries()).toEqual([]);
  await wait(60_000);
  await press(/7 Days/i);
  expect(queries()).toEqual([expect.objectContaining({ startDate: '2026-02-25', page: 1 })]);
});

/** The group's header and its footer are rows, too. */
test('an open group brings all its reports, and keeps them when the list is pulled down', async () => {
  await open('?groupBy=site&sites=renon');
  expect(countRows()).toBe(1);
  mockHeight = 9000;
  await press(/Café Braga/);
  await wait();
  expect(countRows()).toBe(42);
  expect(screen.getByText('No more reports')).toBeOnTheScreen();
  expect(queries().at(-1)).toMatchObject({ sites: ['braga'], dataPage: 3 });

  get.mockClear();
  act(() => listProps().onRefresh());
  await wait();
  expect(countRows()).toBe(42);
  expect(
    queries()
      .map(({ dataPage }) => dataPage)
      .sort(),
  ).toEqual([1, 2, 3, undefined]);

  get.mockClear();
  await press('Auditor');
  expect(queries()).toEqual([expect.objectContaining({ groupBy: 'auditor', sites: ['renon'], auditors: [] })]);
});

test('an open group whose reports were refused says so at its end, also when that is seen only later', async () => {
  await open('?groupBy=site');
  get.mockResolvedValueOnce(refused);
  await press(/Café Braga/);
  expect(screen.queryByText('Loading more...')).toBeNull();
  const contentOffset = { x: 0, y: 1500 };
  const sizes = { contentSize: { width: 400, height: 1700 }, layoutMeasurement: { width: 400, height: 500 } };
  fireEvent.scroll(screen.getByRole('button', { name: /Café Braga/ }), { nativeEvent: { contentOffset, ...sizes } });
  await wait();
  await press('Retry');
  expect(countRows()).toBeGreaterThan(17);
});

test('a report opens in the browser, once its file is there, and only by an address of the web', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(undefined);
  const docs = [
    {
      questionnaireName: 'Made',
      downloadUrl: 'https://files.test/1',
      submittedAt: '2026-03-04T03:00:00Z',
      scoreTotal: 0,
    },
    { questionnaireName: 'Strange', downloadUrl: 'tel:123', submittedAt: '2026-03-04T02:00:00Z' },
    { questionnaireName: 'Fresh', scheduledDate: '04 Mar 2026' },
  ];
  get.mockResolvedValue(ok({ docs, page: 1, totalPages: 1 }));
  await open();
  // Without a time of submission there is none to show, and without a score none.
  expect(screen.getAllByText(/\d\d:\d\d [AP]M/)).toHaveLength(2);
  expect(screen.queryByText(/Score/)).toBeNull();

  await press('Download Made');
  await press('Download Strange');
  expect(openURL.mock.calls).toEqual([['https://files.test/1']]);
  expect(screen.getByText("This can't be opened on your device")).toBeOnTheScreen();
  const before = get.mock.calls.length;
  await press('Download Fresh');
  expect(screen.getByText('Report is being generated')).toBeOnTheScreen();
  expect(get.mock.calls.length).toBe(before + 1);
});

test('auditors, who see only their own reports, are not offered a grouping by auditor', async () => {
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), {
    userID: 'ana',
    role: 'night-shift',
    roleDetails: { origin: 'auditor' },
  });
  await open();
  expect(screen.getByRole('button', { name: 'Location' })).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Auditor' })).toBeNull();
});
