import { type ComponentProps } from 'react';

import { type ValueOf } from '@/domain/value-of';
import { Button, Circle, XStack } from '@/ui';

/** Their names are spoken. */
export const colorList = {
  darkGrey: '#383838',
  red: '#FF0000',
  lightGrey: '#E2E2E2',
  white: '#FFFFFF',
  blue: '#48AEE3',
  green: '#4FC04F',
} as const;
export type AnnotationColor = ValueOf<typeof colorList>;

const toWords = (name: string) => name.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);

interface Props {
  selectedColor: AnnotationColor;
  onSelectColor: (color: AnnotationColor) => void;
}

export function ColorPicker({ selectedColor, onSelectColor }: Props) {
  return (
    <XStack role="radiogroup" jc="center" gap="$tw3">
      {Object.entries(colorList).map(([name, value]) => (
        <Circle
          key={name}
          size={44}
          borderWidth={2}
          boc={value === selectedColor ? '$shade0' : 'transparent'}
          role="radio"
          aria-label={toWords(name)}
          aria-checked={value === selectedColor}
          onPress={() => onSelectColor(value)}
        >
          <Circle size={34} bg={value} />
        </Circle>
      ))}
    </XStack>
  );
}

export const DrawButton = (props: ComponentProps<typeof Button>) => (
  <Button bg="rgba(0,0,0,0.5)" boc="rgba(0,0,0,0.5)" {...props} />
);
