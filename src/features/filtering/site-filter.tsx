/*
 * Turns the sites of the server into options for a filter row, and gives the row its words from
 * the schedule texts. The chosen ids stay with the caller, through `value` and `onChange`.
 */
import { useMemo } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useAllSiteQuery } from '@/services/look-ups/sites';

import { FilterRow } from './filter-row';

interface Props {
  /** The subtitle of the sheet, if another than that of the schedules. */
  subtitle?: string;
  value: readonly string[];
  onChange: (siteIDs: string[]) => void;
}

/** Chooses among all sites of the organisation. */
export function SiteFilter({ subtitle, ...props }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.filter.filter;
  const query = useAllSiteQuery();
  // An empty address counts as none: a site "Kiosk" with address "" is described as "Kiosk". The
  // location goes into the keywords, so a search can find a site by it.
  const options = useMemo(
    () =>
      query.data?.map(({ siteID, name, address, locationName }) => ({
        id: siteID,
        title: name,
        description: address || name,
        keywords: locationName,
      })),
    [query.data],
  );
  return (
    <FilterRow
      {...props}
      label={texts.site()}
      subtitle={subtitle ?? texts.siteDescription()}
      searchPlaceHolder={texts.searchForSiteName()}
      query={query}
      options={options}
    />
  );
}
