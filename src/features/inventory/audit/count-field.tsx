import { type ReactNode, useRef, useState } from 'react';
import { Text, TextInput, View } from 'react-native';

import { cleanCount, MOST_STOCK, readCount } from '@/domain/stock-counts';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { look } from './look';

interface Props {
  label: string;
  /** For a screen reader: which product it is. */
  productName: string;
  value: number | undefined;
  onEnter: (value: number | undefined) => void;
}

/** The row of such a field. A key draws only what is inside it. */
export const CountRow = ({ label, unit, children }: { label: string; unit: string; children: ReactNode }) => (
  <View style={look.section}>
    <Text style={[look.text, look.grow]}>{label}</Text>
    {children}
    <Text style={look.unit}>{unit}</Text>
  </View>
);

const textOf = (value: number | undefined) => String(value ?? '');

/** Takes a number, and keeps what was typed: "1.50" on the way to 1.505. */
export function CountField({ label, productName, value, onEnter }: Props) {
  const { LL } = useI18nContext();
  const [text, setText] = useState(textOf(value));
  const [isFocused, setIsFocused] = useState(false);
  // Another value than the typed one comes from elsewhere, and takes the field's place.
  const known = useRef(value);
  const isNews = known.current !== value;
  if (isNews) {
    known.current = value;
    setText(textOf(value));
  }
  const type = (typed: string) => {
    const next = cleanCount(typed);
    setText(next);
    known.current = readCount(next);
    onEnter(known.current);
  };
  return (
    <TextInput
      aria-label={`${label}: ${productName}`}
      value={text}
      placeholder={LL.inventory.audit.enterNumber()}
      placeholderTextColor={color.neutralGray500}
      keyboardType="decimal-pad"
      style={[look.field, isFocused && look.focused, (value ?? 0) > MOST_STOCK && look.wrong]}
      onChangeText={type}
      onFocus={() => setIsFocused(true)}
      onBlur={() => setIsFocused(false)}
    />
  );
}
