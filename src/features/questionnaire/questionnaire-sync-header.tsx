import { useAtomValue } from 'jotai';
import List from 'lucide-react-native/icons/list';
import Save from 'lucide-react-native/icons/save';

import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Alert, ScreenHeader, Spinner, Text, Title, YStack } from '@/ui';

import { MissingFilesButton } from './missing-files-button';
import { OfflineReportLocalSave, useLocalSave } from './offline-report-local-save';
import { useGoBack } from './report-address';
import { useOpenReport } from './report-provider';
import { useOpenReview } from './use-open-review';
import { useSyncQuestionnaire } from './use-sync-questionnaire';
import { useIsUnchanged } from './use-unchanged';

/** Leads back at once: the answers are on the phone, and go to the server behind the next screen. */
export function QuestionnaireSyncHeader() {
  const { LL } = useI18nContext();
  const goBack = useGoBack();
  const { isOffline } = useConnectivity();
  const openReview = useOpenReview();
  const localSave = useLocalSave();
  const sync = useSyncQuestionnaire();

  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton testID="audit-schedule-back-btn" onPress={goBack} />
        <YStack f={1} miw={0}>
          <Title render="h1" numberOfLines={1} maxFontSizeMultiplier={1.2}>
            {LL.questionnaire.questionnaire()}
          </Title>
          <SaveStatus localSave={localSave} isSyncing={sync.isPending} />
        </YStack>
        <MissingFilesButton />
        {isOffline ? (
          <OfflineReportLocalSave save={localSave} />
        ) : (
          <ScreenHeader.ButtonIcon
            testID="audit-save-as-draft-btn"
            aria-label={LL.common.syncServer()}
            disabled={sync.isPending}
            onPress={() => sync.mutate()}
          >
            {sync.isPending ? <Spinner /> : <Save />}
          </ScreenHeader.ButtonIcon>
        )}
        <ScreenHeader.ButtonIcon
          testID="questionnaire-preview-btn"
          aria-label={LL.questionnaire.questionsList()}
          onPress={() => openReview('/questionnaire/overview')}
        >
          <List />
        </ScreenHeader.ButtonIcon>
      </ScreenHeader>
      <StorageFailure />
    </>
  );
}

interface StatusProps {
  localSave: ReturnType<typeof useLocalSave>;
  isSyncing: boolean;
}

/** Says "Saved" only of what outlives this phone. */
function SaveStatus({ localSave, isSyncing }: StatusProps) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.status;
  const { isOffline } = useConnectivity();
  const { savedAtom, files, idAtom } = useOpenReport();
  const isKnownToServer = !reportOfflineUseCase.isOfflineReport(useAtomValue(idAtom));
  const saved = useAtomValue(savedAtom);
  const hasArrivingFiles = useAtomValue(files.arrivingAtom).length > 0;
  const isOnServer = useIsUnchanged(saved ?? undefined) && !hasArrivingFiles;
  const isSavedLocally = useIsUnchanged(localSave.data) && !hasArrivingFiles;

  const status = () => {
    if (localSave.isPending) return { color: '$indicatorOrange', text: texts.saving() } as const;
    if (isSavedLocally && (isOffline || !isOnServer)) {
      return { color: '$secondary800', text: texts.savedLocally() } as const;
    }
    if (isSyncing) return { color: '$secondary800', text: texts.saving() } as const;
    // Nothing was entered yet in a report that began without a network.
    if (saved === undefined || (isOnServer && !isKnownToServer)) return { text: '' } as const;
    if (isOnServer) return { color: '$indicatorGreen', text: texts.saved() } as const;
    return { color: '$indicatorRed', text: texts.unsaved() } as const;
  };
  const { color, text } = status();
  return (
    <Text caption role="status" color={color} mih="$tw4">
      {text}
    </Text>
  );
}

/** Stays until a write works again: the person must know that the answers are on the screen alone. */
function StorageFailure() {
  const { LL } = useI18nContext();
  if (!useAtomValue(useOpenReport().isFailingAtom)) return null;
  return (
    <Alert variant="error" role="alert" br={0}>
      <Alert.Icon />
      <Alert.Text>{LL.questionnaire.error.notSavedLocally()}</Alert.Text>
    </Alert>
  );
}
