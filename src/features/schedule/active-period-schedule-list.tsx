/*
 * Shows the audits of a period as one flat list in which each day is a row, followed by its audits
 * while it is open. The sections come from the query and the open days from a state of their own,
 * both through scheduleListController; entriesOf joins them. Pressing a day calls the section's
 * onPress with the wanted state, and the rows follow once the open state changes. Pressing an
 * audit goes to confirmStartReport.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { type ComponentProps, useMemo } from 'react';

import { type ActivePeriodSection } from '@/audits/schedules/active-period-section';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useScheduleParams } from '@/audits/schedules/schedule-screen-controller';
import { dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useI18nContext } from '@/i18n/i18n-context';
import { Caption, color, ListItem, Text, YStack } from '@/ui';

import { scheduleKey } from './schedule-key';
import { ScheduleListItem } from './schedule-list-item';
import { confirmStartReport } from './start-audit/start-sheet-state';

/** A day, or an audit of an open day. */
type Entry = { section: ActivePeriodSection; isOpen: boolean } | { schedule: SiteScheduleDetail; key: string };

type Props = Pick<ComponentProps<typeof ScrollingList>, 'header' | 'bar'>;

/** The audits of the present period, day by day. */
export function ActivePeriodScheduleList(top: Props) {
  const { params } = useScheduleParams();
  const query = scheduleListController.useActivePeriodSectionQuery();
  const [openDays] = scheduleListController.useActivePeriodSectionOpenState();

  // Undefined until the query has data, and then the list gets no entries rather than failing.
  const sections = query.data?.sections;
  const entries = useMemo(
    () => (sections ?? []).flatMap((section) => entriesOf(section, openDays)),
    [sections, openDays],
  );
  // As text, equal params give an equal subject even when the object is a new one. The item types
  // tell the two kinds of row apart, so that a day's view isn't reused for an audit.
  return (
    <ScrollingList
      {...top}
      isSearched={!!params.search}
      subject={JSON.stringify(params)}
      query={query}
      state={scheduleListController.useListState(query)}
      items={entries}
      getItemType={(entry) => ('section' in entry ? 'day' : 'schedule')}
      keyExtractor={(entry) => ('section' in entry ? entry.section.title : entry.key)}
      renderItem={({ item }) =>
        'section' in item ? (
          <SectionHeader {...item} />
        ) : (
          <ScheduleListItem schedule={item.schedule} onPress={confirmStartReport} hasLineAbove />
        )
      }
    />
  );
}

/**
 * Gives the day itself first, then its audits if it is open: a day with 3 audits makes 4 entries
 * when open and 1 when closed.
 */
function entriesOf(section: ActivePeriodSection, openDays: Record<string, boolean>): Entry[] {
  // A day that has no entry in the record counts as closed.
  const isOpen = openDays[section.title] ?? false;
  const rows = isOpen ? section.data : [];
  // The place is counted within the day, not within the whole list, so opening an earlier day
  // leaves the key arguments of later audits as they were.
  return [{ section, isOpen }, ...rows.map((schedule, place) => ({ schedule, key: scheduleKey(schedule, place) }))];
}

/**
 * The title is both the date to show and the name under which the open state is looked up, so it
 * must be unique among the sections.
 */
function SectionHeader({ section, isOpen }: { section: ActivePeriodSection; isOpen: boolean }) {
  const { LL } = useI18nContext();
  const { index, title, data, totalCompleted, onPress } = section;
  const Chevron = isOpen ? ChevronDown : ChevronUp;
  // The first day has no line above it. The count changes colour while audits are left: 2/5 stands
  // out, 5/5 doesn't. It counts data, so it is right for a closed day too.
  return (
    <ListItem
      py="$tw3"
      borderTopWidth={index > 0 ? 1 : 0}
      boc="$primary100"
      aria-expanded={isOpen}
      onPress={() => onPress(!isOpen)}
    >
      <YStack f={1}>
        <Text bold color="$primary">
          {dayjs(title).format('D MMM YYYY')}
        </Text>
        <Caption fontWeight="$regular" color="$neutralGray800">
          {LL.schedule.schedule.reportsCompleted()}:{' '}
          <Caption color={totalCompleted < data.length ? '$secondary900' : '$neutralGray800'}>
            {totalCompleted}/{data.length}
          </Caption>
        </Caption>
      </YStack>
      <Chevron size={20} color={color.neutralGray800} />
    </ListItem>
  );
}
