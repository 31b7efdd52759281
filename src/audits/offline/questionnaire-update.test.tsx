/*
 * Mounts the questionnaire controller in a rendered router app and drives it by fake time, while
 * the API client's post and get give scripted replies. A test scripts replies and stored
 * questionnaires first, then opens the app, moves the clock and reads the outcome from the status
 * atoms and the real repository. The stores and the query cache are shared by all tests here, so
 * they are emptied before each one. A reply set with a Once variant serves a single call, after
 * which the standing reply applies again.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderRouter } from 'expo-router/testing-library';

import { offlineAuditRepository } from '@/audits/questionnaires/offline-audit-repository';
import { type Questionnaire } from '@/domain/questionnaire';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';
import { userQueryKey } from '@/services/users/user-query-key';

import {
  isOfflineAuditStatusShownAtom,
  offlineAuditStatusAtom,
  questionnaireDownloadProgressAtom,
  updatedQuestionnairesAtom,
} from './offline-audit-state';
import { offlineAuditUsecase } from './offline-audit-usecase';
import { useQuestionnaireUpdateController } from './questionnaire-update-controller';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const cancelled = new NoAnswerError('CANCEL_ERROR');
/**
 * version('opening', 2) has the id opening-2 under the index opening, so two numbers give two
 * versions of one questionnaire.
 */
const version = (questionnaireIndexID: string, number: number) =>
  ({ questionnaireID: `${questionnaireIndexID}-${number}`, questionnaireIndexID, title: 'Audit' }) as Questionnaire;
const opening = version('opening', 1);
const newer = version('opening', 2);

const today = '2026-03-02';
const check = jest.spyOn(client, 'post');
const get = jest.spyOn(client, 'get');
let download: jest.Mock;

const status = () => rootStateStore.get(offlineAuditStatusAtom);
/**
 * The async variant lets promises settle between timers, and act lets React take up the state
 * changes. The usual 300 ms are far below the 10 s after which a result gives way, so a test still
 * sees it.
 */
const wait = (milliseconds = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(milliseconds)));
const MINUTES = 60_000;
const untilNextCheck = () => wait(10 * MINUTES + 1000);

const onDownloaded = jest.fn();
function Home() {
  useQuestionnaireUpdateController({ onDownloaded });
  return null;
}
const layout = () => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>
      <Home />
    </RootStoreProvider>
  </QueryClientProvider>
);
async function open(initialUrl = '/home') {
  renderRouter({ _layout: layout, home: () => null }, { initialUrl });
  await wait();
}
const signIn = (downloadModes = 'manual') => {
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', downloadModes });
};

beforeEach(() => {
  // Months count from 0, so this is 2 March at nine, the day in `today`.
  jest.useFakeTimers({ now: new Date(2026, 2, 2, 9) });
  onDownloaded.mockReset();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(isOfflineAuditStatusShownAtom, false);
  storage.clear();
  resetPersonalCells();
  queryClient.clear();
  // Must follow the clearing: it puts the user into the query cache, and clear would take them out
  // again.
  signIn();
  check.mockReset().mockResolvedValue(accepted({ newQuestionnaires: [opening], newQuestionnaireOptions: [opening] }));
  download = jest.fn().mockResolvedValue(accepted([newer]));
  // One spy serves two requests: paths with "questionnaire-id?" are downloads by id, and the rest,
  // such as the list of audits, get an empty list.
  get
    .mockReset()
    .mockImplementation(async (path, _, options) =>
      path.includes('questionnaire-id?') ? download(path, options) : accepted({ details: [] }),
    );
});

