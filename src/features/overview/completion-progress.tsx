/*
 * Draws a completion percentage either as a ring around its number or as a bar with an icon and a
 * title. Both limit the drawn length through `share` and take their colour from `getColor`, but
 * print the number as it came. A missing percentage counts as 0. To a screen reader each is a
 * single image, labelled with title and value.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import Calendar from 'lucide-react-native/icons/calendar';
import ClipboardX from 'lucide-react-native/icons/clipboard-x';
import Svg, { Circle, Rect } from 'react-native-svg';

import { color, Text, View, XStack, YStack } from '@/ui';

import { getColor } from './chart-scale';

interface Props {
  title: string;
  /** From 0 to 100, with the server's digits. */
  percentage: number | undefined;
}

/**
 * The part to fill: 62.5 gives 0.625, while 105 gives 1 and -5 gives 0, so nothing is drawn past
 * the end.
 */
const share = (percentage: number) => Math.min(Math.max(percentage, 0), 100) / 100;

const RADIUS = 40;
const STROKE = 7;
/**
 * Half of the stroke lies outside the radius on either side: 80 + 7 = 87. A smaller square would
 * cut the ring's edge.
 */
const SIZE = 2 * RADIUS + STROKE;
/**
 * The circumference, about 251.3, in the same unit as the dashes.
 */
const LENGTH = 2 * Math.PI * RADIUS;

/** A ring that is full at 100 %. */
export function CompletionProgressChart({ title, percentage = 0 }: Props) {
  const ring = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: STROKE, fill: 'none' };
  // At 25 % the dash is about 62.8 long, and the gap after it is a full circumference, so no
  // second dash appears. At 0 the arc is left out, because its round caps could still show as a
  // dot.
  return (
    <YStack f={1} ai="center" gap="$tw3" role="img" aria-label={`${title}: ${percentage}%`}>
      <Text ta="center">{title}</Text>
      <View w={SIZE} h={SIZE} ai="center" jc="center">
        <View pos="absolute" t={0} l={0}>
          <Svg width={SIZE} height={SIZE}>
            <Circle {...ring} stroke={color.neutralGray200} />
            {percentage > 0 && (
              <Circle
                {...ring}
                stroke={color[getColor(percentage)]}
                strokeLinecap="round"
                strokeDasharray={[share(percentage) * LENGTH, LENGTH]}
                // It begins at the top.
                transform={`rotate(-90 ${SIZE / 2} ${SIZE / 2})`}
              />
            )}
          </Svg>
        </View>
        <Text bold>{percentage}%</Text>
      </View>
    </YStack>
  );
}

export const ProgressType = {
  schedules: Calendar,
  issues: ClipboardX,
  lms: BookOpen,
} as const;

const BAR_HEIGHT = 8;

/** One kind of work, as a bar. */
export function CompletionProgressBar({ type, title, percentage = 0 }: Props & { type: keyof typeof ProgressType }) {
  const Icon = ProgressType[type];
  // Needs no check for 0, as the coloured bar then has no width. The least width of the number
  // keeps bars below each other equally long.
  return (
    <XStack ai="center" gap="$tw3" role="img" aria-label={`${title}: ${percentage}%`}>
      <Icon size={20} color={color.neutralGray800} />
      <YStack f={1} gap="$tw1">
        <Text>{title}</Text>
        <Svg width="100%" height={BAR_HEIGHT}>
          <Rect width="100%" height={BAR_HEIGHT} rx={BAR_HEIGHT / 2} fill={color.neutralGray200} />
          <Rect
            width={`${share(percentage) * 100}%`}
            height={BAR_HEIGHT}
            rx={BAR_HEIGHT / 2}
            fill={color[getColor(percentage)]}
          />
        </Svg>
      </YStack>
      <Text bold miw={64} ta="right">
        {percentage}%
      </Text>
    </XStack>
  );
}
