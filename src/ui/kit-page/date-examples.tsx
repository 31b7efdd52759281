/*
 * Shows the two sheets that pick dates, each behind something to press. Both work the same way: a
 * flag held here opens the sheet, the sheet reports through `onSave`, and the saved value goes
 * back in as its starting point and is shown next to the opener.
 */
import { useState } from 'react';

import { dayjs } from '@/domain/dates';
import { Button, ListItem, Text, YStack } from '@/ui';
import { type DateRange, FilterStatusSheet, useDateOptionsController } from '@/ui/date-filter';
import { CustomDateTimeSheet, DefaultTimeType } from '@/ui/date-time-sheet';

import { Example, Group } from './examples';

export function DateExamples() {
  return (
    <Group name="Dates">
      <Example about="The date filter of lists, with a range of one's own in a second sheet">
        <DateFilter />
      </Example>
      <Example about="One day, and a time of day if wanted">
        <DateTime />
      </Example>
    </Group>
  );
}

function DateFilter() {
  const [isOpen, setIsOpen] = useState(false);
  // Undefined as long as no range is saved, and again after clearing.
  const [range, setRange] = useState<DateRange>();
  const { options } = useDateOptionsController();
  // Finds the label for the saved range by comparing both ends. A range of one's own that equals
  // no option leaves the hint empty.
  const chosen = options.find(({ startDate, endDate }) => startDate === range?.startDate && endDate === range?.endDate);
  return (
    <YStack w="100%">
      <ListItem onPress={() => setIsOpen(true)}>
        <ListItem.Title f={1}>Date</ListItem.Title>
        <ListItem.HelperText>{chosen?.label}</ListItem.HelperText>
      </ListItem>
      <FilterStatusSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        onSave={setRange}
        onClear={() => setRange(undefined)}
        initialSelectedDate={range?.endDate ? range : undefined}
      />
    </YStack>
  );
}

function DateTime() {
  const [isOpen, setIsOpen] = useState(false);
  // An empty string means that no date is chosen yet. It is checked before formatting, so nothing
  // is shown then.
  const [value, setValue] = useState('');
  // Yesterday, worked out once, so that the limit stays the same for as long as the example is
  // mounted.
  const [enableAfter] = useState(() => dayjs().subtract(1, 'day').toDate());
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        Due date
      </Button>
      <Text caption>{value && dayjs(value).format('DD MMM YYYY HH:mm')}</Text>
      <CustomDateTimeSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        value={value}
        onSave={setValue}
        enableAfter={enableAfter}
        defaultTimeType={DefaultTimeType.END}
      />
    </>
  );
}
