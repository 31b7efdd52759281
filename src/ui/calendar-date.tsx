import { type ComponentProps, memo, type ReactNode } from 'react';
import { styled, View, YStack } from 'tamagui';

import { dayjs } from '@/domain/dates';

import { chosenState, Pressable } from './pressable';
import { Text } from './text';

const Frame = styled(Pressable, {
  name: 'CalendarDate',
  flex: 1,
  width: '100%',
  padding: 0,
  backgroundColor: '$shade0',
  borderWidth: 1,
  borderColor: '$neutralGray300',
  borderRadius: '$tw1',
  hoverStyle: { backgroundColor: '$neutralGray50' },
  pressStyle: { backgroundColor: '$primary50' },

  variants: {
    selected: {
      true: {
        backgroundColor: '$primary',
        hoverStyle: { backgroundColor: '$primary' },
      },
    },
    disabled: {
      true: {
        backgroundColor: '$neutralGray200',
        hoverStyle: { backgroundColor: '$neutralGray200' },
        pointerEvents: 'none',
        'aria-disabled': true,
      },
    },
  } as const,
});

const Label = styled(Text, {
  name: 'CalendarDateLabel',
  color: '$primary',
  textAlign: 'center',
  userSelect: 'none',

  variants: {
    selected: { true: { color: '$shade0', fontWeight: '$semiBold' } },
    disabled: { true: { color: '$neutralGray500' } },
  } as const,
});

const Dot = styled(View, {
  position: 'absolute',
  top: '$tw1',
  right: '$tw1',
  width: 6,
  height: 6,
  borderRadius: '$tw2',
  backgroundColor: '$secondary',
});

const Underline = styled(View, {
  position: 'absolute',
  left: 0,
  bottom: -8,
  width: '100%',
  height: '$tw0.5',
  marginTop: '$tw1',
  backgroundColor: '$secondary',
});

type Props = Omit<ComponentProps<typeof YStack>, 'onPress' | 'children'> & {
  date: Date;
  /** The day of the month when absent. */
  label?: string;
  onPress?: (date: Date) => void;
  /** Draws a dot when truthy. */
  marked?: unknown;
  selected?: boolean;
  withUnderlineSelected?: boolean;
  disabled?: boolean;
  children?: ReactNode;
};

/** One day of a calendar. It is as wide as its column and square. */
export const CalendarDate = memo(function CalendarDate({
  date,
  label,
  onPress,
  marked = false,
  selected = false,
  withUnderlineSelected = false,
  disabled = false,
  children,
  ...props
}: Props) {
  const day = dayjs(date);
  return (
    <YStack f={1} aspectRatio={1} ai="center" jc="center" mb={withUnderlineSelected ? '$tw3' : undefined} {...props}>
      <Frame
        aria-label={day.format('D MMMM YYYY')}
        {...chosenState(selected)}
        selected={selected}
        disabled={disabled}
        onPress={() => onPress?.(date)}
      >
        {Boolean(marked) && <Dot />}
        <Label selected={selected} disabled={disabled}>
          {label ?? day.format('D')}
        </Label>
        {children}
        {selected && withUnderlineSelected && <Underline />}
      </Frame>
    </YStack>
  );
});
