import { useState } from 'react';

import { DateFilterRow } from '@/features/filtering/date-filter-row';
import { FilterScreen, FilterSection } from '@/features/filtering/filter-screen';
import { LookUpFilter } from '@/features/filtering/look-up-filters';
import { SiteFilter } from '@/features/filtering/site-filter';
import { SortChoices } from '@/features/filtering/sort-choices';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAllWithDataVisibilityQuery } from '@/services/look-ups/users';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { type ServerUser } from '@/services/users/authed-user';
import { useIsAuditor } from '@/services/users/use-is-auditor';

import { datesQuery, type ReportParams, useReportParams } from './report-params';

/** Edits what the report list shows. It gets that with "Apply", without the text that was searched for. */
export function ReportFilterOptionScreen() {
  const { LL } = useI18nContext();
  const { replace } = useRouter();
  const { params, today } = useReportParams();
  const [changes, setChanges] = useState<Partial<ReportParams>>({});
  const change = (next: Partial<ReportParams>) => setChanges({ ...changes, ...next });
  const filter = { ...params, ...changes };
  const { sortType, groupBy, sites, auditors } = filter;
  const { sortField, filter: texts } = LL.report.filter;

  const apply = () =>
    replace({ pathname: ROUTE.reports, query: { ...datesQuery(filter, today), sortType, groupBy, sites, auditors } });
  return (
    <FilterScreen backID="report-filter-back-btn" onReset={() => replace(ROUTE.reports)} onApply={apply}>
      <FilterSection title={LL.common.filterBy()}>
        {!useIsAuditor() && <AuditorFilter value={auditors} onChange={(auditors) => change({ auditors })} />}
        <SiteFilter value={sites} onChange={(sites) => change({ sites })} />
        <DateFilterRow
          label={texts.date()}
          value={datesQuery(filter, today)}
          onChange={({ startDate, endDate }) =>
            // One picked day has no end.
            change({ startDate: startDate || today, endDate: endDate || startDate || today })
          }
        />
      </FilterSection>
      <FilterSection title={LL.common.sortBy()}>
        <SortChoices
          choices={[
            { value: 'asc', label: sortField.oldestDate() },
            { value: 'desc', label: sortField.newestDate() },
          ]}
          value={sortType}
          onChange={(sortType) => change({ sortType: sortType === 'asc' ? 'asc' : 'desc' })}
        />
      </FilterSection>
    </FilterScreen>
  );
}

const auditorOption = ({ userID, displayName, email, username }: ServerUser & { username?: string }) => ({
  id: userID,
  title: displayName,
  description: email || username,
});

function AuditorFilter(props: { value: string[]; onChange: (userIDs: string[]) => void }) {
  const texts = useI18nContext().LL.schedule.filter.filter;
  return (
    <LookUpFilter
      {...props}
      label={texts.auditor()}
      subtitle={texts.auditorDescription()}
      searchPlaceHolder={texts.searchForAuditorName()}
      query={useAllWithDataVisibilityQuery()}
      toOption={auditorOption}
    />
  );
}
