import { useCallback, useMemo, useState } from 'react';
import { ScrollView, VisuallyHidden, YStack } from 'tamagui';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { Calendar } from './calendar';
import { type DateRange, useCustomDateController } from './date-options';
import { Sheet } from './sheet';
import { useCustomDeviceDimensions } from './use-custom-device-dimensions';

interface Props {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  onSave: (range: DateRange) => void;
  /** The range in force; by default the custom one that was chosen last. */
  value?: DateRange;
}

function daysOf({ startDate, endDate }: DateRange) {
  const days: Record<string, boolean> = {};
  for (let day = startDate; day && day <= (endDate ?? startDate ?? '');) {
    days[day] = true;
    day = dayjs(day).add(1, 'day').format('YYYY-MM-DD');
  }
  return days;
}

/** The second press ends the range unless it lies before the first one; any other press begins a new range. */
function extend({ startDate, endDate }: DateRange, day: string): DateRange {
  return startDate && !endDate && day >= startDate ? { startDate, endDate: day } : { startDate: day, endDate: null };
}

/** A range of days, drawn on a calendar. */
export function CustomDateSheet({ open, onOpenChange, onSave, value }: Props) {
  const { LL } = useI18nContext();
  const { isTablet, isLandscape } = useCustomDeviceDimensions();
  const { customDate, setCustomDate } = useCustomDateController();
  const [range, setRange] = useState(customDate);
  const [visibleDate, setVisibleDate] = useState(() => new Date());
  const selected = useMemo(() => daysOf(range), [range]);

  const [wasOpen, setWasOpen] = useState(false);
  if (open !== wasOpen) {
    setWasOpen(open);
    const present = value ?? customDate;
    setRange(present);
    setVisibleDate(present.startDate ? dayjs(present.startDate).toDate() : new Date());
  }

  const chooseDay = useCallback((date: Date) => {
    setRange((current) => extend(current, dayjs(date).format('YYYY-MM-DD')));
  }, []);

  const chooseToday = () => {
    const now = new Date();
    const today = dayjs(now).format('YYYY-MM-DD');
    setRange({ startDate: today, endDate: today });
    setVisibleDate(now);
  };

  const save = () => {
    setCustomDate(range);
    onSave(range);
    onOpenChange(false);
  };

  return (
    <Sheet
      modal
      disableDrag
      unmountChildrenWhenHidden
      open={open}
      onOpenChange={onOpenChange}
      snapPoints={[isTablet && isLandscape ? 90 : 65]}
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        <Calendar.Props
          periodUnit="month"
          periodStart={1}
          visibleDate={visibleDate}
          selected={selected}
          onDayPress={chooseDay}
        >
          <Sheet.Header ai="center" jc="flex-end">
            <VisuallyHidden>
              <Sheet.Title>{LL.schedule.schedule.period.customDate()}</Sheet.Title>
            </VisuallyHidden>
            {/* Close together, so that on a small phone the arrow stays clear of the close button. */}
            <Calendar.MonthNavigation pos="absolute" l={0} r={0} gap="$tw1" />
            <Sheet.CloseButton />
          </Sheet.Header>
          <ScrollView f={1}>
            <YStack px="$tw4" gap="$tw2">
              <Calendar.Header />
              <Calendar.Month />
            </YStack>
          </ScrollView>
          <Sheet.Footer p="$tw4">
            <Button f={1} variant="outlined" onPress={chooseToday}>
              {LL.report.filter.viewBy.today()}
            </Button>
            <Button f={1} onPress={save}>
              {LL.common.save()}
            </Button>
          </Sheet.Footer>
        </Calendar.Props>
      </Sheet.Frame>
    </Sheet>
  );
}
