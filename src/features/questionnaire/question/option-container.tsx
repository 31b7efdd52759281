import { type ReactNode } from 'react';
import { Pressable } from 'react-native';

import { look } from './look';

export interface OptionContainerProps {
  selected: boolean;
  /** Says that it is chosen to a screen reader. */
  state: object;
  role?: 'button' | 'checkbox';
  onPress: () => void;
  children: ReactNode;
}

/** The row of everything that can be chosen in a question. */
export function OptionContainer({ selected, state, role = 'button', ...props }: OptionContainerProps) {
  return (
    <Pressable
      role={role}
      style={({ pressed }) => [look.option, pressed && look.pressed, selected && look.chosen]}
      {...state}
      {...props}
    />
  );
}
