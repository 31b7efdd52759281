/*
 * Draws a flag in a colour of the palette, followed by a number if `count` gives one.
 */
import { getTokenValue, XStack } from 'tamagui';

import { FlagVariant } from './glyphs';
import { Text } from './text';
import { color as palette } from './tokens';

interface Props {
  color: `$${keyof typeof palette}`;
  count?: number | string;
}

/** A small flag, with how many there are. */
export function Flag({ color, count }: Props) {
  // A missing count becomes NaN, and then the flag stands alone; '3' shows 3.
  const number = Number(count);
  return (
    <XStack ai="center" gap="$tw2">
      <FlagVariant size={getTokenValue('$tw4', 'size')} color={palette[color.slice(1) as keyof typeof palette]} />
      {!Number.isNaN(number) && <Text>{number}</Text>}
    </XStack>
  );
}
