import { type ReactNode } from 'react';
import { createStyledContext, styled, withStaticProperties } from 'tamagui';

import { chosenState, Pressable } from './pressable';
import { Text } from './text';

export const ChipColor = {
  GREEN_WHITE: 'green-white',
  GREEN: 'green',
  RED: 'red',
  YELLOW: 'yellow',
} as const;

export type ChipColor = (typeof ChipColor)[keyof typeof ChipColor];

export const chipColor = {
  'green-white': { background: '$backgroundTransparent', text: '$primary' },
  green: { background: '#eaf6e8', text: '#48a332' },
  red: { background: '#ffe6eb', text: '#cc1717' },
  yellow: { background: '$secondary50', text: '$secondary900' },
} as const satisfies Record<ChipColor, { background: string; text: string }>;

/** Nothing for a colour that isn't in the table: callers pass on what the server sent. */
export function getChipColorProps(color?: string) {
  return Object.entries(chipColor).find(([name]) => name === color)?.[1];
}

const ChipContext = createStyledContext({ active: false, green: false, yellow: false, violet: false });

const ChipFrame = styled(Pressable, {
  name: 'Chip',
  context: ChipContext,
  borderColor: '$primary',
  borderWidth: '$tw0.25',
  borderRadius: '$tw1',
  paddingHorizontal: '$tw2',
  paddingVertical: '$tw0.25',
  hoverStyle: { backgroundColor: '$primary50' },

  variants: {
    active: { true: { backgroundColor: '$primary50' } },
    green: { true: { backgroundColor: '$primary50', borderColor: '$primary500' } },
    yellow: { true: { backgroundColor: '$secondary50', borderColor: '$secondary' } },
    violet: { true: { backgroundColor: '$tertiary50', borderColor: '$tertiary600' } },
  } as const,
});

const ChipText = styled(Text, {
  name: 'Chip',
  context: ChipContext,
  color: '$primary500',
  fontSize: 14,
  fontWeight: '$regular',
  userSelect: 'none',

  variants: {
    active: { true: { fontWeight: '$semiBold' } },
    green: { true: {} },
    yellow: { true: { fontWeight: '$semiBold', color: '$secondary' } },
    violet: { true: { fontWeight: '$semiBold', color: '$tertiary600' } },
  } as const,
});

const ChipComponent = ChipFrame.styleable(function Chip({ children, ...props }, ref) {
  const isText = typeof children === 'string' || typeof children === 'number';
  return (
    <ChipFrame ref={ref} {...chosenState(props.active)} {...props}>
      {isText ? <ChipText active={props.active}>{children}</ChipText> : (children as ReactNode)}
    </ChipFrame>
  );
});

/** A choice that can be pressed, in a row of others. */
export const Chip = withStaticProperties(ChipComponent, { Text: ChipText });
