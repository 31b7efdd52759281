/*
 * Connects components to the usecase that keeps questionnaires on the phone. Presses go to the
 * usecase, which writes the status to a shared atom, and the hooks read it from there. What a
 * mutation gives is passed to tellResult for the notices.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';

import { useMutation } from '@/services/query/queries';

import {
  isOfflineAuditStatusShownAtom,
  isQuestionnaireUpdateInfoModalVisibleAtom,
  OfflineAuditStatus,
  offlineAuditStatusAtom,
} from './offline-audit-state';
import { offlineAuditUsecase } from './offline-audit-usecase';
import {
  type Notices,
  tellResult,
  useHasAutomaticDownloads,
  useQuestionnaireDay,
} from './questionnaire-update-controller';

/** For the one place that shows the status and lets the person act on it. */
export function useOfflineAuditOperationController(notices: Notices) {
  const offlineAuditStatus = useAtomValue(offlineAuditStatusAtom);
  const setIsShown = useSetAtom(isOfflineAuditStatusShownAtom);
  const setIsListVisible = useSetAtom(isQuestionnaireUpdateInfoModalVisibleAtom);
  const isAutomatic = useHasAutomaticDownloads();
  const day = useQuestionnaireDay();
  // While the flag is set, a failed update isn't repeated by itself. On leaving, an open offer
  // goes back to REFRESH, since updateQuestionnaires does nothing while the status is
  // DOWNLOAD_AVAILABLE.
  useEffect(() => {
    setIsShown(true);
    return () => {
      setIsShown(false);
      offlineAuditUsecase.withdrawOffer();
    };
  }, [setIsShown]);

  const onSuccess = tellResult(notices);
  const { mutate: check } = useMutation({ mutationFn: () => offlineAuditUsecase.checkForUpdate(day), onSuccess });
  const { mutate: retry } = useMutation({
    // Downloads what is still on offer, or else runs the whole update again.
    mutationFn: () => offlineAuditUsecase.retry(day, { isAutomatic }),
    onSuccess,
  });

  return {
    offlineAuditStatus,
    handlePressRefresh: () => check(),
    handlePressUpdate: () => setIsListVisible(true),
    // Sets CANCELLED at once, and the work that gets interrupted then ends without a result, not
    // as a failure.
    handlePressDownloading: () => offlineAuditUsecase.cancelDownload(),
    handlePressFailed: () => retry(),
  };
}

/** Fetches what was offered. */
export function useQuestionnaireDownloadMutation(notices: Notices) {
  const day = useQuestionnaireDay();
  return useMutation({ mutationFn: () => offlineAuditUsecase.download(day), onSuccess: tellResult(notices) });
}

/** What is on the phone, as at the last change of the status. */
export function useOfflineQuestionnaires() {
  // Subscribing to the status is what renders this again, as the two calls below read plain
  // values.
  const status = useAtomValue(offlineAuditStatusAtom);
  return {
    isFirstDownload: status === OfflineAuditStatus.DOWNLOADING && offlineAuditUsecase.countQuestionnaires() === 0,
    lastUpdated: offlineAuditUsecase.getQuestionnairesLastUpdatedDateTime(),
  };
}