test('the first check brings the questionnaires of the day', async () => {
  // Status and percentage are read inside the request, as they have moved on once it ends. 429 of
  // 1000 bytes are 42.9 percent, rounded down to 42.
  check.mockImplementationOnce(async (_path, _body, options) => {
    options?.onDownloadProgress?.({ loaded: 429, total: 1000 } as never);
    expect([status(), rootStateStore.get(questionnaireDownloadProgressAtom)]).toEqual(['downloading', 42]);
    return accepted({ newQuestionnaires: [opening, version('closing', 1)] });
  });
  await open('/home?date=2026-03-05');
  expect(onDownloaded).toHaveBeenCalledTimes(1);
  // The day comes from the address and not from the clock, which stands at 2 March. With nothing
  // held, the map is empty and the count 0, so whole questionnaires are asked for.
  expect(check.mock.calls.map(([, body]) => body)).toEqual([
    { query: { startDate: '2026-03-05', endDate: '2026-03-05' }, questionnaireMap: {}, shouldReturnIDOnly: 0 },
  ]);
  expect(offlineAuditRepository.getQuestionnaireById('opening-1')).toEqual(opening);
  expect(status()).toBe('success');
  await wait(10_000);
  expect(status()).toBe('refresh');
});

// On manual the newer version is only offered and opening-1 stays in use. On auto it is fetched by
// its id, and the map moves on to opening-2.
test.each([
  ['manual', 'download-available', 'opening-1', 0],
  ['auto', 'success', 'opening-2', 1],
])('a newer version, while downloads are %s: %s', async (mode, end, held, notices) => {
  signIn(mode);
  await offlineAuditRepository.updateQuestionnairesToCache([opening]);
  check.mockResolvedValue(accepted({ newQuestionnaireOptions: [newer] }));
  await open();
  expect(status()).toBe(end);
  expect(onDownloaded).toHaveBeenCalledTimes(notices);
  expect(offlineAuditRepository.getQuestionnaireIdByQuestionnaireIndexId('opening')).toBe(held);
  // Reports may still need the older one.
  expect(offlineAuditRepository.getQuestionnaireById('opening-1')).toEqual(opening);
});

test('nobody reads of a download that has brought nothing', async () => {
  check.mockResolvedValue(accepted({ newQuestionnaires: [] }));
  await open();
  await untilNextCheck();
  expect([status(), check.mock.calls.length]).toEqual(['success', 2]);
  expect(onDownloaded).not.toHaveBeenCalled();
});

test('the phone is up to date only with the list of audits', async () => {
  await offlineAuditRepository.updateQuestionnairesToCache([opening]);
  check.mockResolvedValue(accepted({}));
  get.mockRejectedValue(new Error('Being rebuilt'));
  await open();
  expect(status()).toBe('failed');
  get.mockResolvedValue(accepted({ details: [] }));
  await act(async () => void (await offlineAuditUsecase.retry(today, { isAutomatic: false })));
  expect(status()).toBe('up-to-date');
});

test('an offer stays until somebody takes it, with what has become newer since', async () => {
  await offlineAuditRepository.updateQuestionnairesToCache([opening]);
  check.mockResolvedValue(accepted({ newQuestionnaireOptions: [newer] }));
  await open();
  // Half an hour covers several intervals, yet the count of checks stays at 1: an open offer holds
  // them back.
  await wait(30 * MINUTES);
  expect([status(), check.mock.calls.length]).toEqual(['download-available', 1]);

  check.mockResolvedValue(accepted({ newQuestionnaireOptions: [newer, version('a&b', 1)] }));
  download.mockRejectedValueOnce(new Error('Being rebuilt'));
  await act(async () => expect(offlineAuditUsecase.download(today)).rejects.toThrow('Being rebuilt'));
  expect(status()).toBe('failed');
  await act(async () => void (await offlineAuditUsecase.retry(today, { isAutomatic: false })));
  // Each id is a parameter of its own, and the ampersand in a&b-1 is encoded as %26. Unencoded, it
  // would split that id in two.
  expect(download.mock.calls.at(-1)[0]).toMatch(/\?questionnaireIDs=opening-2&questionnaireIDs=a%26b-1$/);
  expect([status(), rootStateStore.get(updatedQuestionnairesAtom)]).toEqual(['success', []]);
});

