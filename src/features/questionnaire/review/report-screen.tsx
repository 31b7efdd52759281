import { type ReactNode } from 'react';

import { ReportProvider, useReportOfScreen } from '@/features/questionnaire/report-provider';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, H3, YStack } from '@/ui';

/** For screens that are opened from the questions: says so when the phone doesn't have the report. */
export function ReportScreen({ children }: { children: ReactNode }) {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const report = useReportOfScreen();
  if (report) return <ReportProvider report={report}>{children}</ReportProvider>;
  return (
    <YStack f={1} ai="center" jc="center" gap="$tw4" p="$tw4">
      <H3 ta="center">{LL.questionnaire.error.reportNotLoaded()}</H3>
      <Button onPress={back}>{LL.common.back()}</Button>
    </YStack>
  );
}
