import { useAtom } from 'jotai';

import { RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
import { personalCell } from '@/services/stores/personal-cell';

/** One step of the way into folders. */
export interface RepositoryFolderLevel {
  id: string;
  /** Empty for a folder that a link has opened: its first page names it. */
  name: string;
}

const { MY_FILES, SHARED_WITH_ME, RECENT, STARRED, TRASH } = RepositoryListEnum;
export const repositoryTabs = [MY_FILES, SHARED_WITH_ME, RECENT, STARRED, TRASH] as const;
export type RepositoryTab = (typeof repositoryTabs)[number];

interface Place {
  tab: RepositoryTab;
  /** The open folder comes last. */
  folders: readonly RepositoryFolderLevel[];
}

const placeAtom = personalCell<Place>({ tab: MY_FILES, folders: [] });
const searchAtom = personalCell('');

const sortFields: Record<RepositoryTab, RepositorySortByOptionsEnum> = {
  myFiles: RepositorySortByOptionsEnum.LAST_MODIFIED,
  sharedWithMe: RepositorySortByOptionsEnum.SHARED_DATE,
  recent: RepositorySortByOptionsEnum.LAST_MODIFIED,
  starred: RepositorySortByOptionsEnum.LAST_MODIFIED,
  trash: RepositorySortByOptionsEnum.TRASHED_DATE,
};

/** Where the person is in the file repository. Both of its routes show the same place. */
export function useRepositoryPlace() {
  const [{ tab, folders }, setPlace] = useAtom(placeAtom);
  const [search, setSearch] = useAtom(searchAtom);
  const folder = folders.at(-1);
  return {
    tab,
    folders,
    search,
    setSearch,
    openTab: (tab: RepositoryTab) => setPlace({ tab, folders: [] }),
    openFolder: (level: RepositoryFolderLevel) => setPlace({ tab, folders: [...folders, level] }),
    /** Back to the first so many levels. */
    goBack: (levels: number) => setPlace({ tab, folders: folders.slice(0, levels) }),
    /** Of a link, wherever the person was. */
    openLinked: (id: string) => setPlace({ tab: MY_FILES, folders: [{ id, name: '' }] }),
    /** What the list is asked by. Inside a folder nothing is searched. */
    query: {
      list: folder ? RepositoryListEnum.FOLDER : tab,
      sortBy: sortFields[tab],
      sortType: 'desc' as const,
      ...(folder ? { parentID: folder.id } : search ? { qSearch: search } : {}),
    },
  };
}
