/*
 * Tests the settings rows and the tutorial page against a faked API client, with the real query
 * client and stores behind them. Each test sets the replies it needs, opens one component as the
 * only page of a router, and moves fake time forward so that requests and timers settle. The
 * stores and the client are shared by all tests, so the set-up before each one must put them back.
 */
import { userEvent } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { type ReactElement } from 'react';

import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { askForUpdate } from '@/services/app-update';
import { appVersion } from '@/services/app-version';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { deviceRepository } from '@/services/device/device-info';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { changeAuthedUser } from '@/services/users/signed-in-user';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { AppVersionUpdate } from './app-version-update';
import { OfflineDownloadConfig } from './offline-download-config';
import { TipsTrickSuggestion } from './tips-trick-suggestion';
import { VideoTutorialScreen } from './video-tutorial-screen';

// Jest lifts these mocks above the imports, so the modules imported above already get the mocked
// versions.
jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

/**
 * The spies sit on the one client that the app's modules share, so requests made deep inside the
 * components are caught here.
 */
const { client } = apiClient;
const get: jest.SpyInstance = jest.spyOn(client, 'get');
const post: jest.SpyInstance = jest.spyOn(client, 'post');
const put: jest.SpyInstance = jest.spyOn(client, 'put');
/**
 * The payload is wrapped twice: the outer data is the body of the reply, the inner one the field
 * in it that holds the answer.
 */
const ok = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } });
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 400, data: { message: 'Not now' } };

/**
 * The async form also lets promises settle between timers, and act lets React draw what follows
 * from them.
 */
const wait = (ms = 500) => act(async () => jest.advanceTimersByTimeAsync(ms));
/**
 * Takes the last button of that name, as more than one may be drawn. User events wait on timers of
 * their own, so they must be told how to advance the fake ones, or the press would hang.
 */
const press = async (name: string) => {
  await userEvent
    .setup({ advanceTimers: jest.advanceTimersByTime })
    .press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};

async function open(Screen: () => ReactElement | null) {
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  renderRouter({ _layout: Layout, index: Screen });
  await wait();
}

// Clearing the queries must come before the record is put in, or Ana's record would go with the
// rest. Requests are refused unless a test says otherwise.
beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  jest.spyOn(deviceRepository, 'getDeviceInfo').mockResolvedValue({ uuid: 'phone' } as never);
  connectivityStateRepository.setEnabledOfflineMode(false);
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.clear();
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', downloadModes: 'none' });
  // The reset also drops the calls counted in the test before, on which the exact call lists below
  // depend.
  get.mockReset().mockResolvedValue(refused);
  post.mockReset().mockResolvedValue(refused);
  put.mockReset().mockResolvedValue(refused);
});

test('a person without a download mode gets one with a single request, however often it is refused', async () => {
  await open(OfflineDownloadConfig);
  // The record is read again and again.
  for (const displayName of ['Ana', 'Ana K.']) {
    // Each change gives the component a new record that still has no mode, followed by ten seconds
    // in which a repeated request would show.
    act(() => changeAuthedUser({ displayName }));
    await wait(10_000);
  }
  expect(put.mock.calls).toEqual([['/v1.0/users/download-modes', { downloadModes: 'manual' }]]);
});

test('the tips are switched with what the profile takes, and nothing else of the record', async () => {
  const profile = { displayName: 'Ana', email: 'ana@demo.test', language: 'es', phoneNumber: '1', role: 'auditor' };
  act(() => changeAuthedUser({ ...profile, enableTips: true, photoURL: 'an old one' }));
  await open(TipsTrickSuggestion);
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('switch'));
  await wait();
  const rest = { targetEmail: profile.email, whatsappAdvanceNotification: false, whatsappNumber: '-' };
  expect(post.mock.calls).toEqual([['/v1.0/users/update', { ...profile, ...rest, enableTips: false }]]);
});

test('only a good answer says that the app is up to date, and only for a while', async () => {
  await open(AppVersionUpdate);
  // The default refusal answers this first press, so its message is shown and the button keeps its
  // name.
  await press('Check for Updates');
  expect(screen.getByText('Not now')).toBeOnTheScreen();
  expect(screen.getByRole('button', { name: 'Check for Updates' })).toBeOnTheScreen();

  get.mockResolvedValue(ok({ latestVersion: appVersion }));
  await press('Check for Updates');
  expect(screen.getByRole('button', { name: 'Already up-to-date' })).toBeOnTheScreen();
  await wait(15_000);
  expect(screen.getByRole('button', { name: 'Check for Updates' })).toBeOnTheScreen();

  get.mockResolvedValue(ok({ latestVersion: '0.0.1' }));
  // Asked without the button, to show that the row follows an answer that was fetched elsewhere.
  await act(askForUpdate);
  await wait();
  expect(screen.getByRole('button', { name: 'Update Available' })).toBeOnTheScreen();
});

test('tutorials that could not be fetched can be asked for again', async () => {
  await open(VideoTutorialScreen);
  expect(screen.getByText('Not now')).toBeOnTheScreen();
  // The second entry has no address, so it must be left out of the list.
  get.mockResolvedValue(ok([{ videoURL: 'https://videos.test/abc', title: 'The first audit' }, { title: 'No video' }]));
  await press('Retry');
  expect(screen.getByText('The first audit')).toBeOnTheScreen();
  expect(screen.queryByText('No video')).toBeNull();
});
