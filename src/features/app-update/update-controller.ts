import { useSetAtom } from 'jotai';
import { useState } from 'react';
import { Platform } from 'react-native';

import { useSyncInProgressQuestionnaire } from '@/audits/submission/use-sync-in-progress-questionnaire';
import { appUpdate } from '@/platform/app-update';
import { within } from '@/services/api/patience';
import { appUpdateAtom, type AppUpdateState, putUpdateOff } from '@/services/app-update';
import { envConfig } from '@/services/env-config';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useOpenAddress } from '@/ui/open-address';

type Step = AppUpdateState['step'];

/** Milliseconds. Nobody can leave the dialog meanwhile, and a line that hangs never answers. */
const CHECK_MS = 15_000;
/** A new version has some megabytes. What has arrived counts at the next attempt. */
const FETCH_MS = 120_000;

/** The share that has reached the server. With nothing to send, all has. */
export function getSyncPercentage({
  totalReports,
  totalAttachments,
  uploadedReports,
  uploadedAttachments,
}: ReturnType<typeof useSyncInProgressQuestionnaire>['progress']): number {
  const total = totalReports + totalAttachments;
  if (total === 0) return 100;
  // The bar shows something from the start, but it is full only when all has arrived.
  const uploaded = uploadedReports + uploadedAttachments || (total > 1 ? 1 : 0);
  return Math.floor((uploaded / total) * 100);
}

/** Nothing of the old version is lost: reports reach the server first. */
export function useUpdateController({ isForced }: AppUpdateState) {
  const setState = useSetAtom(appUpdateAtom);
  const { syncInProgressQuestionnaire, progress } = useSyncInProgressQuestionnaire();
  const [isFetched, setIsFetched] = useState(false);
  const openAddress = useOpenAddress();
  const endsInStore = isForced && appUpdate.hasStore;

  /** Changes nothing after a sign-out, which has ended the update. */
  const go = (step: Step) => setState((present) => present && { ...present, step });

  const attempt = async (work: () => Promise<void>, failure: Step): Promise<boolean> => {
    try {
      await work();
      return true;
    } catch (error) {
      observabilitySentry.logError(error);
      go(failure);
      return false;
    }
  };

  const fetchVersion = async () => {
    if (!(await within(CHECK_MS, appUpdate.isAvailable()))) {
      // After a restart the back end would force the same update again.
      if (isForced) throw new Error('There is no newer version of the app');
      return;
    }
    await within(FETCH_MS, appUpdate.fetch());
    setIsFetched(true);
  };

  return {
    endsInStore,
    syncPercentage: getSyncPercentage(progress),
    fetchPercentage: isFetched ? 100 : 0,
    async update() {
      setIsFetched(false);
      go('running');
      if (!(await attempt(syncInProgressQuestionnaire, 'sync-failed'))) return;
      if (endsInStore) go('saved-for-store');
      else if (await attempt(fetchVersion, 'update-failed')) go('fetched');
    },
    retry: () => go('offered'),
    putOff: putUpdateOff,
    async restart() {
      setState(null);
      await appUpdate.restart();
    },
    openStore() {
      setState(null);
      void openAddress(Platform.OS === 'ios' ? envConfig.storeUrls.ios : envConfig.storeUrls.android);
    },
  };
}
