import { useReducer } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, H3, Screen, ScreenHeader, Spinner, Text, XStack, YStack } from '@/ui';

import { Questionnaire } from './questionnaire';
import { useGoBack } from './report-address';
import { useReportLoading } from './report-loading';
import { ReportProvider, useReportOfScreen } from './report-provider';

/** Where the questions of one report, or of one section of a team's, are answered. */
export function QuestionnaireScreen() {
  const [, lookAgain] = useReducer((count: number) => count + 1, 0);
  const report = useReportOfScreen();
  return (
    <Screen>
      {report ? (
        <ReportProvider key={report.name} report={report}>
          <Questionnaire />
        </ReportProvider>
      ) : (
        <ReportLoading onLoaded={lookAgain} />
      )}
    </Screen>
  );
}

function ReportLoading({ onLoaded }: { onLoaded: () => void }) {
  const { LL } = useI18nContext();
  const goBack = useGoBack();
  const { failure, retry } = useReportLoading(onLoaded);
  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={goBack} />
        <ScreenHeader.Title>{LL.questionnaire.questionnaire()}</ScreenHeader.Title>
      </ScreenHeader>
      <YStack f={1} ai="center" jc="center" gap="$tw4" p="$tw4">
        {failure ? (
          <>
            <YStack role="alert" gap="$tw2">
              <H3 ta="center">{failure.title}</H3>
              <Text ta="center">{failure.advice}</Text>
            </YStack>
            <XStack gap="$tw3">
              <Button variant="outlined" onPress={goBack}>
                {LL.common.back()}
              </Button>
              <Button onPress={retry}>{LL.common.retry()}</Button>
            </XStack>
          </>
        ) : (
          <Spinner size="large" />
        )}
      </YStack>
    </>
  );
}
