/*
 * Shows how long an audit took, with its two moments below the ends of a line. The same two parsed
 * times feed the duration and the columns, so these can't disagree.
 */
import { dayjs } from '@/domain/dates';
import { describeDuration } from '@/domain/durations';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, View, XStack, YStack } from '@/ui';

import { SectionCard } from './section-card';

/** From the beginning of an audit to its end, or until now. */
export function ReportDurationCard({ startDateTime, endDateTime }: { startDateTime: string; endDateTime?: string }) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  const start = dayjs(startDateTime);
  // Without an end, `dayjs(undefined)` gives the current moment. No timer runs here, so the
  // duration grows only when the card is drawn again.
  const end = dayjs(endDateTime);
  // The order matters: place 0 is aligned to the left, the other to the right. The labels serve as
  // React keys and have to differ.
  const moments = [
    { label: texts.startDate(), time: start },
    { label: texts.endDate(), time: end },
  ];
  // `diff` drops a minute that isn't full: 10:00:00 to 10:45:59 gives 45.
  return (
    <SectionCard gap="$tw2">
      <Text ta="center">
        {texts.timeTaken()} <Text bold>{describeDuration(end.diff(start, 'minute'))}</Text>
      </Text>
      <XStack ai="center" px="$tw8">
        <View w={10} h={10} br={5} bg="$primary" />
        <View f={1} h={2} bg="$primary" />
        <View w={10} h={10} br={5} bg="$primary" />
      </XStack>
      <XStack jc="space-between" gap="$tw2">
        {moments.map(({ label, time }, place) => (
          <YStack key={label} fs={1} ai={place === 0 ? 'flex-start' : 'flex-end'}>
            <Text caption gray>
              {label}
            </Text>
            <Text caption bold>
              {time.format('DD MMMM YYYY')}
            </Text>
            <Text caption bold>
              {time.format('hh:mm A [GMT]Z')}
            </Text>
          </YStack>
        ))}
      </XStack>
    </SectionCard>
  );
}
