/*
 * Shows the chosen day as a heading, with a button that unfolds a calendar below it. One
 * controller holds the day, the fold, the visible date and the marks, and the parts here only read
 * and report to it. While the configuration loads, a spinner takes the place of the whole
 * calendar; while the marks load, only that of the days.
 */
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import { useMemo } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { AnimatePresence, Button, Calendar, color, Spinner, Title, XStack, YStack } from '@/ui';

import { useCalendarController } from './calendar-controller';

/** The chosen day, with a calendar that folds out to choose another one. */
export function ScheduleCalendar() {
  const { LL } = useI18nContext();
  // Offline, a press on the calendar button opens the notice instead, and the calendar stays
  // folded.
  const { runWithConnectivityCheck } = useConnectivity();
  const controller = useCalendarController();
  const { day, selectDate, isVisible, toggleIsVisible, calendarConfig, markedDates } = controller;
  const { isLoading, periodUnit, periodStart } = calendarConfig;
  // The calendar finds the chosen day by this text as a key, so 27 February 2026 has to become
  // `2026-02-27`.
  const text = day.format('YYYY-MM-DD');
  // Depends on the text and not on `day`, so another day object for the same date doesn't hand the
  // calendar a new `selected`.
  const selected = useMemo(() => ({ [text]: true }), [text]);

  return (
    <YStack px="$tw4">
      <XStack ai="center" jc="space-between" gap="$tw2">
        <Title flexShrink={1}>{day.format('dddd, D MMMM YYYY')}</Title>
        <Button
          variant="ghost"
          p="$tw3"
          mr={-12}
          aria-label={LL.issue.issues.issueDetails.datePicker()}
          aria-expanded={isVisible}
          onPress={runWithConnectivityCheck(toggleIsVisible)}
        >
          <CalendarDays size={20} color={isVisible ? color.primary : color.neutralGray700} />
        </Button>
      </XStack>
      <AnimatePresence>
        {isVisible && (
          <Calendar
            key="calendar"
            gap="$tw2"
            pb="$tw2"
            transition="quick"
            enterStyle={{ opacity: 0.3, y: -40 }}
            exitStyle={{ opacity: 0, y: -40 }}
          >
            {isLoading ? (
              <Spinner size="large" color="$primary" />
            ) : (
              <Calendar.Props
                selected={selected}
                onDayPress={selectDate}
                marked={markedDates.data}
                visibleDate={controller.visibleDate}
                onVisibleDateChange={controller.setVisibleDate}
                periodUnit={periodUnit}
                periodStart={periodStart}
              >
                {periodUnit === 'year' ? <Calendar.MonthNavigation /> : <Calendar.MonthLabel />}
                <Calendar.Header />
                <Days isLoading={markedDates.isLoading} isWeek={periodUnit === 'week'} />
              </Calendar.Props>
            )}
          </Calendar>
        )}
      </AnimatePresence>
    </YStack>
  );
}

/**
 * Only a period of a week gets the single row of days; every other unit gets the month.
 */
function Days({ isLoading, isWeek }: { isLoading: boolean; isWeek: boolean }) {
  if (isLoading) return <Spinner size="large" color="$primary" />;
  return isWeek ? <Calendar.Week /> : <Calendar.Month />;
}
