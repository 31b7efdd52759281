/*
 * Tests the issue screen through the app's router, with its surroundings replaced: the network
 * calls, the network state, the secure store, the clock and the list's measurements. Two variables
 * act as the server, issues and savedFilters; get reads them at the time of each request, so a
 * test can change them midway. beforeEach sets them anew, then open() draws the screen, and
 * press() and scrollToEnd() act as the person.
 */
import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { type Issue } from '@/domain/issue';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { AppFrame } from '@/testing/app-frame';

import { IssueScreen } from './issue-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 400, height: 100 }),
}));

/**
 * The outer data is the body of the response, the inner one the field in it that holds the result.
 */
const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { error: 'Not today' } } as never;

/** The newest first; every third one is unread. */
let issues: Partial<Issue>[];
/**
 * The numbers go on from the present count, and the new issues go in front. After 30 issues,
 * addIssues(2) makes issue-30 and issue-31, and the list begins 31, 30, 29.
 */
const addIssues = (count: number) => {
  const first = issues.length;
  const added = Array.from({ length: count }, (_, index) => ({
    issueID: `issue-${first + index}`,
    issueSequenceID: `JC-${first + index}`,
    type: 'manual-addition',
    status: 'open' as const,
    unreadStatus: (first + index) % 3 === 0,
  }));
  issues = [...added.reverse(), ...issues];
};
let savedFilters: object[];

const get = jest.spyOn(apiClient.client, 'get');
const post = jest.spyOn(apiClient.client, 'post');
/** The queries of all requests for issues, without what they have in common. */
const requests = () =>
  get.mock.calls
    .map(([path]) => decodeURIComponent(path).split('/issues/v2?')[1])
    .filter((query) => query !== undefined)
    .map((query) => query.replace(/sortBy=createdAt&sortType=desc&|&limit=25&unreadStatus=true/g, ''));

