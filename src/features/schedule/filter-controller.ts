/*
 * Keeps a draft of the schedule filter while it is being edited, and writes it to the route only
 * when it is applied. The draft starts from the route's parameters; updateFilter merges it back
 * into them, and resetFilter clears them. A filter set by a card stays as it was throughout the
 * editing.
 */
import { useState } from 'react';

import {
  ScheduleTabType,
  useScheduleParams,
  useScheduleTabController,
} from '@/audits/schedules/schedule-screen-controller';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';

/** What the filter screen edits, in the names of the schedule screens' parameters. */
export interface ScheduleFilter {
  siteIds: string[];
  statuses: string[];
  types: string[];
  scheduleType: string[];
  sortFields: string;
  sortDirections: string;
}

type Raw = string | string[] | undefined;

/**
 * Route parameters come as one text, several or none: "a" gives ["a"], ["a", "b"] stays, undefined
 * gives [].
 */
const listOf = (raw: Raw) => [raw ?? []].flat();
const textOf = (raw: Raw) => listOf(raw)[0];

/** A list that a card opened has the card's own filter. It can't be changed here, and goes with a reset. */
const filterOfCard = new Map<string | undefined, keyof ScheduleFilter>([
  ['location', 'siteIds'],
  ['status', 'statuses'],
  ['scheduleType', 'scheduleType'],
]);

/**
 * The keys have to be present with undefined: spread over the params, they overwrite the old
 * values, which an empty object would leave in place.
 */
const noFilter: Record<keyof ScheduleFilter | 'originViewBy', undefined> = {
  siteIds: undefined,
  statuses: undefined,
  types: undefined,
  scheduleType: undefined,
  sortFields: undefined,
  sortDirections: undefined,
  originViewBy: undefined,
};

export function useFilterController() {
  const { params } = useScheduleParams();
  const { activeTab } = useScheduleTabController();
  const { push, replace } = useRouter();
  // Read on the first render only; parameters that change later don't reach the draft.
  const [filter, setFilter] = useState<ScheduleFilter>(() => ({
    siteIds: listOf(params.siteIds),
    statuses: listOf(params.statuses),
    types: listOf(params.types),
    scheduleType: listOf(params.scheduleType),
    sortFields: textOf(params.sortFields) ?? 'siteName',
    sortDirections: textOf(params.sortDirections) ?? 'asc',
  }));

  // Opened by a "location" card, this is "siteIds". Without a known origin it is undefined, and
  // spreading kept adds nothing.
  const fixed = filterOfCard.get(textOf(params.originViewBy));
  const kept = fixed && { [fixed]: params[fixed] };

  return {
    filter,
    fixed,
    // Replaces whole fields: a new list takes the place of the old one.
    changeFilter: (changes: Partial<ScheduleFilter>) => setFilter((current) => ({ ...current, ...changes })),

    updateFilter() {
      // The order decides: the draft overrides the params, and the card's own filter overrides the
      // draft.
      const query = { ...params, ...filter, ...kept };
      if (activeTab === ScheduleTabType.ACTIVE_PERIOD) {
        replace({ pathname: ROUTE.schedules, query });
      } else {
        // The filtered list shows audits, never groups.
        push({ pathname: '/schedule/filtered', query: { ...query, viewBy: undefined } });
      }
    },

    // Parameters outside the filter, such as the search, are kept.
    resetFilter: () => replace({ pathname: ROUTE.schedules, query: { ...params, ...noFilter } }),
  };
}
