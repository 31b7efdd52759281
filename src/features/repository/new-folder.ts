import { RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { toEarliestServerTime } from '@/services/firebase/server-time';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { makeOnce } from '@/services/session/attempts';
import { useToastController } from '@/ui';

import { addListed } from './repository-queries';
import { type RepositoryEntity, repositoryRepository } from './repository-repository';

/** Gives the new folder, and an earlier one whose reply had got lost. */
export async function createFolder(name: string, parentID: string): Promise<RepositoryEntity[]> {
  const { result, isEarlier } = await makeOnce({
    name: `new-folder/${parentID}`,
    content: name,
    send: ({ id, content }) => repositoryRepository.createFolder(content, parentID, id),
    find: async ({ content, begunAt }) => {
      const start = await toEarliestServerTime(begunAt);
      const { folders = [] } = await repositoryRepository.getRepositoryItems({
        ...(parentID ? { list: RepositoryListEnum.FOLDER, parentID } : { list: RepositoryListEnum.MY_FILES }),
        sortBy: RepositorySortByOptionsEnum.LAST_MODIFIED,
        sortType: 'desc',
        page: 1,
      });
      const found = folders.filter(
        (one) => one.name === content && start.isBefore(one.lastModified ?? one.updatedAt ?? null),
      );
      return found.length > 0 ? found : undefined;
    },
  });
  return isEarlier ? [...result, ...(await createFolder(name, parentID))] : result;
}

/** Creates a folder in the one that is open, or at the top. */
export function useCreateFolder(parentID: string) {
  const toast = useToastController();
  const { LL } = useI18nContext();
  return useSingleMutation({
    mutationKey: ['create-folder', parentID],
    mutationFn: (name: string) => createFolder(name, parentID),
    onSuccess: (folders, fileName) => {
      toast.show(LL.repository.newFolderModal.success({ fileName }));
      addListed(folders, parentID);
    },
  });
}
