/*
 * Checks what reaches `storage` from the query cache, when it does, and what comes back from
 * there. Time is faked, and the subscription made before the first test lasts for all of them, so
 * each test begins by emptying both the cache and the stored entries. A restart is played within
 * one process: the entries are copied, everything is forgotten, and `keepQueriesStored` reads the
 * copies.
 */
import { QueryObserver } from '@tanstack/react-query';

import { storage } from '@/services/stores/storage';

import { queryClient } from './query-client';
import { forgetStoredQueries, keepQueriesStored } from './stored-queries';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));

/**
 * Set when `keepQueriesStored` registers its listener; calling it tells that listener that the app
 * is no longer in front.
 */
let leaveFront: () => void;
jest.mock('@/platform/life-cycle', () => ({
  onAppActiveChange: (listener: (isActive: boolean) => void) => (leaveFront = () => listener(false)),
}));

const persist = { persist: true };
const ana = { name: 'Ana' };
/**
 * Put on an error as properties of its own, these would be written by `JSON.stringify`, token
 * included, if the error got into an entry.
 */
const request = { config: { headers: { Authorization: 'the-token' } }, headers: {}, originalError: null };

/**
 * The values of all keys in one string. With a single entry that is its JSON, which can be parsed.
 */
const storedText = () =>
  storage
    .keys()
    .map((key) => storage.getString(key))
    .join('');

/**
 * Within the `staleTime` of 60 seconds, a second call for the same name would give the cached
 * result and not run `queryFn`.
 */
function fetch(name: string, result: unknown, meta: object = persist) {
  return queryClient.fetchQuery({ queryKey: [name], queryFn: async () => result, meta });
}

beforeAll(() => {
  // Comes first because the faked clock covers `Date` as well as `setTimeout`, and the due time of
  // a write is reckoned with both.
  jest.useFakeTimers();
  keepQueriesStored();
});

beforeEach(() => {
  // Clearing reports each kept query as removed, which makes a write due. Forgetting after that
  // cancels it.
  queryClient.clear();
  forgetStoredQueries();
});

test('a first result is stored at once, later ones every 15 seconds, and both are there after a restart', async () => {
  const write = jest.spyOn(storage, 'set');
  await fetch('user', { name: 'Budi' });
  await fetch('unmarked', 'not kept', {});
  // Only the boolean true marks a query, not a text that looks like it.
  await fetch('nearly marked', 'not kept', { persist: 'true' });
  jest.advanceTimersByTime(500);
  expect(storedText()).toContain('Budi');
  write.mockClear();
  queryClient.setQueryData(['user'], ana);
  jest.advanceTimersByTime(14_000);
  expect(write).not.toHaveBeenCalled();
  await fetch('features', ['gallery']);
  jest.advanceTimersByTime(15_000);
  // The change to the user made a write due after 15 seconds. One second before that, the first
  // result of the features asked for one within 500 ms, which replaced it. That single write
  // stores both, hence two calls.
  expect(write).toHaveBeenCalledTimes(2);
  expect(storedText()).not.toContain('not kept');

  const stored = storage.keys().map((key) => [key, storage.getString(key)!] as const);
  queryClient.clear();
  // Also cancels the write that `clear` has just made due. It would find the queries gone and
  // remove the entries that are put back next.
  forgetStoredQueries();
  stored.forEach(([key, text]) => storage.set(key, text));
  keepQueriesStored();
  expect(queryClient.getQueryData(['user'])).toEqual(ana);
  expect(queryClient.getQueryData(['features'])).toEqual(['gallery']);
});

test('a change writes its own result alone, and one that was removed has no entry any more', async () => {
  await fetch('forms', 'large');
  await fetch('list', 'old');
  jest.advanceTimersByTime(15_000);
  const write = jest.spyOn(storage, 'set');
  // If an earlier test has left its spy on `set`, `spyOn` gives back that same one, with its
  // calls.
  write.mockClear();
  queryClient.setQueryData(['list'], 'new');
  jest.advanceTimersByTime(15_000);
  expect(write.mock.calls).toEqual([[expect.any(String), expect.stringContaining('new')]]);
  // A removed query still gets its hash noted; the next write doesn't find it in the cache and
  // deletes the entry.
  queryClient.removeQueries({ queryKey: ['forms'] });
  jest.advanceTimersByTime(15_000);
  expect(storedText()).toContain('new');
  expect(storedText()).not.toContain('large');
});

