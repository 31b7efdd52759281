import { userEvent } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { DownloadError } from '@/platform/download-error';
import { fetchForOtherApp } from '@/platform/fetch-for-other-app';
import { AppFrame } from '@/testing/app-frame';
import { Button } from '@/ui';

import { OpeningDialog, useOpenFile } from './open-file';

jest.mock('@/platform/secure-store');
jest.mock('@/features/attachments/video-player', () => ({}));
jest.mock('@/platform/fetch-for-other-app', () => ({ fetchForOtherApp: jest.fn() }));

const fetchFile = jest.mocked(fetchForOtherApp);
const handOver = jest.fn();

const wait = (ms = 400) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string) => {
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync }).press(screen.getByRole('button', { name }));
  await wait();
};

function Plan() {
  const openFile = useOpenFile();
  const plan = { entityID: 'a', name: 'Plan.pdf', kind: 'file', mimeType: 'application/pdf', size: 200 } as const;
  return (
    <>
      <Button onPress={() => openFile(plan)}>Open</Button>
      <OpeningDialog />
    </>
  );
}

beforeEach(async () => {
  jest.useFakeTimers();
  handOver.mockReset();
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  renderRouter({ _layout: Layout, index: Plan });
  await wait();
});

test('a file on its way shows how far it is, and one that is given up opens no other app when it comes', async () => {
  let arrive = () => {};
  fetchFile.mockImplementation(({ onProgress }) => {
    onProgress?.(50, undefined);
    return new Promise((resolve) => (arrive = () => resolve(handOver)));
  });
  await press('Open');
  expect(screen.getByText('25%', { includeHiddenElements: true })).toBeOnTheScreen();
  await press('Cancel');
  expect(screen.queryByText('Downloading')).toBeNull();
  arrive();
  await wait();
  expect(handOver).not.toHaveBeenCalled();

  await press('Open');
  arrive();
  await wait();
  expect(handOver).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('Downloading')).toBeNull();
});

test('the person is told whether the file or an app for it is missing', async () => {
  fetchFile.mockRejectedValueOnce(new DownloadError('network', 'unexpected end of stream'));
  await press('Open');
  expect(screen.getByText(/^Unable to download/)).toBeOnTheScreen();

  fetchFile.mockResolvedValueOnce(handOver.mockRejectedValueOnce(new Error('Sharing is not available')));
  await press('Open');
  expect(screen.getByText("This can't be opened on your device")).toBeOnTheScreen();
});
