import { useAtom } from 'jotai';
import { RESET } from 'jotai/utils';
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';

import { RepositorySortByOptionsEnum } from '@/domain/file-repository';
import { DateFilterRow } from '@/features/filtering/date-filter-row';
import { FilterRow } from '@/features/filtering/filter-row';
import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { UserFilter } from '@/features/filtering/look-up-filters';
import { SortChoices } from '@/features/filtering/sort-choices';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';

import {
  type RepositoryFilters,
  repositoryFiltersAtom,
  type RepositorySort,
  repositorySortAtom,
} from './repository-place';

const { NAME, LAST_MODIFIED, LAST_MODIFIED_BY_ME, LAST_OPENED_BY_ME } = RepositorySortByOptionsEnum;

/** Each choice holds at once, however the screen is left. */
export function RepoFilterOptionScreen() {
  const { common, repository, schedule } = useI18nContext().LL;
  const texts = repository.filter;
  const { back } = useRouter();
  const [filters, setFilters] = useAtom(repositoryFiltersAtom);
  const [sort, setSort] = useAtom(repositorySortAtom);
  const filter = (changes: RepositoryFilters) => setFilters({ ...filters, ...changes });

  return (
    <FilterScreen
      onApply={back}
      onReset={() => {
        setFilters(RESET);
        setSort({ sortBy: NAME, sortType: 'desc' });
        back();
      }}
    >
      <FilterSection title={common.filterBy()}>
        <FilterRow
          label={texts.fileType()}
          subtitle={texts.fileTypeFilter()}
          options={[
            { id: 'image', title: texts.image() },
            { id: 'video', title: texts.video() },
            { id: 'document', title: texts.document() },
          ]}
          value={filters.qFileType ?? []}
          onChange={(qFileType) => filter({ qFileType })}
        />
        <UserFilter
          label={texts.user()}
          subtitle={texts.userFilter()}
          searchPlaceHolder={common.search()}
          value={filters.qUser ?? []}
          onChange={(qUser) => filter({ qUser })}
        />
        <DateFilterRow
          label={texts.dateRange()}
          value={{ startDate: filters.qStartDate, endDate: filters.qEndDate }}
          onChange={({ startDate, endDate }) =>
            // One picked day has no end.
            filter({ qStartDate: startDate ?? undefined, qEndDate: endDate ?? startDate ?? undefined })
          }
        />
      </FilterSection>
      <FilterSection title={common.sortBy()}>
        <SortChoices
          choices={[
            { value: NAME, label: texts.name() },
            { value: LAST_MODIFIED, label: texts.lastModified() },
            { value: LAST_MODIFIED_BY_ME, label: texts.lastModifiedByMe() },
            { value: LAST_OPENED_BY_ME, label: texts.lastOpenedByMe() },
          ]}
          value={sort.sortBy}
          onChange={(sortBy) => setSort({ ...sort, sortBy: sortBy as RepositorySort['sortBy'] })}
        />
        <SortChoices
          choices={[
            { value: 'asc', label: schedule.filter.sortOrder.asc(), icon: <ArrowDown /> },
            { value: 'desc', label: schedule.filter.sortOrder.desc(), icon: <ArrowUp /> },
          ]}
          value={sort.sortType}
          onChange={(sortType) => setSort({ ...sort, sortType: sortType as RepositorySort['sortType'] })}
        />
      </FilterSection>
    </FilterScreen>
  );
}
