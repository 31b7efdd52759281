import { useState } from 'react';

import { reportService } from '@/audits/reports/report-service';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, H3, Screen, ScreenHeader, Spinner, Text, XStack, YStack } from '@/ui';

import { Questionnaire } from './questionnaire';
import { useReportAddress } from './report-address';
import { useReportLoading } from './report-loading';

/** Where the questions of one report, or of one section of a team's, are answered. */
export function QuestionnaireScreen() {
  const { firebaseReportID, sectionIndex = '' } = useReportAddress();
  const [openedID, setOpenedID] = useState(firebaseReportID);
  // A report keeps its form when it gets the server's id. Any other id is another report.
  if (reportService.getPresentID(openedID) !== reportService.getPresentID(firebaseReportID)) {
    setOpenedID(firebaseReportID);
  }
  return (
    <Screen>
      <OpenReport key={`${openedID}/${sectionIndex}`} />
    </Screen>
  );
}

function OpenReport() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { report, failure, retry } = useReportLoading();
  if (report) return <Questionnaire report={report} />;
  return (
    <>
      <ScreenHeader h={60}>
        <ScreenHeader.BackButton onPress={back} />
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
              <Button variant="outlined" onPress={back}>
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
