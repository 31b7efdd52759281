import { useAtomValue } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { ProgressBar, Text, XStack, YStack } from '@/ui';

import { useReportForm } from './report-form';
import { useOpenReport } from './report-provider';

export function QuestionnaireProgress() {
  const { LL } = useI18nContext();
  const count = useAtomValue(useOpenReport().answeredAtom);
  const { siteName, questions } = useReportForm().getValues();
  const total = questions.length;
  return (
    <YStack px="$tw4" py="$tw2" gap="$tw1" bg="$shade0" borderBottomWidth={1} boc="$neutralGray200">
      <ProgressBar progress={total > 0 ? (count / total) * 100 : 0} aria-label={LL.questionnaire.progress()} />
      <XStack jc="space-between" gap="$tw4">
        <Text caption>{LL.questionnaire.progress()}</Text>
        <Text caption bold f={1} ta="center" numberOfLines={1}>
          {siteName}
        </Text>
        <Text caption bold>
          {count}/{total}
        </Text>
      </XStack>
    </YStack>
  );
}
