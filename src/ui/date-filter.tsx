import { type ComponentProps, useEffect, useState } from 'react';
import { styled, withStaticProperties, XStack, YStack } from 'tamagui';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { type DateRange, useCustomDateController, useDateOptionsController } from './date-options';
import { CustomDateSheet } from './date-range-sheet';
import { ListItem } from './list-item';
import { chosenState } from './pressable';
import { Sheet } from './sheet';
import { Text } from './text';
import { VirtualList } from './virtual-list';

export { type DateOption, type DateRange, useCustomDateController, useDateOptionsController } from './date-options';
export { CustomDateSheet } from './date-range-sheet';

interface Props {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
  onSave: (range: DateRange) => void;
  onClear: () => void;
  /** The range that the screen is filtered by. */
  initialSelectedDate?: DateRange;
}

function onlyToday(): DateRange {
  const today = dayjs().format('YYYY-MM-DD');
  return { startDate: today, endDate: today };
}

/** Holds the range that is chosen in the sheet until it is saved. */
export function useSelectedItemController({
  open,
  initialSelectedDate,
  onOpenChange,
  onSave,
  onClear,
}: Omit<Props, 'open'> & { open?: boolean }) {
  const { setCustomDate } = useCustomDateController();
  const [selectedDate, setSelectedDate] = useState<DateRange>(onlyToday);

  // Compared by its days: screens build the record anew whenever they are drawn, which must not undo a press.
  const { startDate, endDate } = initialSelectedDate ?? {};
  useEffect(() => {
    const isLimited = startDate !== undefined && endDate !== undefined;
    setSelectedDate(isLimited ? { startDate, endDate } : onlyToday());
  }, [startDate, endDate, open]);

  return {
    selectedDate,
    setSelectedDate,

    save() {
      onSave(selectedDate);
      onOpenChange(false);
    },

    clear() {
      onClear();
      onOpenChange(false);
      setCustomDate({ startDate: null, endDate: null });
    },
  };
}

interface FooterProps {
  onSave: () => void;
  onClear: () => void;
  saveLabel: string;
  clearLabel: string;
}

export function SheetFooter({ onSave, onClear, saveLabel, clearLabel }: FooterProps) {
  return (
    <Sheet.Footer px="$tw4" py="$tw2">
      <Button f={1} variant="outlined" onPress={onClear}>
        {clearLabel}
      </Button>
      <Button f={1} onPress={onSave}>
        {saveLabel}
      </Button>
    </Sheet.Footer>
  );
}

/** A row of a filter or sort sheet. Its height comes from its text. */
export const SortByItem = withStaticProperties(
  (props: ComponentProps<typeof ListItem>) => <ListItem px="$tw4" py={0} {...props} />,
  {
    Text: styled(Text, { name: 'SortByItemText', paddingHorizontal: '$tw2', paddingVertical: '$tw4' }),
    Title: ListItem.Title,
    Description: ListItem.Description,
    HelperText: ListItem.HelperText,
    Icon: ListItem.Icon,
    SelectIndicator: ListItem.SelectIndicator,
  },
);

/** The date filter: ready ranges, and one that is drawn on a calendar in a second sheet. */
export function FilterStatusSheet(props: Props) {
  const { open, onOpenChange, onSave, initialSelectedDate } = props;
  const { LL } = useI18nContext();
  const { options } = useDateOptionsController();
  const { selectedDate, setSelectedDate, save, clear } = useSelectedItemController(props);
  const [isCustomDateOpen, setIsCustomDateOpen] = useState(false);

  return (
    <>
      <Sheet modal disableDrag open={open} onOpenChange={onOpenChange}>
        <Sheet.Overlay />
        <Sheet.Frame>
          <Sheet.Header fd="column">
            <XStack w="100%">
              <Sheet.Title>{LL.report.filter.filter.date()}</Sheet.Title>
              <Sheet.CloseButton />
            </XStack>
            <Sheet.Subtitle>{LL.report.filter.filter.description()}</Sheet.Subtitle>
          </Sheet.Header>
          <YStack f={1} gap="$tw3" bg="$shade0">
            <VirtualList
              data={options}
              extraData={selectedDate}
              estimatedItemSize={75}
              keyExtractor={({ key }) => key}
              renderItem={({ item: { key, label, description, startDate, endDate } }) => {
                // One day alone may have no end.
                const isSameEnd = (endDate || startDate) === (selectedDate.endDate || selectedDate.startDate);
                const isSelected = startDate === selectedDate.startDate && isSameEnd;
                const choose = () => {
                  if (key === 'customDate') {
                    setIsCustomDateOpen(true);
                    onOpenChange(false);
                  } else {
                    setSelectedDate({ startDate, endDate });
                  }
                };
                return (
                  <SortByItem onPress={choose} {...chosenState(isSelected)}>
                    <YStack f={1} py="$tw4" px="$tw2" gap="$tw1">
                      <SortByItem.Text px={0} py={0}>
                        {label}
                      </SortByItem.Text>
                      {!!description && <SortByItem.Description>{description}</SortByItem.Description>}
                    </YStack>
                    {isSelected && <SortByItem.SelectIndicator />}
                  </SortByItem>
                );
              }}
            />
          </YStack>
          <SheetFooter onSave={save} onClear={clear} saveLabel={LL.common.save()} clearLabel={LL.common.clear()} />
        </Sheet.Frame>
      </Sheet>
      <CustomDateSheet
        open={isCustomDateOpen}
        onOpenChange={setIsCustomDateOpen}
        onSave={onSave}
        value={initialSelectedDate}
      />
    </>
  );
}
