import { Kind } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { copyText } from '@/platform/clipboard';
import { envConfig } from '@/services/env-config';
import { useToastController } from '@/ui';

import { type RepositoryEntity } from './repository-repository';
import { trimFileStr } from './trim-names';

/** A folder opens for those with whom it is shared, a file for everybody until its address ends. */
const linkTo = ({ entityID, kind, signedURL = '' }: RepositoryEntity) =>
  kind === Kind.FOLDER ? `${envConfig.webAdminUrl}/repository?folderID=${encodeURIComponent(entityID)}` : signedURL;

export function useCopyLink() {
  const { success, failed } = useI18nContext().LL.repository.copyLinkToast;
  const toast = useToastController();
  return async (entity: RepositoryEntity) => {
    const message = trimFileStr(entity.name, 30);
    try {
      const link = linkTo(entity);
      if (!link) throw new Error('The file has no address');
      await copyText(link);
      toast.show(success(), { message, preset: 'success' });
    } catch {
      toast.show(failed(), { message, preset: 'error' });
    }
  };
}
