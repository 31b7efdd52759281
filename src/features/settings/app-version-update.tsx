/*
 * Shows the running version in a settings row and lets people ask whether there is another. A
 * press goes through the connectivity check to `askForUpdate`, while the row reads the answer from
 * the shared query. The button's text then follows from that answer, its age and the last error.
 */
import Smartphone from 'lucide-react-native/icons/smartphone';
import { useEffect, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { appUpdateQuery, askForUpdate } from '@/services/app-update';
import { appVersion } from '@/services/app-version';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { failureReason } from '@/services/query/mutation-failure';
import { useQuery } from '@/services/query/queries';
import { Button, Spinner, Text, useToastController, XStack } from '@/ui';

import { ControlRow } from './setting-row';

/** Milliseconds for which a good answer is told. */
const NEWS_MS = 15_000;

/** Whether the back end has just said that there is no other version. */
function useIsUpToDate(answeredAt: number): boolean {
  const [isNews, setIsNews] = useState(false);
  useEffect(() => {
    // For an answer at 100,000 read at 104,000, the rest is 115,000 - 104,000 = 11,000 ms. Without
    // an answer `answeredAt` is 0, the rest is far below zero and no timer is set.
    const rest = answeredAt + NEWS_MS - Date.now();
    setIsNews(rest > 0);
    if (rest <= 0) return;
    const timer = setTimeout(() => setIsNews(false), rest);
    // A newer answer stops the old timer, which would otherwise end the fresh news too early.
    return () => clearTimeout(timer);
  }, [answeredAt]);
  return isNews;
}

/** The shell asks at each showing of the settings, and offers what is new. */
export function AppVersionUpdate() {
  const { LL } = useI18nContext();
  const texts = LL.settings.screen;
  const toast = useToastController();
  const { runWithConnectivityCheck } = useConnectivity();
  // Disabled, so that drawing this row doesn't send a request; it only follows what the query
  // holds.
  const { data, isFetching, isError, dataUpdatedAt } = useQuery({ ...appUpdateQuery, enabled: false });
  const isNews = useIsUpToDate(dataUpdatedAt);

  // Any difference counts, not just a higher number. As long as no version is known, this is
  // false.
  const hasOther = Boolean(data?.latestVersion) && data?.latestVersion !== appVersion;
  const check = () =>
    askForUpdate().catch((error: unknown) =>
      toast.show(failureReason(error) ?? LL.common.failed(), { preset: 'error' }),
    );

  // A failed check leaves the time of the last good answer as it was, so `isNews` may still be
  // true then. In the button's text, another version takes precedence over this.
  const isUpToDate = isNews && !isError;
  return (
    <ControlRow icon={<Smartphone />} label={`${texts.appVer()} ${appVersion}`}>
      {isFetching ? (
        <XStack ai="center" gap="$tw2" mih={44}>
          <Spinner size="small" color="$primary" />
          <Text caption>Checking ...</Text>
        </XStack>
      ) : (
        <Button variant="link" p={0} mih={44} onPress={runWithConnectivityCheck(check)}>
          {hasOther ? texts.updateAvailable() : isUpToDate ? texts.alreadyUpdated() : texts.checkUpdates()}
        </Button>
      )}
    </ControlRow>
  );
}
