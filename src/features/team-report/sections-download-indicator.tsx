/*
 * Tells in a single notice how the download of the section forms and the screen files stands, and
 * lets the person start it again. The cases are tested in a fixed order: being offline hides a
 * running download, which hides a failure, which hides success. Meanwhile useDownloadTrail hands
 * the state of the forms to the error reports.
 */
import LoaderCircle from 'lucide-react-native/icons/loader-circle';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useReducer } from 'react';

import { dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { failureReason } from '@/services/query/mutation-failure';
import { Alert, Caption, color, XStack } from '@/ui';

import { useScreenFiles, useSectionForms } from './use-lobby';

const TICK_MS = 30_000;

/** Whether the sections can be answered without a network. */
export function SectionsDownloadIndicator({ reportID }: { reportID: string }) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.teamAudit;
  const { isOffline } = useConnectivity();
  const forms = useSectionForms(reportID);
  // This and the other hooks stand above the early returns, because React needs the same hooks in
  // the same order on each render.
  useDownloadTrail(forms, isOffline);
  const screens = useScreenFiles();
  // Nobody reads the count; raising it forces a render, so that fromNow() is worked out again.
  // Without it, the age of the download would stand still until a query changed.
  const [, tick] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const clock = setInterval(tick, TICK_MS);
    return () => clearInterval(clock);
  }, []);
  // The time is 0 until the forms have first arrived. Formatted as a date, 0 would mean 1970 and
  // read as decades ago.
  const downloaded = forms.dataUpdatedAt > 0 ? dayjs(forms.dataUpdatedAt).fromNow() : texts.neverSynced();
  // Fetches the forms each time, but the screen files only if they have failed.
  const downloadAgain = () => {
    const metadata = { previousStatus: forms.status };
    observabilitySentry.trackFeature({ feature: 'sections_download', action: 'manual_refresh', metadata });
    void forms.refetch();
    if (screens.isError) void screens.refetch();
  };

  if (isOffline) {
    return (
      <Alert variant="info" role="status">
        <Alert.Icon>
          <WifiOff />
        </Alert.Icon>
        <Alert.Text>{`${texts.offlineMode()} • ${texts.lastDownloaded()}: ${downloaded}`}</Alert.Text>
      </Alert>
    );
  }
  if (forms.isFetching || screens.isFetching) {
    return (
      <Alert variant="info" role="status">
        <Alert.Icon>
          <LoaderCircle />
        </Alert.Icon>
        <Alert.Text>{texts.downloadingSections()}</Alert.Text>
      </Alert>
    );
  }
  // Only the forms' error can give a reason of its own. If just the screen files failed, or no
  // reason is found, the general text is shown.
  if (forms.isError || screens.isError) {
    return (
      <Alert variant="error" role="alert">
        <Alert.Icon />
        <Alert.Text>{(forms.isError && failureReason(forms.error)) || LL.common.downloadFailed()}</Alert.Text>
        <Alert.Close onPress={downloadAgain}>
          <Caption color="$primary">{LL.common.retry()}</Caption>
        </Alert.Close>
      </Alert>
    );
  }
  return (
    <Alert variant="success" role="status">
      <Alert.Icon />
      <Alert.Text>{texts.sectionsDownloaded()}</Alert.Text>
      <Alert.Close aria-label={`${downloaded} ${LL.common.refresh()}`} onPress={downloadAgain}>
        <XStack ai="center" gap="$tw1">
          <Caption fontWeight="$regular">{downloaded}</Caption>
          <RefreshCw size={14} color={color.primary} />
        </XStack>
      </Alert.Close>
    </Alert>
  );
}

/** Lets the error reports tell what the phone held of the sections. */
function useDownloadTrail({ status, dataUpdatedAt, error }: ReturnType<typeof useSectionForms>, isOffline: boolean) {
  useEffect(() => {
    const context = { isOffline, status, lastUpdated: dataUpdatedAt };
    observabilitySentry.setContext('sections_download_indicator', context);
  }, [isOffline, status, dataUpdatedAt]);
  // Kept apart from the context above, so that a failure is tracked once per error and not again
  // when the connection or status changes.
  useEffect(() => {
    if (!error) return;
    observabilitySentry.trackOperation('sections_download_indicator', 'failure', { errorMessage: error.message });
  }, [error]);
}
