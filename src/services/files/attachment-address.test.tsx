/*
 * Drives the hook through its sources: a file on the phone, a web address and a signed address
 * from the server. The repository is mocked and numbers its answers, so `signed-2` shows that two
 * requests were made. Tests report a broken address through `onLoadFailed` and then watch for a
 * new one or for `missing`. The query cache is emptied after each test, since a cached address
 * would answer the next one without a request.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type ReactNode } from 'react';

import { files } from '@/platform/files';
import { queryClient } from '@/services/query/query-client';

import { useAttachmentAddress } from './attachment-address';
import { attachmentRepository } from './attachment-repository';
import { rememberMove } from './moved-files';

jest.mock('./cloud-storage', () => ({}));
jest.mock('./attachment-repository', () => ({
  attachmentRepository: { getAttachmentSignedUrl: jest.fn() },
}));
const getSigned = jest.mocked(attachmentRepository.getAttachmentSignedUrl);

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const open = (path: string) => renderHook(() => useAttachmentAddress(path), { wrapper }).result;

beforeEach(() => {
  let issued = 0;
  getSigned.mockReset().mockImplementation(async () => ({ signedURL: `signed-${++issued}` }));
});
afterEach(() => {
  jest.useRealTimers();
  queryClient.clear();
});

const folder = 'report/juniper-corner/site42/photo/rep7';

test('a file on this phone or with a web address needs no request, also after it was uploaded', async () => {
  await files.write('site42/rep7/a.jpg', '');
  const address = files.uri('site42/rep7/a.jpg');
  for (const path of ['site42/rep7/a.jpg', `${folder}/a.jpg`]) {
    const result = open(path);
    await waitFor(() => expect(result.current).toMatchObject({ state: 'ready', address }));
  }
  const web = 'https://storage.test/a.jpg?token=1';
  const onWeb = open(web);
  await waitFor(() => expect(onWeb.current).toMatchObject({ state: 'ready', address: web }));
  const lost = open('site42/rep7/lost.jpg');
  await waitFor(() => expect(lost.current.state).toBe('missing'));
  expect(getSigned).not.toHaveBeenCalled();
});

test('a file is found again after it moved with its report, and one that cannot be read counts as missing', async () => {
  await files.write('site42/offline/c.jpg', '');
  const result = open('site42/offline/c.jpg');
  await waitFor(() => expect(result.current.state).toBe('ready'));
  await files.move('site42/offline/c.jpg', 'site42/rep7/c.jpg');
  // The lookup after `onLoadFailed` follows this note to the new place. The address then differs
  // from the broken one, so the hook is ready again.
  rememberMove('site42/offline/c.jpg', 'site42/rep7/c.jpg');
  act(() => result.current.onLoadFailed());
  const address = files.uri('site42/rep7/c.jpg');
  await waitFor(() => expect(result.current).toMatchObject({ state: 'ready', address }));
  // Nothing moved this time: the lookup finds the same address that just failed, which counts as
  // missing.
  act(() => result.current.onLoadFailed());
  await waitFor(() => expect(result.current.state).toBe('missing'));
});

test('a signed address is asked for once, renewed three times when it does not load, and then now and again', async () => {
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  const result = open(`${folder}/b.jpg`);
  await waitFor(() => expect(result.current).toMatchObject({ address: 'signed-1' }));
  // Shares the cached answer under the same query key; a request of its own would give `signed-2`.
  const second = open(`${folder}/b.jpg`);
  await waitFor(() => expect(second.current).toMatchObject({ address: 'signed-1' }));

  for (const address of ['signed-2', 'signed-3', 'signed-4']) {
    act(() => result.current.onLoadFailed());
    await waitFor(() => expect(result.current).toMatchObject({ address }));
  }
  // The count is now 3, the most renewals, so this fourth failure asks for nothing and the
  // requests stay at 4.
  act(() => result.current.onLoadFailed());
  expect(result.current.state).toBe('missing');
  expect(getSigned).toHaveBeenCalledTimes(4);
  await act(async () => jest.advanceTimersByTimeAsync(15_000));
  expect(result.current).toMatchObject({ state: 'ready', address: 'signed-5' });
  // The count stays above 3 after the retry, so one more failure gives up at once; the next pause
  // would be 30 seconds.
  act(() => result.current.onLoadFailed());
  expect(result.current.state).toBe('missing');
});

test('a web address that did not load is tried again', async () => {
  jest.useFakeTimers({ doNotFake: ['queueMicrotask'] });
  const result = open('https://storage.test/a.jpg');
  await waitFor(() => expect(result.current.state).toBe('ready'));
  // A web address has no renewal: the lookup returns the same text, so one failure makes it
  // missing. The retry after 15 seconds forgets which address was broken and offers it again.
  act(() => result.current.onLoadFailed());
  expect(result.current.state).toBe('missing');
  await act(async () => jest.advanceTimersByTimeAsync(15_000));
  expect(result.current.state).toBe('ready');
});
