/*
 * Shows one day's schedule in one of two forms, picked by the chosen view: a grid of group cards
 * or a plain list of audits. Both draw on the same daily query and share their search, offline and
 * header props. An audit leads to confirmStartReport, a card to the filtered list of its group.
 */
import { type ComponentProps, useMemo } from 'react';

import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useScheduleParams } from '@/audits/schedules/schedule-screen-controller';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';

import { ScheduleCardItem } from './schedule-card-item';
import { getScheduleCards, type ScheduleCard } from './schedule-cards';
import { scheduleKey } from './schedule-key';
import { ScheduleListItem } from './schedule-list-item';
import { confirmStartReport } from './start-audit/start-sheet-state';
import { useAwaitedReports } from './use-awaited-reports';
import { useGroupsOfDay, useViewByController } from './view-by';

type Props = Pick<ComponentProps<typeof ScrollingList>, 'header' | 'bar' | 'title'>;

/** The audits of the chosen day, or a card for each of their groups. */
export function DailyScheduleList(top: Props) {
  const { LL } = useI18nContext();
  const { params } = useScheduleParams();
  const { viewBy } = useViewByController();
  // The time of the last data goes on to useAwaitedReports, so that hook sees each fresh answer.
  const query = scheduleListController.useDailyQuery();
  useAwaitedReports(query.dataUpdatedAt);
  const groups = useGroupsOfDay();
  const openGroup = useOpenGroup();
  const { notOnPhone, notOnPhoneDescription } = LL.schedule.schedule;
  // Built once for both forms, so they can't drift apart in anything but their items.
  const listProps = {
    ...top,
    isSearched: !!params.search,
    subject: JSON.stringify(params),
    query,
    state: scheduleListController.useListState(query),
    offlineTexts: { title: notOnPhone(), description: notOnPhoneDescription() },
  };

  // No cards at all means that the view isn't grouped. An empty array still counts as cards, so a
  // grouped view without groups stays a grid.
  const cards = useMemo(() => getScheduleCards(viewBy, groups ?? {}, LL), [viewBy, groups, LL]);
  // Both are the same component to React, so the header keeps its focus and what is being typed.
  if (cards) {
    // The place is part of the key because two groups may bear the same label: "North-0" and
    // "North-1".
    return (
      <ScrollingList
        {...listProps}
        items={cards}
        numColumns={2}
        keyExtractor={({ label }, place) => `${label}-${place}`}
        renderItem={({ item }) => <ScheduleCardItem card={item} onPress={openGroup} />}
      />
    );
  }
  // Before the groups are known the list is empty; the query passed along tells that apart from a
  // day without audits.
  return (
    <ScrollingList
      {...listProps}
      items={groups?.allSchedules ?? []}
      keyExtractor={scheduleKey}
      renderItem={({ item, index }) => (
        <ScheduleListItem schedule={item} onPress={confirmStartReport} hasLineAbove={index > 0} />
      )}
    />
  );
}

/** Opens the list of one group, for the same day and search. */
function useOpenGroup() {
  // Date and search come after the card's filter in the query, so they win should the filter have
  // the same names.
  const { push } = useRouter();
  const { date, search } = useScheduleParams().params;
  return ({ filter }: ScheduleCard) => push({ pathname: '/schedule/filtered', query: { ...filter, date, search } });
}
