import { useRef, useState } from 'react';
import { Text, TextInput, View } from 'react-native';

import { cleanCount, MOST_STOCK, readCount } from '@/domain/stock-counts';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { look } from './look';

interface Props {
  label: string;
  /** For a screen reader: which product it is. */
  productName: string;
  unit: string;
  value: number | undefined;
  onEnter: (value: number | undefined) => void;
}

const textOf = (value: number | undefined) => String(value ?? '');

/** A row with a number. The field keeps what was typed: "1.50" on the way to 1.505. */
export function CountField({ label, productName, unit, value, onEnter }: Props) {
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
    <View style={look.section}>
      <Text style={[look.text, look.grow]}>{label}</Text>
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
      <Text style={look.unit}>{unit}</Text>
    </View>
  );
}
