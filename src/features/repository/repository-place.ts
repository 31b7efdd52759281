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

export interface RepositoryFilters {
  qFileType?: string[];
  /** Owners. */
  qUser?: string[];
  /** Days, "YYYY-MM-DD". */
  qStartDate?: string;
  qEndDate?: string;
}

export interface RepositorySort {
  sortBy: RepositorySortByOptionsEnum;
  sortType: 'asc' | 'desc';
}

const sortFields: Record<RepositoryTab, RepositorySortByOptionsEnum> = {
  myFiles: RepositorySortByOptionsEnum.LAST_MODIFIED,
  sharedWithMe: RepositorySortByOptionsEnum.SHARED_DATE,
  recent: RepositorySortByOptionsEnum.LAST_MODIFIED,
  starred: RepositorySortByOptionsEnum.LAST_MODIFIED,
  trash: RepositorySortByOptionsEnum.TRASHED_DATE,
};

const placeAtom = personalCell<Place>({ tab: MY_FILES, folders: [] });
const searchAtom = personalCell('');
export const repositoryFiltersAtom = personalCell<RepositoryFilters>({});
export const repositorySortAtom = personalCell<RepositorySort>({ sortBy: sortFields.myFiles, sortType: 'desc' });
export const repositoryViewAtom = personalCell<'list' | 'tile'>('list');

/** Where the person is in the file repository. Both of its routes show the same place. */
export function useRepositoryPlace() {
  const [{ tab, folders }, setPlace] = useAtom(placeAtom);
  const [search, setSearch] = useAtom(searchAtom);
  const [filters] = useAtom(repositoryFiltersAtom);
  const [sort, setSort] = useAtom(repositorySortAtom);
  const folder = folders.at(-1);
  const open = (place: Place) => {
    setPlace(place);
    // Each tab has a field of its own to sort by. The direction stays.
    if (place.tab !== tab || place.folders.length === 0) setSort({ ...sort, sortBy: sortFields[place.tab] });
  };
  return {
    tab,
    folders,
    search,
    setSearch,
    openTab: (next: RepositoryTab) => open({ tab: next, folders: [] }),
    openFolder: (level: RepositoryFolderLevel) => setPlace({ tab, folders: [...folders, level] }),
    /** Back to the first so many levels. */
    goBack: (levels: number) => setPlace({ tab, folders: folders.slice(0, levels) }),
    /** Of a link, wherever the person was. */
    openLinked: (id: string) => open({ tab: MY_FILES, folders: [{ id, name: '' }] }),
    /** What the list is asked by. Inside a folder nothing is searched. */
    query: {
      list: folder ? RepositoryListEnum.FOLDER : tab,
      ...sort,
      ...Object.fromEntries(Object.entries(filters).filter(([, value]) => value?.length)),
      ...(folder ? { parentID: folder.id } : search ? { qSearch: search } : {}),
    },
  };
}
