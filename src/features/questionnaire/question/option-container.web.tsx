import { type KeyboardEvent, type PointerEvent } from 'react';
import { View } from 'react-native';

import { color } from '@/ui';

import { look } from './look';
import { type OptionContainerProps } from './option-container';

const press = ({ currentTarget }: PointerEvent<HTMLElement>) => {
  currentTarget.style.backgroundColor = color.neutralGray200;
};
const release = ({ currentTarget }: PointerEvent<HTMLElement>) => {
  currentTarget.style.backgroundColor = '';
};

/** The browser's own button. React Native's would be drawn six times for each press. */
export function OptionContainer({ selected, state, role = 'button', onPress, children }: OptionContainerProps) {
  const events: object = {
    onClick: onPress,
    // Browsers press only what they know as a button.
    onKeyDown: (event: KeyboardEvent) => {
      if (role === 'button' || event.key !== ' ') return;
      event.preventDefault();
      onPress();
    },
    onPointerDown: press,
    onPointerUp: release,
    onPointerLeave: release,
  };
  return (
    <View role={role} tabIndex={0} style={[look.option, selected && look.chosen]} {...state} {...events}>
      {children}
    </View>
  );
}
