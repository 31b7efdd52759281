/*
 * Draws one schedule as a card with its status, progress, rhythm and next step, and makes the card
 * a button while there is something to do. The time comes from `useMinute`, so the card follows
 * the clock without being touched. The offer drives progress, action text and pressing, while the
 * coloured word comes from the schedule's status. `Tag` and `getProgress` serve the sheet too, so
 * both look alike.
 */
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import Clock from 'lucide-react-native/icons/clock';
import Globe from 'lucide-react-native/icons/globe';
import Repeat from 'lucide-react-native/icons/repeat';
import { type ReactElement } from 'react';

import { useMinute } from '@/audits/schedules/use-today';
import { dayjs } from '@/domain/dates';
import { getScheduleStatusEnum, getStockOffer, type SKUSchedule, type StockOffer } from '@/domain/stock-schedule';
import { useI18nContext } from '@/i18n/i18n-context';
import { Caption, Card, color, ProgressBar, styled, Text, XStack, YStack } from '@/ui';

import {
  getActionText,
  getCountsText,
  getRoutineText,
  getStatusLook,
  getTimeText,
  getZoneText,
} from './schedule-texts';

/** A label in a coloured frame, that nobody can press. */
export const Tag = styled(Caption, {
  paddingHorizontal: '$tw2',
  paddingVertical: '$tw0.5',
  borderRadius: '$tw2',
  backgroundColor: '$primary50',
  color: '$primary700',
});

/**
 * In percent: a finished audit is full, one under way has its own progress, and the other offers
 * count as 0, also when their time has passed.
 */
export const getProgress = (offer: StockOffer): number => {
  if (offer.kind === 'done') return 100;
  return offer.kind === 'continue' ? offer.progress : 0;
};

function Detail({ icon, children }: { icon: ReactElement; children: string }) {
  return (
    <XStack ai="center" gap="$tw2">
      {icon}
      <Text caption gray f={1} ta="left">
        {children}
      </Text>
    </XStack>
  );
}

interface Props {
  schedule: SKUSchedule;
  /**
   * Reaches the card only while the offer is 'continue' or 'check-in', so a caller needn't check
   * for that itself.
   */
  onPress: () => void;
}

/** One of a site's stock audits. It can be pressed while there is something to do. */
export function ScheduleListItem({ schedule, onPress }: Props) {
  const { LL } = useI18nContext();
  // The same moment goes into the offer and the status, so that they can't fall on different sides
  // of a deadline.
  const now = dayjs(useMinute());
  const offer = getStockOffer(schedule, now);
  // Role, label and press handler are spread onto the card together or not at all, so a screen
  // reader meets no button that does nothing. The label drops the arrow: "Continue >" is read as
  // "Bar, Continue".
  const isOpen = offer.kind === 'continue' || offer.kind === 'check-in';
  const status = getStatusLook(getScheduleStatusEnum(schedule, now), schedule, LL);
  // May be an empty string, hence the `!!` below: React Native wants strings inside a text
  // element, and `false` draws nothing.
  const counts = getCountsText(schedule);
  // A daily schedule gets no routine line further down, since its frequency tag already says as
  // much.
  const { frequency } = schedule.scheduleDetails;
  const texts = LL.inventory.schedules;
  const icon = { size: 16, color: color.neutralGray600 };
  return (
    <Card
      elevate
      mx="$tw4"
      my="$tw2"
      gap="$tw2"
      {...(isOpen && {
        role: 'button',
        tabIndex: 0,
        cursor: 'pointer',
        'aria-label': `${schedule.name}, ${getActionText(offer, LL).replace(' >', '')}`,
        pressStyle: { backgroundColor: '$primary50' },
        onPress,
      })}
    >
      <XStack ai="center" gap="$tw2">
        <CalendarDays {...icon} />
        <Text caption f={1} ta="left">
          {LL.schedule.type[schedule.stockAuditType]()}
        </Text>
        {!!counts && (
          <Tag bg="$neutralGray200" color="$neutralGray800">
            {counts}
          </Tag>
        )}
        <Text caption bold color={status.color}>
          {status.text}
        </Text>
      </XStack>
      <ProgressBar progress={getProgress(offer)} aria-label={texts.scheduleProgress()} />
      <XStack gap="$tw2">
        <Tag>{texts.frequency[frequency]()}</Tag>
        <Tag>{texts.type[schedule.scheduleType]()}</Tag>
      </XStack>
      <Text bold ta="left">
        {schedule.name}
      </Text>
      <YStack gap="$tw1">
        {frequency !== 'daily' && <Detail icon={<Repeat {...icon} />}>{getRoutineText(schedule, LL)}</Detail>}
        <Detail icon={<Clock {...icon} />}>{getTimeText(schedule, LL)}</Detail>
        <Detail icon={<Globe {...icon} />}>{getZoneText(schedule)}</Detail>
      </YStack>
      <Text caption bold ta="right" color={isOpen ? '$primary' : '$neutralGray600'}>
        {getActionText(offer, LL)}
      </Text>
    </Card>
  );
}
