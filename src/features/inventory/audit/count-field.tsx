import { type ReactNode, useRef, useState, useSyncExternalStore } from 'react';
import { TextInput } from 'react-native';

import { cleanCount, MOST_STOCK, readCount } from '@/domain/stock-counts';
import { type SKUDetail } from '@/domain/stock-report';
import { useI18nContext } from '@/i18n/i18n-context';
import { hasDecimalComma, writeDecimal } from '@/platform/decimal-comma';
import { color } from '@/ui';
import { PlainText, PlainView } from '@/ui/plain-views';

import { look } from './look';
import { useProductEntry } from './use-product-entry';

interface Props {
  label: string;
  /** In the audit's form. */
  place: number;
  /** For a screen reader: which product it is. */
  productName: string;
  read: (product: SKUDetail) => number | null | undefined;
  onEnter: (value: number | undefined) => void;
}

/** The row of such a field. A key draws only what is inside it. */
export const CountRow = ({ label, unit, children }: { label: string; unit: string; children: ReactNode }) => (
  <PlainView style={look.section}>
    <PlainText style={look.label}>{label}</PlainText>
    {children}
    <PlainText style={look.unit}>{unit}</PlainText>
  </PlainView>
);

/** What the box began with; what stands in it now, and the number that this means. */
function begin(value: number | undefined, version: number) {
  const text = value === undefined ? '' : writeDecimal(value);
  return { text, typed: text, value, version };
}

/**
 * Takes a number. While a person types, the text is the box's own: no key draws it anew, and "1.50" stays on the way to
 * 1.505. Whoever leaves it sees what was taken.
 */
export function CountField({ label, place, productName, read, onEnter }: Props) {
  const { LL } = useI18nContext();
  const { follow, getEntry } = useProductEntry(place);
  const [isFocused, setIsFocused] = useState(false);
  const box = useRef(begin(undefined, 0));
  // Another value than the typed one comes from elsewhere, and takes the box's place.
  const version = useSyncExternalStore(follow, () => {
    const value = read(getEntry()) ?? undefined;
    if (value !== box.current.value) box.current = begin(value, box.current.version + 1);
    return box.current.version;
  });
  const { value, text } = box.current;

  const type = (typed: string) => {
    const entered = readCount(cleanCount(typed, hasDecimalComma(typed)));
    box.current = { ...box.current, typed, value: entered };
    onEnter(entered);
  };
  const leave = () => {
    const { typed, value: entered, version: last } = box.current;
    const taken = begin(entered, last + 1);
    if (taken.text !== typed) box.current = taken;
    setIsFocused(false);
  };
  return (
    <TextInput
      key={version}
      aria-label={`${label}: ${productName}`}
      defaultValue={text}
      placeholder={LL.inventory.audit.enterNumber()}
      placeholderTextColor={color.neutralGray500}
      keyboardType="decimal-pad"
      style={[look.field, isFocused && look.focused, (value ?? 0) > MOST_STOCK && look.wrong]}
      onChangeText={type}
      onFocus={() => setIsFocused(true)}
      onBlur={leave}
    />
  );
}
