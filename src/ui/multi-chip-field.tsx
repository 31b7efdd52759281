/*
 * Draws a list of items as chips that wrap inside a bordered box. The field composes each chip's
 * text and ties its clear handler to the item's id and place; the chip then picks colours and
 * draws the button. Nothing is kept here: clearing only tells the owner, who has to pass a shorter
 * list for the chip to go.
 */
import X from 'lucide-react-native/icons/x';
import { XStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { type ChipColor, getChipColorProps } from './chip';
import { Text } from './text';
import { color as palette } from './tokens';

interface ChipItem {
  id: string;
  title: string;
  email?: string;
  color?: ChipColor;
}

interface Props {
  list: readonly ChipItem[];
  /** Gets the id of the chip, and its place from 0. */
  onClear?: (id: string, position: number) => void;
  showClearIcon?: boolean;
  /** Their order matters. */
  showNumber?: boolean;
  showEmail?: boolean;
}

/** A field that holds several values, people for instance, each of which can be taken out. */
export function MultiChipField({ list, onClear, showClearIcon, showNumber, showEmail }: Props) {
  return (
    <XStack flexWrap="wrap" gap="$tw2" p="$tw2" mih="$tw12" borderWidth={1} boc="$neutralGray200" br="$tw2">
      {list.map((item, position) => {
        const { id, title, email } = item;
        // With number and email shown, the item at position 1 titled "Ana" reads "2. Ana - " and
        // then her email. An empty title becomes a space.
        const text = `${showNumber ? `${position + 1}. ` : ''}${title || ' '}${showEmail && email ? ` - ${email}` : ''}`;
        return (
          <FieldChip key={id} item={item} text={text} onClear={showClearIcon && (() => onClear?.(id, position))} />
        );
      })}
    </XStack>
  );
}

interface FieldChipProps {
  item: ChipItem;
  text: string;
  /**
   * False leaves out the button, and the chip then gets the same padding on both sides.
   */
  onClear?: false | (() => void);
}

function FieldChip({ item: { title, color }, text, onClear }: FieldChipProps) {
  const { LL } = useI18nContext();
  // The fallback look lends only its text and border colour: the background stays unset unless the
  // item names a colour.
  const look = getChipColorProps(color ?? 'green-white');
  // A token such as "$primary". The icon looks it up in the palette without its "$", and takes it
  // as it stands if the palette has no such name.
  const textColor = look?.text ?? '$primary';
  return (
    <XStack
      ai="center"
      maw="100%"
      pl="$tw2"
      pr={onClear ? 0 : '$tw2'}
      mih="$tw8"
      br="$tw1"
      borderWidth={1}
      boc={textColor}
      bg={color && look?.background}
    >
      <Text fs={1} numberOfLines={2} color={textColor}>
        {text}
      </Text>
      {onClear && (
        <Button variant="link" p="$tw2" aria-label={`${LL.common.delete()} ${title || ''}`} onPress={onClear}>
          <X size={20} color={palette[textColor.slice(1) as keyof typeof palette] ?? textColor} />
        </Button>
      )}
    </XStack>
  );
}
