import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { color, ListItem } from '@/ui';
import { type DateRange, FilterStatusSheet, useDateOptionsController } from '@/ui/date-filter';

interface Props {
  label: string;
  /** Days, "YYYY-MM-DD". One day alone may have no end. */
  value: Partial<DateRange>;
  onChange: (range: DateRange) => void;
}

/** The row of a filter screen that limits a list to some days. */
export function DateFilterRow({ label, value: { startDate = null, endDate = null }, onChange }: Props) {
  const { LL } = useI18nContext();
  const { options } = useDateOptionsController();
  const [isOpen, setIsOpen] = useState(false);
  const ready = options.find((option) => option.startDate === startDate && option.endDate === endDate);
  const chosen = startDate || endDate ? (ready?.label ?? LL.schedule.schedule.period.customDate()) : undefined;
  return (
    <>
      <ListItem onPress={() => setIsOpen(true)}>
        <ListItem.Text f={1}>{label}</ListItem.Text>
        {chosen && <ListItem.HelperText>{chosen}</ListItem.HelperText>}
        <ChevronRight size={20} color={color.neutralGray600} />
      </ListItem>
      <FilterStatusSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        onSave={onChange}
        onClear={() => onChange({ startDate: null, endDate: null })}
        initialSelectedDate={startDate || endDate ? { startDate, endDate } : undefined}
      />
    </>
  );
}