test.each([
  ['the next one goes on', false, 'success'],
  ['who sees it decides', true, 'failed'],
])('after a failed download %s', async (_, isShown, later) => {
  // A failure goes back to refresh by timer only while nobody sees the status. Just the first
  // check is made to fail, so a second one would turn "failed" into "success".
  rootStateStore.set(isOfflineAuditStatusShownAtom, isShown);
  check.mockRejectedValueOnce(new Error('Being rebuilt'));
  await open();
  expect(status()).toBe('failed');
  await untilNextCheck();
  expect(status()).toBe(later);
});

test('a failed first download is fetched by trying again once', async () => {
  check.mockRejectedValueOnce(new Error('Being rebuilt'));
  await open();
  await act(async () => void (await offlineAuditUsecase.retry(today, { isAutomatic: false })));
  expect(status()).toBe('success');
  expect(offlineAuditRepository.getQuestionnaireMap()).toEqual({ opening: 'opening-1' });
});

test('a download that a lost network broke off goes on as soon as there is one', async () => {
  check.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await open();
  // Offline mode disables the query and its end enables it again, which starts a check long before
  // the interval is over.
  for (const isOffline of [true, false]) {
    await act(async () => connectivityStateRepository.setEnabledOfflineMode(isOffline));
  }
  await wait();
  expect(status()).toBe('success');
});

test('what the phone has no room for does not count as downloaded', async () => {
  // The questionnaires are written before the map. When that first write fails,
  // updateQuestionnairesToCache throws before it reaches the map, which stays empty.
  jest.spyOn(storage, 'settled').mockRejectedValueOnce(new Error('QuotaExceededError'));
  await open();
  expect(status()).toBe('failed');
  expect(offlineAuditRepository.getQuestionnaireMap()).toEqual({});
});

test('a cancelled download is no failure, and the next check begins anew', async () => {
  let signal: AbortSignal | undefined;
  check.mockImplementationOnce((_path, _body, options) => {
    signal = options?.signal as AbortSignal;
    return new Promise((_resolve, reject) => signal!.addEventListener('abort', () => reject(cancelled)));
  });
  await open();
  await act(async () => offlineAuditUsecase.cancelDownload());
  expect([signal?.aborted, status()]).toEqual([true, 'cancelled']);

  rootStateStore.set(updatedQuestionnairesAtom, [newer]);
  download.mockImplementationOnce(async () => {
    offlineAuditUsecase.cancelDownload();
    throw cancelled;
  });
  await act(async () => expect(offlineAuditUsecase.download(today)).resolves.toBeUndefined());
  expect(status()).toBe('cancelled');

  // The repository replaces its aborted controller 10 s after a cancel, so the next check gets a
  // signal that is still open.
  await untilNextCheck();
  expect((check.mock.calls.at(-1)?.[2]?.signal as AbortSignal).aborted).toBe(false);
  expect(offlineAuditRepository.getQuestionnaireMap()).toEqual({ opening: 'opening-1' });
});

test('a download that ends after a sign-out leaves nothing to the next person', async () => {
  // The Promise below runs its function at once, so `store` is its resolve before the app opens.
  // The write then hangs until the test calls `store`.
  let store = () => undefined as void;
  jest.spyOn(storage, 'settled').mockReturnValueOnce(new Promise((resolve) => (store = resolve)));
  await open();
  // Sign-out and clearing come before the write ends. updateQuestionnairesToCache then finds its
  // session aborted and returns without touching the map.
  await act(async () => {
    authStateRepository.clearAuth();
    storage.clear();
    resetPersonalCells();
    store();
  });
  expect([status(), offlineAuditRepository.getQuestionnaireMap()]).toEqual(['refresh', {}]);
});

test('nothing is asked for in offline mode', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  await open();
  await wait(30 * MINUTES);
  expect(check).not.toHaveBeenCalled();
});
