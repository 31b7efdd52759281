import { useEffect } from 'react';
import { Linking } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { envConfig } from '@/services/env-config';
import { useMutation } from '@/services/query/queries';
import { type AuthedUser } from '@/services/users/authed-user';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { supportChatClient } from './support-chat-client';

const chatUser = ({ displayName = '', email = '', phoneNumber = '' }: Partial<AuthedUser> = {}) => ({
  firstName: displayName,
  lastName: '',
  email,
  phone: phoneNumber,
});

/** The way to the people who help, for any screen: a hook, in spite of its name. */
export function FreshChatController() {
  const texts = useI18nContext().LL.auth.login.openWhatsappError;
  const { data: user } = useAuthedUser();
  useEffect(() => supportChatClient.start(), []);

  const { mutate } = useMutation({
    networkMode: 'always',
    meta: { errorMessage: texts.title },
    async mutationFn() {
      if (supportChatClient.isAvailable) return supportChatClient.open(chatUser(user));
      try {
        await Linking.openURL(envConfig.supportChatUrl);
      } catch {
        throw new Error(texts.message());
      }
    },
  });
  return { handleShowChatCustomerService: () => mutate() };
}
