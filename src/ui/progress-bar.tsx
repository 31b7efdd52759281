import { type ComponentProps } from 'react';
import { View } from 'tamagui';

import { Progress } from './progress';
import { Text } from './text';

interface Props {
  /** From 0 to 100. */
  progress: number;
  /** With it, the percentage stands in the bar, in this colour. */
  textColor?: ComponentProps<typeof Text>['color'];
  'aria-label'?: string;
}

export function ProgressBar({ progress, textColor, 'aria-label': name }: Props) {
  const value = Math.round(Math.min(100, Math.max(0, progress || 0)));
  return (
    <View w="100%" jc="center">
      <Progress value={value} h={textColor ? 18 : 8} miw={0} bg="$neutralGray200" aria-label={name}>
        <Progress.Indicator bg="$primary" transition="medium" />
      </Progress>
      {textColor && (
        <Text pos="absolute" l={0} r={0} ta="center" caption bold color={textColor} aria-hidden>
          {value}%
        </Text>
      )}
    </View>
  );
}