/**
 * Timers run inside act, so that updates are drawn before the test looks; the async form also lets
 * promises settle between timers.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp, role = 'button') => {
  // The clock is faked, so userEvent must advance it itself or its own pauses would never end.
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole(role as 'button', { name }).at(-1)!);
  await wait();
};

async function open(query = '') {
  const app = renderRouter(
    {
      _layout: () => (
        <AppFrame>
          <Stack />
        </AppFrame>
      ),
      'home/issues': IssueScreen,
      'issues/details': () => null,
    },
    { initialUrl: `/home/issues${query}` },
  );
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2026-03-04T03:30:00Z') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  // The client is shared by the tests here, and answers cached by one would spare the next its
  // requests.
  queryClient.clear();
  authStateRepository.setUserId('ana');
  issues = [];
  addIssues(30);
  savedFilters = [];
  get.mockReset().mockImplementation(async (path) => {
    if (path.includes('filters')) return ok(savedFilters);
    // Page 1 is slice(0, 25) and page 2 is slice(25, 50), so 30 issues give 25 and then 5.
    const page = Number(/page=(\d+)/.exec(path)?.[1]);
    return ok(issues.slice((page - 1) * 25, page * 25));
  });
  post.mockReset().mockResolvedValue(ok());
});

test('a refused list is not taken for an empty one', async () => {
  get.mockImplementation(async (path) => (path.includes('filters') ? ok([]) : refused));
  await open();
  expect(screen.getByText('Failed to obtain data. Please try later.')).toBeOnTheScreen();
  expect(screen.queryByText('No Results Found')).toBeNull();
});

// The single request shows that the list waited for the saved filter. Its detail also has a key
// that is no parameter, and this must not reach the request.
test('the default filter comes once, before anything is asked for, and "All" holds against it', async () => {
  savedFilters = [{ issueTrackerFilterID: 'mine', isDefault: true, filterDetail: { qStatus: ['open'], key: 'x' } }];
  const app = await open();
  expect(requests()).toEqual(['qStatus[0]=open&page=1']);
  expect(app.getSearchParams()).toMatchObject({ qStatus: ['open'], isDefaultApplied: 'true' });
  await press('All');
  expect(requests().slice(1)).toEqual(['page=1']);
});

// The signed-in person is 'ana', so her issues are "My Issues" and those of 'ben' are not. A
// search or a sort order still counts as "All", one more filter such as qFlag takes the mark away,
// and a start date leaves "Overdue" marked but marks nothing alone.
test.each([
  ['', 'All'],
  ['?search=a&sortBy=dueDate', 'All'],
  ['?qSecStatus=overdue&qStartDate=2026-03-01', 'Overdue'],
  ['?qUser=ana', 'My Issues'],
  ['?qApprovers=ana', 'My Approval Queue'],
  ['?qUser=ben', undefined],
  ['?qUser=ana&qFlag=red', undefined],
  ['?qStartDate=2026-03-01', undefined],
])('the list at "%s" is marked as %s', async (query, marked) => {
  await open(query);
  const chips = ['All', 'Overdue', 'My Issues', 'My Approval Queue', 'My Saved Filters'];
  const names = chips.filter((name) => screen.queryByRole('button', { name, selected: true }));
  expect(names).toEqual(marked ? [marked] : []);
});

test.each([
  [
    '?qUser=ben&qStartDate=2026-03-01&qEndDate=2026-03-03',
    'qUser[0]=ben',
    'createdAt[startDate]=2026-03-01&createdAt[endDate]=2026-03-03',
  ],
  ['?qEndDate=2026-03-03', '', 'createdAt[endDate]=2026-03-03'],
])('the days of "%s" go out as they stand', async (query, list, days) => {
  await open(query);
  expect(requests()[0]).toContain(list);
  expect(requests()[0]).toContain(days);
});

const scrollToEnd = async () => {
  // Without sizes there is no real scrolling, so the list's own handler is called.
  const list = screen.UNSAFE_root.findAll((node) => node.props.onEndReached)[0]!;
  act(() => list.props.onEndReached());
  await wait();
};

test('issues that new ones push to the next page are there once, and "Select All" takes in later pages', async () => {
  await open();
  await press('More');
  await press(/Select Issue/);
  await press('Select All', 'checkbox');
  expect(screen.getByText('Edit (25) Selected')).toBeOnTheScreen();
  // Without one of them, it isn't all of them.
  await press(/^JC-29/, 'checkbox');
  expect(screen.queryByRole('checkbox', { name: 'Unselect All' })).toBeNull();
  await press('Select All', 'checkbox');
  expect(screen.getByText('Edit (25) Selected')).toBeOnTheScreen();

  // With 32 issues, page 2 now holds issue-6 to issue-0. Of these, 6 and 5 were on page 1 already,
  // so the 25 chosen grow by 5 to 30, not by 7.
  addIssues(2);
  await scrollToEnd();
  expect(screen.getByText('Edit (30) Selected')).toBeOnTheScreen();
  // Of issue-0 to issue-29, the ten whose number divides by 3 are unread: 0, 3 and so on to 27.
  await press(/^Mark as Read \(10\)/);
  expect(post.mock.calls[0]?.[1]).toMatchObject({
    hasRead: true,
    issueIDs: expect.arrayContaining(['issue-27', 'issue-0']),
  });
  expect(screen.queryByText(/Selected/)).toBeNull();
  await press('More');
  expect(screen.getByRole('button', { name: 'Mark all as read' })).toBeDisabled();
});

test('whoever comes back to several pages finds them as they were, without a request', async () => {
  const app = await open();
  await scrollToEnd();
  get.mockClear();
  await press(/JC-29/);
  expect(app.getPathname()).toBe('/issues/details');
  act(() => router.back());
  await wait();
  expect(requests()).toEqual([]);
  expect(screen.getByText('JC-29')).toBeOnTheScreen();
});

test('a request for approval that came meanwhile is there when the person looks again', async () => {
  issues = [];
  await open();
  await press('My Approval Queue');
  expect(screen.getByText('No Results Found')).toBeOnTheScreen();
  await press('All');
  // The first look got an empty answer, so JC-0 can appear only if the second one asks again.
  addIssues(1);
  await press('My Approval Queue');
  expect(screen.getByText('JC-0')).toBeOnTheScreen();
});
