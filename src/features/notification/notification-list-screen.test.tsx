/*
 * Runs the notification list in a router against a small server held in memory: `events` keeps the
 * records, the mocked `get` filters and pages them, and the mocked `put` marks one as read. A test
 * opens the screen with `open`, acts through `press`, `loadNextPage` and `goBack`, then looks at
 * the list's props or the requests made. The clock is fake, so these helpers advance it themselves
 * before the test looks. The query cache and the personal cells outlive a test, which is why they
 * are emptied before the next one.
 */
import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { NotificationListScreen } from './notification-list-screen';
import { notificationFilterAtom } from './notification-queries';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
/** The height of the list; a row has 100. */
let mockHeight: number;
// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  // Jest hoists the factory above the declaration of `mockHeight`; the prefix `mock` lets it name
  // an outer variable, and the arrow function reads it only when called. A height of 500 has room
  // for five rows of 100.
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: mockHeight }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: mockHeight }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 400, height: 100 }),
}));

const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = { ok: false, problem: 'SERVER_ERROR', status: 500, data: {} } as never;

let events: { eventId: string; entityId?: string; read: boolean; content: { title: string } }[];
const get = jest.spyOn(apiClient.client, 'get');
const put = jest.spyOn(apiClient.client, 'put');
/**
 * The unread count goes through the same `get`, but its path ends in `count/unread`, so it is left
 * out.
 */
const listRequests = () => get.mock.calls.filter(([path]) => path.endsWith('notification-events'));

/**
 * The async variant lets promises settle between timers; a reply that sets another timer is
 * carried through as well.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp) => {
  // The user's own delays must run on the fake clock, or a press would wait for ever.
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
/**
 * Finds the list by its props instead of its type. `data` holds all loaded rows, also those that
 * are not drawn.
 */
const listProps = () => screen.UNSAFE_root.findAll(({ props }) => props.onEndReached && props.data)[0]!.props;
const unread = () => listProps().data.filter(({ read }: { read: boolean }) => !read).length;
const loadNextPage = async () => {
  act(() => listProps().onEndReached());
  await wait();
};
const goBack = async () => {
  act(() => router.back());
  await wait();
};

async function open() {
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  const routes = { _layout: Layout, notifications: NotificationListScreen, 'issues/details': () => null };
  const app = renderRouter(routes, { initialUrl: '/notifications' });
  await wait();
  return app;
}

beforeEach(() => {
  mockHeight = 500;
  jest.useFakeTimers({ now: new Date('2026-03-04T03:30:00Z') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  queryClient.clear();
  resetPersonalCells();
  // 45 events make five pages of 10, the last with 5.
  events = Array.from({ length: 45 }, (_, index) => ({
    eventId: `event-${index}`,
    entityId: `issue-${index}`,
    read: false,
    content: { title: `event ${index}` },
  }));
  get.mockReset().mockImplementation(async (path, query) => {
    // Must come first: the count is asked for without a query, and taking `page` out of undefined
    // would throw.
    if (path.endsWith('unread')) return ok(events.filter(({ read }) => !read).length);
    const { page, readStatus } = query as { page: number; readStatus: string };
    // Filtered before it is cut into pages, so reading an event moves the later unread ones up.
    const found = events.filter(({ read }) => readStatus === 'all' || !read);
    return ok({ docs: found.slice((page - 1) * 10, page * 10), page, totalPages: Math.ceil(found.length / 10) });
  });
  put.mockReset().mockImplementation(async (path) => {
    // The slashes on both sides keep `event-1` from matching `event-10`.
    events = events.map((event) => (path.includes(`/${event.eventId}/`) ? { ...event, read: true } : event));
    return ok();
  });
});

test('an opened event stays read, though the list was asked for before the server knew', async () => {
  const app = await open();
  let accept = () => undefined as void;
  // Holds the reply back until `accept` is called, so the list can be seen while the server has
  // not answered.
  put.mockImplementationOnce(() => new Promise((resolve) => (accept = () => resolve(ok()))));
  await press(/^Event 0/);
  expect([app.getPathname(), app.getSearchParams()]).toEqual(['/issues/details', { issueID: 'issue-0' }]);
  await goBack();
  expect(unread()).toBe(10);
  act(() => accept());
  await wait();
  expect(unread()).toBe(9);

  put.mockClear();
  await press(/^Event 0/);
  expect(put).not.toHaveBeenCalled();
});

test('a long list keeps its rows while an issue is open, and asks for nothing again', async () => {
  await open();
  // Pages 2 to 4 on top of the first make 40 rows.
  for (let page = 2; page <= 4; page += 1) await loadNextPage();
  const before = listRequests().length;
  await press(/^Event 3/);
  await goBack();
  expect([listProps().data.length, listRequests().length]).toEqual([40, before]);
});

test('the list of unread events skips none when some are read between two pages', async () => {
  rootStateStore.set(notificationFilterAtom, 'unread');
  await open();
  await loadNextPage();
  for (const number of [0, 1, 2]) {
    // Without the word boundary, `Event 1` would also match `Event 10` to `Event 19`.
    await press(new RegExp(`^Event ${number}\\b`));
    await goBack();
  }
  // 17 of the 20 loaded rows are still unread, so the requests are for pages 2, 3, 4 and 5. Page 2
  // brings three new events, the next two ten each and the last one two: 20 + 3 + 10 + 10 + 2 =
  // 45.
  for (let page = 0; page < 4; page += 1) await loadNextPage();
  expect(listProps().data.length).toBe(45);
});

test('a refused list says so, and an event without an issue leads nowhere', async () => {
  // Holds for one request; the retry reaches the server in memory again.
  get.mockResolvedValueOnce(refused);
  await open();
  // A failure must not look like an empty list.
  expect(screen.queryByText('No Notifications Found')).toBeNull();
  events = [{ ...events[0]!, entityId: undefined }];
  await press('Retry');
  expect(screen.getByText('Event 0')).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: /Event 0/ })).toBeNull();
});
