/*
 * Shows the progress of a period as a caption, a percentage and a bar. Without a figure it draws a
 * dash and gives the bar no value, so that nobody reads it as 0%.
 */
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { Progress, Text, XStack, YStack } from '@/ui';

import { useActiveScheduleProgressQuery } from './active-schedule-progress';

export function ScheduleCompletionRate() {
  const { LL } = useI18nContext();
  // Both are undefined until there is data. As 0 is a real figure, the checks below compare with
  // null.
  const { progress, period } = useActiveScheduleProgressQuery().data ?? {};
  const caption = `${LL.schedule.schedule.yourProgress()} ${textForCode(LL.schedule.schedule.progress, period)}`;
  return (
    <YStack gap="$tw2" px="$tw4" py="$tw3" bg="$primary50">
      <XStack jc="space-between" gap="$tw2">
        <Text caption flexShrink={1}>
          {caption}
        </Text>
        <Text caption bold>
          {progress == null ? '–' : `${progress}%`}
        </Text>
      </XStack>
      <Progress value={progress == null ? null : Math.round(progress)} h={8} miw={0} bg="$shade0" aria-label={caption}>
        <Progress.Indicator bg="$secondary" transition="bouncy" />
      </Progress>
    </YStack>
  );
}
