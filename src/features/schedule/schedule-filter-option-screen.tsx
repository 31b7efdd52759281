/*
 * Builds the form that filters and sorts the schedules. One controller holds the values: each
 * control shows its part of `filter` and reports a choice through `changeFilter`, while the
 * buttons of `FilterScreen` apply or reset the whole. The property that `fixed` names gets no row.
 */
import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';

import { FilterRow } from '@/features/filtering/filter-row';
import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { SiteFilter } from '@/features/filtering/site-filter';
import { SortChoices } from '@/features/filtering/sort-choices';
import { useI18nContext } from '@/i18n/i18n-context';
import { Separator } from '@/ui';

import { useFilterController } from './filter-controller';
import { useHasTeamAuditFilter } from './view-by';

/**
 * Taken from what the controller returns, so the types of both sections follow it. Applying and
 * resetting stay with the screen.
 */
type FilterProps = Pick<ReturnType<typeof useFilterController>, 'filter' | 'fixed' | 'changeFilter'>;

export function ScheduleFilterOptionScreen() {
  const { updateFilter, resetFilter, ...filterProps } = useFilterController();
  return (
    <FilterScreen onReset={resetFilter} onApply={updateFilter}>
      <FilterGroups {...filterProps} />
      <FilterSortBy {...filterProps} />
    </FilterScreen>
  );
}

/**
 * Each `onChange` passes an object with a single key, so `changeFilter` has to leave the other
 * fields as they are. The option ids are the values that reach the route, as in
 * `statuses=completed`; only the titles are translated.
 */
function FilterGroups({ filter, fixed, changeFilter }: FilterProps) {
  const { LL } = useI18nContext();
  // Single or team is offered only if this holds and `fixed` doesn't name `scheduleType`.
  const hasScheduleTypes = useHasTeamAuditFilter();
  const { status, type } = LL.schedule;
  // `filter` is renamed because the parameter already has that name, and `scheduleType` because
  // the last row uses it for the chosen value.
  const { filter: texts, scheduleType: auditType } = LL.schedule.filter;
  return (
    <FilterSection title={LL.common.filterBy()}>
      {fixed !== 'siteIds' && <SiteFilter value={filter.siteIds} onChange={(siteIds) => changeFilter({ siteIds })} />}
      {fixed !== 'statuses' && (
        <FilterRow
          label={texts.status()}
          title={texts.reportStatus()}
          subtitle={texts.statusDescription()}
          options={[
            { id: 'completed', title: status.completed() },
            { id: 'in-progress', title: status['in-progress']() },
            { id: 'not-started', title: status['not-started']() },
            { id: 'overdue', title: status.overdue() },
          ]}
          value={filter.statuses}
          onChange={(statuses) => changeFilter({ statuses })}
        />
      )}
      <FilterRow
        label={texts.reportType()}
        subtitle={texts.reportTypeDescription()}
        options={[
          { id: 'adhoc', title: type.adhoc() },
          { id: 'scheduled', title: type.scheduled() },
        ]}
        value={filter.types}
        onChange={(types) => changeFilter({ types })}
      />
      {hasScheduleTypes && fixed !== 'scheduleType' && (
        <FilterRow
          label={texts.scheduleType()}
          subtitle={texts.scheduleTypeDescription()}
          options={[
            { id: 'single', title: auditType.single() },
            { id: 'team', title: auditType.team() },
          ]}
          value={filter.scheduleType}
          onChange={(scheduleType) => changeFilter({ scheduleType })}
        />
      )}
    </FilterSection>
  );
}

/**
 * Field and direction are two separate choices, and each change names only its own. Inside the
 * `onChange` functions, `sortFields` and `sortDirections` are the new values and hide those from
 * `filter`. If nothing was chosen, applying gives `siteName` and `asc`, as the screen tests show.
 */
function FilterSortBy({ filter: { sortFields, sortDirections }, changeFilter }: FilterProps) {
  const { LL } = useI18nContext();
  const { sortField, sortOrder } = LL.schedule.filter;
  return (
    <FilterSection title={LL.common.sortBy()}>
      <SortChoices
        choices={[
          { value: 'siteName', label: sortField.siteName() },
          { value: 'status', label: sortField.status() },
          { value: 'type', label: sortField.type() },
        ]}
        value={sortFields}
        onChange={(sortFields) => changeFilter({ sortFields })}
      />
      <Separator />
      <SortChoices
        choices={[
          { value: 'asc', label: sortOrder.asc(), icon: <ArrowDown /> },
          { value: 'desc', label: sortOrder.desc(), icon: <ArrowUp /> },
        ]}
        value={sortDirections}
        onChange={(sortDirections) => changeFilter({ sortDirections })}
      />
    </FilterSection>
  );
}
