/*
 * Shows a point in time on a button and opens a sheet to change it, with an optional button to
 * clear it. The value belongs to the caller; only the sheet's open state is kept here. The two
 * helpers serve for display and for validation: the second returns true for a missing time or one
 * later than five minutes ago, so at 10:00 it accepts 9:56 and rejects 9:55.
 */
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import X from 'lucide-react-native/icons/x';
import { type ComponentProps, useState } from 'react';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Text, XStack } from '@/ui';
import { CustomDateTimeSheet } from '@/ui/date-time-sheet';

import { Field, SelectorButton } from './field';

/**
 * Hours run from 00 to 23, so a quarter past two in the afternoon ends in 14:15.
 */
export const formatDateTime = (time: string) => dayjs(time).format('DD MMM YYYY HH:mm');

/** Choosing a time takes a moment, so the present one stays good for a while. */
export const testDateBeforeNow = (time: string | undefined) =>
  !time || dayjs(time).isAfter(dayjs().subtract(5, 'minute'));

interface Props extends Pick<ComponentProps<typeof CustomDateTimeSheet>, 'enableAfter' | 'defaultTimeType'> {
  label: string;
  placeholder?: string;
  /** An ISO 8601 text; "N/A" is none. */
  value: string | null | undefined;
  onChange: (time: string) => void;
  /**
   * Without this handler there is no clear button, which suits a time that must be kept.
   */
  onClear?: () => void;
  isDisabled?: boolean;
}

export function DateTimeField({ label, placeholder, value, onChange, onClear, isDisabled, ...sheet }: Props) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  // Null, undefined, '' and 'N/A' all become undefined here, so the text, its grey colour and the
  // clear button agree on whether there is a time.
  const time = value && value !== 'N/A' ? value : undefined;
  const text = time ? formatDateTime(time) : (placeholder ?? LL.issue.issues.issueDetails.selectDateTime());
  return (
    <Field label={label}>
      <XStack ai="center" gap="$tw1">
        <SelectorButton f={1} aria-label={`${label}: ${text}`} disabled={isDisabled} onPress={() => setIsOpen(true)}>
          <Text fs={1} numberOfLines={1} gray={!time}>
            {text}
          </Text>
          <CalendarDays size={16} color={color.neutralGray600} />
        </SelectorButton>
        {time && onClear && (
          <Button variant="link" p="$tw3" aria-label={`${LL.common.clear()} ${label}`} onPress={onClear}>
            <X size={16} color={color.neutralGray600} />
          </Button>
        )}
      </XStack>
      <CustomDateTimeSheet {...sheet} open={isOpen} onOpenChange={setIsOpen} value={value ?? ''} onSave={onChange} />
    </Field>
  );
}
