/*
 * Runs the check for newer questionnaires through the indicator and its modal, inside a router and
 * the app's frame. Only the edges are replaced: secure storage, the network state, the API
 * client's post and get, and the schedule list. A post stands for the check and a get for the
 * download, so the two spies show how far a flow has come. Fake timers drive the waiting, and
 * state is read from the root store where the screen can't show it.
 */
import { userEvent } from '@testing-library/react-native';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { offlineAuditStatusAtom } from '@/audits/offline/offline-audit-state';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository, showNotAvailableOfflineAtom } from '@/services/connectivity/connectivity-state';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { OfflineAuditIndicator } from './offline-audit-indicator';
import { QuestionnaireUpdateInfoModal } from './questionnaire-update-info-modal';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

/**
 * A successful answer of the client: the outer data is the response body, the inner one its
 * content.
 */
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const check = jest.spyOn(apiClient.client, 'post');
const download = jest.spyOn(apiClient.client, 'get');
const list = jest.spyOn(scheduleUsecase, 'getActiveSchedule');
/**
 * Serves both as the offer of the check and as the content of the download.
 */
const newer = { questionnaireID: 'opening-2', questionnaireIndexID: 'opening', title: 'Opening Round' };

/**
 * The user event waits between its steps, and would hang on fake timers unless it moves them
 * itself. The further 300 ms, inside act, let what the press set off settle before anything is
 * expected.
 */
const press = async (name: string) => {
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync }).press(screen.getByRole('button', { name }));
  await act(async () => void (await jest.advanceTimersByTimeAsync(300)));
};

// The order counts: timers, network and state have to be in place before the first render reads
// them. The stores outlive a test, so offline mode and the personal cells are put back here.
beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  resetPersonalCells();
  list.mockResolvedValue({ details: [] });
  renderRouter(
    {
      index: () => (
        <AppFrame>
          <OfflineAuditIndicator />
          <QuestionnaireUpdateInfoModal />
        </AppFrame>
      ),
    },
    { initialUrl: '/' },
  );
});

test('offline, a check only opens the notice', async () => {
  // Switched after the render, hence act: the mounted components have to take up the change.
  act(() => connectivityStateRepository.setEnabledOfflineMode(true));
  await press('Check for update');
  expect(rootStateStore.get(showNotAvailableOfflineAtom)).toBe(true);
  expect(check).not.toHaveBeenCalled();
});

test('newer questionnaires are listed, and downloaded once that is confirmed', async () => {
  check.mockResolvedValue(accepted({ newQuestionnaireOptions: [newer] }));
  await press('Check for update');
  await press('Update');
  expect(screen.getByText('Opening Round')).toBeOnTheScreen();
  // Listing the offer mustn't fetch anything yet; the download waits for OK.
  expect(download).not.toHaveBeenCalled();

  // The first download fails and the second succeeds, so "Failed" follows OK, and "Updated" can
  // only come from the retry.
  download.mockRejectedValueOnce(new Error('Being rebuilt')).mockResolvedValueOnce(accepted([newer]));
  await press('OK');
  expect(screen.getByText('Failed')).toBeOnTheScreen();
  await press('Retry');
  expect(screen.getByText('Updated')).toBeOnTheScreen();
  expect(screen.getByText('Questionnaires updated successfully')).toBeOnTheScreen();
});

test('an offer that nobody took ends with the list, so that later checks go on', async () => {
  check.mockResolvedValue(accepted({ newQuestionnaireOptions: [newer] }));
  await press('Check for update');
  expect(screen.getByText('Update')).toBeOnTheScreen();
  // The offer is still open when the screen goes. The status outlives it in the store, so the
  // unmount itself has to bring it back to "refresh".
  screen.unmount();
  expect(rootStateStore.get(offlineAuditStatusAtom)).toBe('refresh');
});
