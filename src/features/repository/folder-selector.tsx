import { useI18nContext } from '@/i18n/i18n-context';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { SingleSelector } from '@/ui/single-selector';

import { repositoryQueryKey } from './repository-queries';
import { repositoryRepository } from './repository-repository';

export interface TargetFolder {
  /** Empty for the top. */
  id: string;
  title: string;
}

interface Props {
  title: string;
  isPending: boolean;
  onSelect: (folder: TargetFolder) => void;
  onClose: () => void;
}

/** Chooses where something is moved to. */
export function FolderSelector({ title, isPending, onSelect, onClose }: Props) {
  const { LL } = useI18nContext();
  const folders = useQuery({
    queryKey: repositoryQueryKey.GET_REPOSITORY_FOLDERS,
    queryFn: () => repositoryRepository.getRepositoryFolderList(),
    // Folders come and go: an old list would offer one that is in the trash.
    gcTime: 0,
    staleTime: 0,
  });
  const state = useListState(folders);
  const targets = (folders.data ?? []).map(({ entityID, name }) => ({ id: entityID, title: name, keywords: entityID }));
  return (
    <SingleSelector
      data={[{ id: '', title: LL.repository.tab.myFiles(), isAlwaysShown: true }, ...targets]}
      state={isPending ? 'loading' : state === 'offline' ? 'failed' : state}
      isRefreshing={folders.isRefetching}
      onRefresh={() => void folders.refetch()}
      isSheetOpen
      onSheetOpenChange={onClose}
      // It stays until the server has accepted the move.
      setIsSheetOpen={() => {}}
      onSelectItem={onSelect}
      sheetHeaderTitle={title}
      searchPlaceHolder={LL.common.search()}
    />
  );
}