test('an app that leaves the front stores what is due at once', async () => {
  await fetch('user', ana);
  // No timer has run so far: the write was due in 500 ms, and is made now instead.
  leaveFront();
  expect(storedText()).toContain('Ana');
});

test('the request of a failed repetition is not stored', async () => {
  await fetch('user', ana);
  const fetchAgain = () => Promise.reject(Object.assign(new Error('No network'), request));
  const options = { queryKey: ['user'], queryFn: fetchAgain, meta: persist, staleTime: 0 };
  // The delay of 60 seconds keeps the query between its first failure and the repetition while the
  // write happens, so its state holds the error as `fetchFailureReason`.
  void queryClient.prefetchQuery({ ...options, retry: 1, retryDelay: 60_000 });
  // The async variant lets promises settle between timers; otherwise the rejection wouldn't be in
  // the state yet when the write comes.
  await jest.advanceTimersByTimeAsync(15_000);
  expect(storedText()).toContain('Ana');
  expect(storedText()).not.toContain('the-token');
});

test("a write that was due at sign-out doesn't bring the old data back", async () => {
  await fetch('user', ana);
  jest.advanceTimersByTime(400);
  // 400 of the 500 ms have passed. Clearing the cache afterwards makes a new write due, but that
  // one finds no query and can only remove entries.
  forgetStoredQueries();
  queryClient.clear();
  jest.advanceTimersByTime(60_000);
  expect(storedText()).not.toContain('Ana');
});

test('a result that nobody watches stays', async () => {
  await fetch('user', ana);
  // An hour, far beyond the five minutes after which the library drops unwatched results by
  // default.
  jest.advanceTimersByTime(3_600_000);
  expect(queryClient.getQueryData(['user'])).toEqual(ana);
  expect(storedText()).toContain('Ana');
});

test('a later fetch that fails for good leaves the stored result', async () => {
  await fetch('user', ana);
  const fetchAgain = () => Promise.reject(Object.assign(new Error('No network'), request));
  // This error has neither a response nor a problem, so it isn't tried again, and the query ends
  // in the status `error` with its old data.
  await queryClient.prefetchQuery({ queryKey: ['user'], queryFn: fetchAgain, meta: persist, staleTime: 0 });
  jest.advanceTimersByTime(15_000);
  expect(JSON.parse(storedText())).toMatchObject({ state: { data: ana, status: 'success', error: null } });
  expect(storedText()).not.toContain('the-token');
});

test('a result that was put into the cache is stored once a screen asks for that', async () => {
  queryClient.setQueryData(['user'], ana);
  const observer = new QueryObserver(queryClient, { queryKey: ['user'], queryFn: async () => ana, meta: persist });
  // Subscribes and leaves at once. The result is still fresh, so nothing is fetched: the meta of
  // the observer alone gets it kept and stored.
  observer.subscribe(() => undefined)();
  jest.advanceTimersByTime(3_600_000);
  expect(queryClient.getQueryData(['user'])).toEqual(ana);
  expect(storedText()).toContain('Ana');
});

test('of what an earlier version has stored, only the data come back, and no nulls', () => {
  const store = (name: string, data: unknown) => {
    const [queryKey, queryHash] = [[name], JSON.stringify([name])];
    const state = { data, status: 'success', dataUpdatedAt: 1 };
    // The prefix is spelled out here, so changing the name in the code makes this test fail. The
    // hash must be the one the library makes of the key, which for a list of plain texts is its
    // JSON.
    storage.set(`queries.result/${queryHash}`, JSON.stringify({ queryKey, queryHash, state }));
  };
  store('organization', { ok: true, problem: null, status: 200, data: { data: ana } });
  store('features', { ok: true, problem: null, status: 200, data: {} });
  store('user', { ...ana, loggedDevices: null });
  keepQueriesStored();
  const names = ['organization', 'features', 'user'];
  // The first is a whole reply and is unwrapped, the second a reply without a payload and is
  // dropped, the third plain data that loses its null.
  expect(names.map((name) => queryClient.getQueryData([name]))).toEqual([ana, undefined, ana]);
});

test('an unreadable entry is given up', () => {
  // JSON that breaks off: parsing throws, and `restore` reports that and removes the entry.
  storage.set('queries.result/["user"]', '{"state":{');
  expect(keepQueriesStored).not.toThrow();
  expect(storage.keys()).toEqual([]);
});
