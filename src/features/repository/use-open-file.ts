import { Linking } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { useToastController } from '@/ui';

import { hasPreview } from './file-preview';
import { type RepositoryEntity } from './repository-repository';
import { trimFileStr } from './trim-names';

/** Shows pictures and videos in the app. What the phone has other apps for goes to its browser. */
export function useOpenFile() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const toast = useToastController();
  return ({ name, mimeType, signedURL = '' }: RepositoryEntity) => {
    if (hasPreview(mimeType)) {
      return push({ pathname: '/repository/file-preview', query: { uri: signedURL, name, mimeType } });
    }
    Linking.openURL(signedURL).catch(() =>
      toast.show(trimFileStr(name, 30), { message: LL.errors.serverTrouble(), preset: 'error' }),
    );
  };
}
