/*
 * Renders a list of items as one white, rounded strip with a shadow, centred across its parent.
 * Each item becomes a `Pressable` that shows an icon, a label or both, and its place in the list
 * decides its outer padding and right-hand rounding. Without items the strip is still drawn, only
 * empty.
 */
import { Fragment, type ReactElement } from 'react';
import { Separator, XStack } from 'tamagui';

import { Button } from './button';
import { Pressable } from './pressable';
import { Text } from './text';

interface ButtonGroupItem {
  icon?: ReactElement<{ size?: number; color?: string }>;
  label?: string;
  /** What a screen reader says for a button that shows only an icon. */
  'aria-label'?: string;
  onPress: () => void;
  /**
   * Left out, it counts as false. When true, the item is faded to half opacity, blocks presses and
   * is announced as disabled.
   */
  isDisabled?: boolean;
}

interface Props {
  items?: ButtonGroupItem[];
  /**
   * A line goes before each item but the first, so three items get two lines.
   */
  hasSeparator?: boolean;
}

/** A row of buttons that floats above the page. */
export function HorizontalButtonGroup({ items = [], hasSeparator }: Props) {
  return (
    <XStack
      als="center"
      bg="white"
      br={100}
      shadowColor="$shade100"
      shadowOffset={{ width: 0, height: 2 }}
      shadowRadius={24}
      shadowOpacity={0.1}
      elevationAndroid={4}
    >
      {items.map(({ icon, label, onPress, isDisabled = false, 'aria-label': name }, place) => {
        // Of three items only place 2 is last. A sole item is first and last at once, so it gets
        // the wider padding on both sides.
        const isLast = place === items.length - 1;
        return (
          <Fragment key={place}>
            {hasSeparator && place > 0 && <Separator vertical als="stretch" />}
            <Pressable
              gap="$2"
              miw="$tw11"
              py="$2.5"
              pl={place === 0 ? '$3' : '$2.5'}
              pr={isLast ? '$3' : '$2.5'}
              borderTopRightRadius={isLast ? 50 : 0}
              borderBottomRightRadius={isLast ? 50 : 0}
              disabled={isDisabled}
              aria-disabled={isDisabled}
              opacity={isDisabled ? 0.5 : 1}
              aria-label={name}
              onPress={onPress}
            >
              {icon && <Button.Icon>{icon}</Button.Icon>}
              {label && <Text>{label}</Text>}
            </Pressable>
          </Fragment>
        );
      })}
    </XStack>
  );
}
