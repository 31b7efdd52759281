import { useAtom } from 'jotai';

import { RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** One step of the way into folders. */
export interface RepositoryFolderLevel {
  id: string;
  /** Empty for a folder that a link has opened: its first page names it. */
  name: string;
}

/** Only a link leads to "search", which looks through all that the person may open. */
export type RepositoryTab = Exclude<RepositoryListEnum, typeof RepositoryListEnum.FOLDER>;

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
  search: RepositorySortByOptionsEnum.MOST_RELEVANT,
};

const placeAtom = personalCell<Place>({ tab: RepositoryListEnum.MY_FILES, folders: [] });
const searchAtom = personalCell('');
export const repositoryFiltersAtom = personalCell<RepositoryFilters>({});
export const repositorySortAtom = personalCell<RepositorySort>({ sortBy: sortFields.myFiles, sortType: 'desc' });
export const repositoryViewAtom = personalCell<'list' | 'tile'>('list');

/** Back to the top of the person's own files. How they are filtered, and sorted if that fits them, stays. */
export function leavePlace(): void {
  const { tab } = rootStateStore.get(placeAtom);
  rootStateStore.set(placeAtom, { tab: RepositoryListEnum.MY_FILES, folders: [] });
  rootStateStore.set(searchAtom, '');
  if (tab !== RepositoryListEnum.MY_FILES) {
    rootStateStore.set(repositorySortAtom, (sort) => ({ ...sort, sortBy: sortFields.myFiles }));
  }
}

export interface RepositoryLink extends RepositoryFilters {
  tab?: RepositoryTab;
  folderID?: string;
  search?: string;
}

/** What an address asks for. Whatever else it holds is no filter. */
export function readLink(query: Readonly<Record<string, string | string[] | undefined>>): RepositoryLink {
  const listOf = (name: string) => [query[name] ?? []].flat().filter(Boolean);
  const textOf = (name: string) => listOf(name)[0];
  const tabs = Object.keys(sortFields) as RepositoryTab[];
  const link: RepositoryLink = {
    tab: tabs.find((tab) => tab === textOf('tab')),
    folderID: textOf('folderID'),
    search: textOf('search'),
    qFileType: listOf('qFileType'),
    qUser: listOf('qUser'),
    qStartDate: textOf('qStartDate'),
    qEndDate: textOf('qEndDate'),
  };
  return Object.fromEntries(Object.entries(link).filter(([, value]) => value?.length));
}

/** Where the person is in the file repository. Both of its routes show the same place. */
export function useRepositoryPlace() {
  const [{ tab, folders }, setPlace] = useAtom(placeAtom);
  const [search, setSearch] = useAtom(searchAtom);
  const [filters, setFilters] = useAtom(repositoryFiltersAtom);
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
    /** Wherever the person was. */
    openLink({ tab = RepositoryListEnum.MY_FILES, folderID, search = '', ...linked }: RepositoryLink) {
      open({ tab, folders: folderID ? [{ id: folderID, name: '' }] : [] });
      setSearch(search);
      if (Object.keys(linked).length > 0) setFilters(linked);
    },
    /** What the list is asked by. Inside a folder nothing is searched. */
    query: {
      list: folder ? RepositoryListEnum.FOLDER : tab,
      ...sort,
      ...Object.fromEntries(Object.entries(filters).filter(([, value]) => value?.length)),
      ...(folder ? { parentID: folder.id } : search ? { qSearch: search } : {}),
    },
  };
}
