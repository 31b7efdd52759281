/*
 * Keeps a draft of a day and a time of day in local state and hands it over as one UTC instant on
 * save. An effect fills the draft from `value`, or fills only its time from the default when
 * `value` holds no date. The month view then changes the day, and the wheels change hours and
 * minutes; both work on the same draft, so switching between them loses nothing. `isTimeShown`
 * picks the view and also decides the second argument of `onSave`.
 */
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getTokenValue, ScrollView, XStack, YStack } from 'tamagui';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { Calendar } from './calendar';
import { Sheet } from './sheet';
import { useSpokenNames } from './spoken-names';
import { TimePicker } from './time-picker';
import { useCustomDeviceDimensions } from './use-custom-device-dimensions';

/** The time of day that the sheet proposes when there is no value. */
export const DefaultTimeType = { NOW: 'now', START: 'start', END: 'end' } as const;
export type DefaultTimeType = (typeof DefaultTimeType)[keyof typeof DefaultTimeType];

/** Hours and minutes. */
export function getDefaultTime(type: DefaultTimeType): [string, string] {
  // The parts are padded strings, as `format` gives them, so a caller that calculates with them
  // converts first: '00' becomes 0. `NOW` is handled by the default branch.
  switch (type) {
    case DefaultTimeType.START:
      return ['00', '00'];
    case DefaultTimeType.END:
      return ['23', '59'];
    default:
      return [dayjs().format('HH'), dayjs().format('mm')];
  }
}

interface Props {
  open: boolean;
  /**
   * The sheet doesn't close by itself: the owner has to pass the new state back as `open`.
   */
  onOpenChange: (isOpen: boolean) => void;
  /** Gets the chosen time, ISO 8601 in UTC, and whether it was saved without going to the wheels. */
  onSave: (dateTime: string, isSavedFromDateView: boolean) => void;
  /** A date or date-time; "N/A" proposes the present time, "" is none. */
  value: string;
  /** Earlier days can't be chosen. */
  enableAfter?: Date;
  /**
   * Counts only when `value` holds no valid date. Without it the time stays as it was, at first
   * 00:00.
   */
  defaultTimeType?: DefaultTimeType;
}

/** The sheet's header and footer. They must stay in sight on a phone that is held sideways. */
const heightAroundMonth = 200;

/** Asks for a day and, if wanted, for a time of day. */
export function CustomDateTimeSheet({ open, onOpenChange, onSave, value, enableAfter, defaultTimeType }: Props) {
  const { LL } = useI18nContext();
  const names = useSpokenNames();
  const { height } = useCustomDeviceDimensions();
  const { bottom } = useSafeAreaInsets();
  // The local day as YYYY-MM-DD, empty until one is chosen. While it is empty, both buttons under
  // the month are disabled.
  const [day, setDay] = useState('');
  const [hours, setHours] = useState(0);
  const [minutes, setMinutes] = useState(0);
  const [isTimeShown, setIsTimeShown] = useState(false);

  // Depends on `open` too, so a draft that was left without saving gives way to `value` again, if
  // that holds a date.
  useEffect(() => {
    // `dayjs(undefined)` would be the present time, but `dayjs(null)` is invalid. So an empty
    // value becomes null and goes on to the default time.
    const time = value === 'N/A' ? dayjs() : dayjs(value || null);
    if (time.isValid()) {
      setDay(time.format('YYYY-MM-DD'));
      setHours(time.hour());
      setMinutes(time.minute());
    } else if (defaultTimeType) {
      // Only the time is proposed. The day stays untouched, so the user still has to choose one.
      const [defaultHours, defaultMinutes] = getDefaultTime(defaultTimeType);
      setHours(Number(defaultHours));
      setMinutes(Number(defaultMinutes));
    }
  }, [value, open, defaultTimeType]);

  // With no day chosen, `dayjs(undefined)` gives today, so the calendar starts at the current
  // month.
  const visibleDate = useMemo(
    () =>
      dayjs(day || undefined)
        .startOf('day')
        .toDate(),
    [day],
  );
  const selected = useMemo(() => (day ? { [day]: true } : undefined), [day]);
  const chooseDay = useCallback((date: Date) => setDay(dayjs(date).format('YYYY-MM-DD')), []);

  // Both saving and the sheet's own `onOpenChange` pass through here. The component's state
  // outlives a closed sheet, so without the reset it would open again at the wheels.
  const changeOpen = (isOpen: boolean) => {
    setIsTimeShown(false);
    onOpenChange(isOpen);
  };

  // A bare day parses as local midnight, so seconds and milliseconds are zero. In New York,
  // 2026-03-08 with 14 and 5 becomes 14:05 at UTC-4, saved as 18:05Z. The owner gets the time
  // before it is asked to close.
  const save = () => {
    // Set, not added: on a day when clocks change, 14 hours after midnight isn't 14:00.
    onSave(dayjs(day).hour(hours).minute(minutes).toISOString(), !isTimeShown);
    changeOpen(false);
  };

  // Save beside the wheels needs no `disabled`: the button that leads there is disabled until a
  // day is set, and nothing empties the day later. The month scrolls in the height that is left: a
  // window of 400 with a bottom inset of 20 leaves 180.
  return (
    <Sheet
      modal
      disableDrag
      unmountChildrenWhenHidden
      snapPointsMode="fit"
      transition="200ms"
      open={open}
      onOpenChange={changeOpen}
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        {isTimeShown ? (
          <>
            <Sheet.Header ai="center" jc="space-between">
              <Button variant="ghost" p="$tw2" aria-label={names.back} onPress={() => setIsTimeShown(false)}>
                <ChevronLeft size={getTokenValue('$tw6', 'size')} />
              </Button>
              <Sheet.Title pt={0} ta="center" fontSize="$subheading">
                {LL.issue.issues.issueDetails.timePicker()}
              </Sheet.Title>
              <Sheet.CloseButton />
            </Sheet.Header>
            <YStack px="$tw4" gap="$tw2">
              <TimePicker
                selectedHours={hours}
                selectedMinutes={minutes}
                handleSelectedHours={setHours}
                handleSelectedMinutes={setMinutes}
              />
            </YStack>
            <Sheet.Footer p="$tw4">
              <Button f={1} onPress={save}>
                {LL.common.save()}
              </Button>
            </Sheet.Footer>
          </>
        ) : (
          <Calendar.Props
            periodUnit="month"
            periodStart={1}
            visibleDate={visibleDate}
            selected={selected}
            enableAfter={enableAfter}
            onDayPress={chooseDay}
          >
            <Sheet.Header fd="column">
              <XStack w="100%">
                <Sheet.Title fontSize="$subheading">{LL.issue.issues.issueDetails.datePicker()}</Sheet.Title>
                <Sheet.CloseButton />
              </XStack>
              <Calendar.MonthNavigation />
            </Sheet.Header>
            <ScrollView maxHeight={height - heightAroundMonth - bottom}>
              <YStack px="$tw4" gap="$tw2">
                <Calendar.Header />
                <Calendar.Month />
              </YStack>
            </ScrollView>
            <Sheet.Footer p="$tw4">
              <Button f={1} disabled={!day} onPress={save}>
                {LL.common.save()}
              </Button>
              <Button f={1} bg="$shade0" color="$primary" disabled={!day} onPress={() => setIsTimeShown(true)}>
                {LL.common.chooseTime()}
              </Button>
            </Sheet.Footer>
          </Calendar.Props>
        )}
      </Sheet.Frame>
    </Sheet>
  );
}
