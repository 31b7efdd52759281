import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';

import { I18nProvider } from '@/i18n/i18n-context';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { queryClient } from '@/services/query/query-client';
import { ToastProvider } from '@/ui';

import { useEmptyTrash } from './repository-queries';

jest.mock('@/platform/secure-store');

const Frame = ({ children }: PropsWithChildren) => (
  <ToastProvider>
    <QueryClientProvider client={queryClient}>
      <I18nProvider>{children}</I18nProvider>
    </QueryClientProvider>
  </ToastProvider>
);

afterAll(() => queryClient.clear());

test.each([
  ['done', 'is empty', []],
  ['a failure', 'holds something', [{ entityID: 'bill' }]],
])('after two lost replies, emptying the trash is %s when it %s', async (outcome, _, docs) => {
  jest.spyOn(apiClient.client, 'put').mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
  jest.spyOn(apiClient.client, 'get').mockResolvedValue({ ok: true, data: { data: { docs } } } as never);
  const { result } = renderHook(() => useEmptyTrash(), { wrapper: Frame });
  act(() => result.current.mutate());
  await waitFor(() => expect(result.current.status).toBe(outcome === 'done' ? 'success' : 'error'));
});
