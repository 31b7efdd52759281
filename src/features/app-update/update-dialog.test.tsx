/*
 * Plays the update dialog through from the answer of the back end to the last button. An answer
 * given to `offer` goes through the real `askForUpdate` into `appUpdateAtom`, `Dialog` draws what
 * the atom holds, and `press` works the buttons by their names. The HTTP client, the upload of
 * reports and the platform's updater are mocked, so each test decides which of them succeeds,
 * fails or hangs. Time is faked and moves only when a helper or a test advances it. The atom, the
 * query cache and the offline switch are shared by all tests, so they are reset before each one.
 */
import { type MutationMeta } from '@tanstack/react-query';
import { act, screen, userEvent } from '@testing-library/react-native';
import { useAtomValue } from 'jotai';
import { Linking, Platform } from 'react-native';

import { useSyncInProgressQuestionnaire } from '@/audits/submission/use-sync-in-progress-questionnaire';
import { appUpdate } from '@/platform/app-update';
import apiClient from '@/services/api/api-client';
import { appUpdateAtom, askForUpdate } from '@/services/app-update';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { deviceRepository } from '@/services/device/device-info';
import { envConfig } from '@/services/env-config';
import { failureToast, onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';
import { renderInKit } from '@/ui/testing';

import { getSyncPercentage } from './update-controller';
import UpdateDialog from './update-dialog';

jest.mock('@/platform/secure-store');
jest.mock('@/audits/submission/use-sync-in-progress-questionnaire', () => ({
  useSyncInProgressQuestionnaire: jest.fn(),
}));
// With `hasStore` true a forced update ends in the store, while an offered one still goes through
// `isAvailable`, `fetch` and `restart`.
jest.mock('@/platform/app-update', () => ({
  appUpdate: { hasStore: true, isAvailable: jest.fn(), fetch: jest.fn(), restart: jest.fn() },
}));

const sync = jest.fn();
const nothing = { totalReports: 0, totalAttachments: 0, uploadedReports: 0, uploadedAttachments: 0 };
const get: jest.SpyInstance = jest.spyOn(apiClient.client, 'get');
const post: jest.SpyInstance = jest.spyOn(apiClient.client, 'post');

/**
 * Mounts the dialog only while the atom holds an update, so setting it to null takes the dialog
 * away.
 */
function Dialog() {
  const update = useAtomValue(appUpdateAtom);
  return update && <UpdateDialog update={update} />;
}

/**
 * The answer stays in place for later requests until the next `offer` replaces it. `act` waits for
 * `askForUpdate`, so the dialog is up to date when this returns.
 */
async function offer(indicator: object) {
  get.mockResolvedValue({ ok: true, data: { data: indicator } });
  await act(askForUpdate);
}
/**
 * `getByRole` throws when there is no such button, so each press also checks that the button is
 * offered. Without `advanceTimers` the pauses of `userEvent` would never end under the fake clock.
 * The 100 ms afterwards let the promises and short timers behind the button finish.
 */
const press = async (name: string) => {
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button', { name }));
  await act(async () => jest.advanceTimersByTimeAsync(100));
};

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(deviceRepository, 'getDeviceInfo').mockResolvedValue({ uuid: 'phone' } as never);
  jest.mocked(useSyncInProgressQuestionnaire).mockReturnValue({
    progress: nothing,
    syncInProgressQuestionnaire: sync,
  });
  // The reset also drops a rejection that a test queued and didn't use up.
  sync.mockReset().mockResolvedValue(undefined);
  post.mockReset().mockResolvedValue({ ok: true, data: {} });
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(appUpdateAtom, null);
  // The clock of the test before ran ahead: what was answered then would count as new.
  queryClient.clear();
  // Comes after the resets, so that the first drawing already finds an empty atom.
  renderInKit(<></>).rerender(
    <AppFrame>
      <Dialog />
    </AppFrame>,
  );
});

test('each phone is sent to its own store, when its reports are safe', async () => {
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  jest.replaceProperty(envConfig, 'storeUrls', { android: 'page for android', ios: 'page for ios' });
  // Both systems run in one mounted dialog: the second offer has to replace the state that the
  // first left behind.
  for (const system of ['ios', 'android'] as const) {
    const platform = jest.replaceProperty(Platform, 'OS', system);
    await offer({ shouldShowIndicator: true, shouldForceUpdate: true });
    expect(screen.queryByRole('button', { name: 'Later' })).toBeNull();
    await press('Update');
    await press('OK');
    expect(open).toHaveBeenLastCalledWith(`page for ${system}`);
    // Puts the real system back before the next round replaces it again.
    platform.restore();
  }
  // One upload for each system, before its store was opened.
  expect(sync).toHaveBeenCalledTimes(2);
});

