import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';

import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { ToastProvider } from '@/ui';

import { useDeleteIssueCustomFilter, useSaveIssueCustomFilter } from './saved-filters';

jest.mock('@/platform/secure-store');

const Frame = ({ children }: PropsWithChildren) => (
  <ToastProvider>
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  </ToastProvider>
);

afterAll(() => queryClient.clear());

test('a filter whose reply got lost is saved once, also when its name ends with a blank', async () => {
  lastSignedInUser.set('ana');
  let saved: object[] = [];
  const post = jest.spyOn(apiClient.client, 'post').mockImplementation(async (_, body) => {
    const { filterName, ...filter } = body as { filterName: string };
    saved = [...saved, { ...filter, filterName: filterName.trim() }];
    throw new NoAnswerError('NETWORK_ERROR');
  });
  jest.spyOn(apiClient.client, 'get').mockImplementation(async () => ({ ok: true, data: { data: saved } }) as never);
  const { result } = renderHook(() => useSaveIssueCustomFilter(), { wrapper: Frame });
  const filter = { filterName: 'My leaks ', filterDetail: { qStatus: ['open'] } };
  act(() => result.current.mutate(filter));
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
  expect(saved).toHaveLength(1);
  expect(post.mock.calls[0]![1]).toMatchObject(filter);
});

test('a filter that is gone though the reply got lost is no failure', async () => {
  const refused = { ok: false, problem: 'CLIENT_ERROR', status: 404, data: { message: 'There is none' } } as never;
  const remove = jest.spyOn(apiClient.client, 'delete').mockResolvedValue(refused);
  jest.spyOn(apiClient.client, 'get').mockResolvedValue({ ok: true, data: { data: [] } } as never);
  const { result } = renderHook(() => useDeleteIssueCustomFilter(), { wrapper: Frame });
  const press = () => act(() => result.current.mutate('leaks'));
  press();
  await waitFor(() => expect(result.current.error?.message).toBe('There is none'));
  remove.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  press();
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
});
