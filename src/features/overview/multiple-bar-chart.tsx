/*
 * Draws the weekly scores of a person and of the organisation as pairs of bars over a dashed grid,
 * with a legend below. The drawing needs its width in numbers: the first render leaves the space
 * empty, `onLayout` stores the width, and the next render fills it. `calcMaxStepValue` chooses the
 * scale, and `place` turns percentages into heights for grid and bars alike, which keeps the two
 * in line.
 */
import { useState } from 'react';
import Svg, { Defs, G, Line, LinearGradient, Rect, Stop, Text as SvgText } from 'react-native-svg';

import { useI18nContext } from '@/i18n/i18n-context';
import { Circle, color, routerFonts, Text, XStack, YStack } from '@/ui';

import { calcMaxStepValue, type WeekBars } from './chart-scale';

const HEIGHT = 200;
/** Beside the bars, for the percentages. */
const LEFT = 40;
/** For half a line of text at the top, and for the weeks at the bottom. */
const TOP = 8;
const BOTTOM = 24;
const MAX_WIDTH = 560;

/**
 * The gradients run from `from` at the foot to `to` at the top. The keys also name the fields of a
 * week and the gradients' ids, so they must agree with `WeekBars`.
 */
const bars = {
  user: { from: '#63cfca', to: '#009FFF' },
  overall: { from: '#FFB74D', to: '#fff64d' },
} as const;

/** Two bars a week, as wide as there is room: 30 days may touch six weeks. */
export function MultipleBarChart({ weeks }: { weeks: WeekBars[] }) {
  const { LL } = useI18nContext();
  const texts = LL.overview;
  // 0 means not measured yet.
  const [width, setWidth] = useState(0);
  const { maxValue, step } = calcMaxStepValue(weeks);
  // A scale to 20 in steps of 5 gives 0, 5, 10, 15, 20. One to 50 in steps of 20 gives 0, 20, 40
  // and has no line at its top.
  const ticks = Array.from({ length: Math.floor(maxValue / step) + 1 }, (_, index) => index * step);

  const bottom = HEIGHT - BOTTOM;
  // SVG counts downwards, so a higher value has a smaller y. On a scale to 100, 0 stands at 176,
  // 50 at 92 and 100 at 8; values outside the scale stop at its ends.
  const place = (value: number) => bottom - (Math.min(Math.max(value, 0), maxValue) / maxValue) * (bottom - TOP);
  // Without weeks the divisor is 1, not 0.
  const weekWidth = (width - LEFT) / Math.max(weeks.length, 1);
  // Two bars of at most 0.3 and a gap of at most 0.1 take up no more than 0.7 of a week, so
  // neighbours do not touch. At a width of 360 with six weeks, a week has about 53.3, a bar 14 and
  // the gap about 5.3.
  const barWidth = Math.min(14, weekWidth * 0.3);
  const gap = Math.min(6, weekWidth * 0.1);
  const label = { ...routerFonts.regular, fontSize: 10, fill: color.neutralGray700 };

  const names = { user: texts.myTasks(), overall: texts.overall() };
  // The chart is one image to a screen reader, so its label carries all the numbers, week by week.
  const spoken = weeks.map((week) => `${week.label}: ${names.user} ${week.user}%, ${names.overall} ${week.overall}%`);
  return (
    <YStack gap="$tw3" w="100%" maw={MAX_WIDTH} als="center">
      <YStack
        h={HEIGHT}
        role="img"
        aria-label={[texts.completionOverTime(), ...spoken].join('. ')}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        {width > 0 && (
          <Svg width={width} height={HEIGHT}>
            <Defs>
              {Object.entries(bars).map(([name, { from, to }]) => (
                <LinearGradient key={name} id={`weekly-${name}`} x1="0" y1="1" x2="0" y2="0">
                  <Stop offset="0" stopColor={from} />
                  <Stop offset="1" stopColor={to} />
                </LinearGradient>
              ))}
            </Defs>
            {ticks.map((tick) => (
              <G key={tick}>
                <Line
                  x1={LEFT}
                  x2={width}
                  y1={place(tick)}
                  y2={place(tick)}
                  stroke={color.neutralGray300}
                  strokeDasharray="4 4"
                />
                <SvgText {...label} x={LEFT - 6} y={place(tick) + 4} textAnchor="end">
                  {tick}%
                </SvgText>
              </G>
            ))}
            {weeks.map((week, index) => {
              const middle = LEFT + (index + 0.5) * weekWidth;
              // A bar reaches from its value down to the zero line; a score of 0 has no height.
              const bar = (name: keyof typeof bars, x: number) => (
                <Rect
                  x={x}
                  y={place(week[name])}
                  width={barWidth}
                  height={bottom - place(week[name])}
                  rx={2}
                  fill={`url(#weekly-${name})`}
                />
              );
              // The place serves as key, since nothing here ensures that labels differ.
              return (
                <G key={index}>
                  {bar('user', middle - gap / 2 - barWidth)}
                  {bar('overall', middle + gap / 2)}
                  <SvgText {...label} x={middle} y={HEIGHT - 6} textAnchor="middle">
                    {week.label}
                  </SvgText>
                </G>
              );
            })}
          </Svg>
        )}
      </YStack>
      <XStack jc="center" flexWrap="wrap" gap="$tw5">
        {(['user', 'overall'] as const).map((name) => (
          <XStack key={name} ai="center" gap="$tw2">
            <Circle size={12} bg={bars[name].from} />
            <Text caption>{names[name]}</Text>
          </XStack>
        ))}
      </XStack>
    </YStack>
  );
}