test('after a forced update an offered one has its own text and buttons, and starts only with all reports safe', async () => {
  await offer({ shouldShowIndicator: true, shouldForceUpdate: true });
  await offer({ shouldShowIndicator: true });
  expect(screen.getByText('New In-App Update Available!')).toBeOnTheScreen();
  // Refuses just the first upload; the one after "Retry" succeeds.
  sync.mockRejectedValueOnce(new Error('One is refused'));
  await press('Update');
  expect(screen.getByText('Sync Failed!')).toBeOnTheScreen();
  // The reports go first: when they fail, the updater isn't even asked.
  expect(appUpdate.isAvailable).not.toHaveBeenCalled();

  // Another answer of the back end doesn't end what the person is doing.
  await offer({ shouldShowIndicator: false });
  // "Retry" leads back to the offer, which is why "Update" has to be pressed once more.
  await press('Retry');
  jest.mocked(appUpdate.isAvailable).mockResolvedValue(true);
  await press('Update');
  expect(appUpdate.fetch).toHaveBeenCalled();
  await press('Restart');
  expect(appUpdate.restart).toHaveBeenCalled();
});

test('a line that hangs lets the person go on with the old version', async () => {
  await offer({ shouldShowIndicator: true });
  // This promise never settles, so only a time limit can end the step. "Later" has to be there
  // once 15 seconds have passed.
  jest.mocked(appUpdate.isAvailable).mockReturnValue(new Promise(() => undefined));
  await press('Update');
  await act(async () => jest.advanceTimersByTimeAsync(15_000));
  await press('Later');
  expect(rootStateStore.get(appUpdateAtom)).toBeNull();
});

test("a forced update that the server doesn't have lets the person go on until the next start", async () => {
  // Without a store even a forced update is fetched inside the app, and can therefore fail there.
  jest.replaceProperty(appUpdate, 'hasStore', false);
  jest.mocked(appUpdate.isAvailable).mockResolvedValue(false);
  await offer({ shouldShowIndicator: true, shouldForceUpdate: true });
  await press('Update');
  expect(screen.getByText('In-App Update Failed!')).toBeOnTheScreen();
  // "Later" was missing in the forced offer, but after a failure it is the way out.
  await press('Later');
  await offer({ shouldShowIndicator: true, shouldForceUpdate: true });
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('"Later" tells the back end and says nothing when that fails, and offline mode offers nothing', async () => {
  // Wraps the real `failureToast`, so that its result can be read: one recorded return of
  // undefined means one reported failure and no toast.
  const onFailure = jest.fn((error: unknown, meta?: MutationMeta) => failureToast(error, meta, () => undefined));
  const stop = onMutationFailure(onFailure);
  post.mockRejectedValue(new Error('Not now'));
  await offer({ shouldShowIndicator: true });
  await press('Later');
  stop();
  expect(onFailure.mock.results).toEqual([{ type: 'return', value: undefined }]);
  expect(rootStateStore.get(appUpdateAtom)).toBeNull();
  expect(post.mock.lastCall).toEqual(['/v1.0/soft-upgrade/lite', expect.objectContaining({ action: 'dismiss' })]);

  get.mockClear();
  await act(async () => connectivityStateRepository.setEnabledOfflineMode(true));
  // The back end would offer an update here, yet the atom stays empty.
  await offer({ shouldShowIndicator: true });
  expect(rootStateStore.get(appUpdateAtom)).toBeNull();
});

// Nothing to upload counts as done, so it gives 100 instead of a division by zero. Fractions are
// cut: 2 of 3 reports are 66.67 %, expected as 66. In the last row reports and attachments are
// both complete, 4 of 4.
test.each([
  [{}, 100],
  [{ totalReports: 1 }, 0],
  [{ totalReports: 3 }, 33],
  [{ totalReports: 3, uploadedReports: 2 }, 66],
  [{ totalReports: 1, totalAttachments: 3, uploadedReports: 1, uploadedAttachments: 3 }, 100],
])('with %j the progress is %d %%', (progress, percentage) => {
  expect(getSyncPercentage({ ...nothing, ...progress })).toBe(percentage);
});
