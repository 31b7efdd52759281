import { useMutation } from '@tanstack/react-query';
import { useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';

import {
  isOfflineAuditStatusShownAtom,
  isQuestionnaireUpdateInfoModalVisibleAtom,
  OfflineAuditStatus,
  offlineAuditStatusAtom,
} from './offline-audit-state';
import { offlineAuditUsecase } from './offline-audit-usecase';
import { useQuestionnaireDay } from './questionnaire-update-controller';

/** For the one place that shows the status and lets the person act on it. Of failures they are told already. */
export function useOfflineAuditOperationController({ onUpToDate }: { onUpToDate: () => void }) {
  const offlineAuditStatus = useAtomValue(offlineAuditStatusAtom);
  const setIsShown = useSetAtom(isOfflineAuditStatusShownAtom);
  const setIsListVisible = useSetAtom(isQuestionnaireUpdateInfoModalVisibleAtom);
  const day = useQuestionnaireDay();
  useEffect(() => {
    setIsShown(true);
    return () => setIsShown(false);
  }, [setIsShown]);

  const { mutate: check } = useMutation({
    mutationFn: () => offlineAuditUsecase.checkForUpdate(day),
    onSuccess: (status) => {
      if (status === OfflineAuditStatus.UP_TO_DATE) onUpToDate();
    },
  });
  const { mutate: retry } = useMutation({ mutationFn: () => offlineAuditUsecase.retry() });

  return {
    offlineAuditStatus,
    handlePressRefresh: () => check(),
    handlePressUpdate: () => setIsListVisible(true),
    handlePressDownloading: () => offlineAuditUsecase.cancelDownload(),
    handlePressFailed: () => retry(),
  };
}

/** Fetches what was offered. */
export function useQuestionnaireDownloadMutation() {
  return useMutation({ mutationFn: () => offlineAuditUsecase.download() });
}

/** What is on the phone, as at the last change of the status. */
export function useOfflineQuestionnaires() {
  const status = useAtomValue(offlineAuditStatusAtom);
  return {
    isFirstDownload: status === OfflineAuditStatus.DOWNLOADING && offlineAuditUsecase.countQuestionnaires() === 0,
    lastUpdated: offlineAuditUsecase.getQuestionnairesLastUpdatedDateTime(),
  };
}
