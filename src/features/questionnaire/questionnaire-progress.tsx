import { useAtomValue } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { ProgressBar, Text, XStack, YStack } from '@/ui';

import { useOpenReport } from './report-provider';

export function QuestionnaireProgress() {
  const { LL } = useI18nContext();
  const { count, total } = useAtomValue(useOpenReport().progressAtom);
  return (
    <YStack px="$tw4" py="$tw2" gap="$tw1" bg="$shade0" borderBottomWidth={1} boc="$neutralGray200">
      <ProgressBar progress={total > 0 ? (count / total) * 100 : 0} aria-label={LL.questionnaire.progress()} />
      <XStack jc="space-between">
        <Text caption>{LL.questionnaire.progress()}</Text>
        <Text caption bold>
          {count}/{total}
        </Text>
      </XStack>
    </YStack>
  );
}
