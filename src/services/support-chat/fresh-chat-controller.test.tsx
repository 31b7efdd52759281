import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';
import { NativeModules } from 'react-native';

import { I18nProvider } from '@/i18n/i18n-context';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { forgetPersonalData } from '@/services/session/personal-data';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';

import { FreshChatController } from './fresh-chat-controller';

jest.mock('@/platform/secure-store');
jest.mock('@/services/env-config', () => ({
  envConfig: { supportChatAccount: { appId: 'an id', appKey: 'a key' }, firebase: {} },
}));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>
      <I18nProvider>{children}</I18nProvider>
    </RootStoreProvider>
  </QueryClientProvider>
);

const calls: unknown[] = [];
const note = (name: string) => (details?: object) => calls.push([name, details]);

beforeAll(() => {
  NativeModules.RNFreshchatSdk = {
    NotificationPriority: { PRIORITY_HIGH: 1 },
    NotificationImportance: {},
    FilterType: {},
    addListener: jest.fn(),
    removeListeners: jest.fn(),
    init: note('init'),
    setNotificationConfig: note('notifications'),
    setUser: note('user'),
    showConversations: note('open'),
    resetUser: note('forget'),
  };
});

test('the chat knows who is asking, until that person signs out', async () => {
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', displayName: 'Ana' });
  const { result } = renderHook(() => FreshChatController(), { wrapper });

  act(() => result.current.handleShowChatCustomerService());
  await waitFor(() => expect(calls).toHaveLength(4));
  act(() => forgetPersonalData({ keepSession: false }));
  await waitFor(() => expect(calls).toHaveLength(7));

  const start = [
    ['init', expect.objectContaining({ appId: 'an id', appKey: 'a key', cameraCaptureEnabled: false })],
    ['notifications', expect.objectContaining({ priority: 1, notificationSoundEnabled: true })],
  ];
  const ana = expect.objectContaining({ firstName: 'Ana', lastName: '', email: '', phone: '' });
  expect(calls).toEqual([...start, ['user', ana], ['open', undefined], ...start, ['forget', undefined]]);
});
