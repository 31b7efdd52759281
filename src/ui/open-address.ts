import { Linking } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';

import { useToastController } from './toast-state';

/** Many come from outside, and these could make the phone do something else than show a page or write a mail. */
const hasOtherScheme = (address: string) => /^(?!https?:|mailto:)[a-z][a-z\d+.-]*:/i.test(address);

/** Opens a page, a file or a new mail outside the app. The person is told when their device can't. */
export function useOpenAddress() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return async (address: string): Promise<void> => {
    try {
      if (hasOtherScheme(address)) throw new Error('Not an address of the web');
      await Linking.openURL(address);
    } catch {
      toast.show(LL.errors.notOpened(), { preset: 'error' });
    }
  };
}
