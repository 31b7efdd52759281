import { useMutation } from '@tanstack/react-query';
import { useFocusEffect, useNavigation } from 'expo-router';
import { useAtomValue } from 'jotai';
import { useCallback, useEffect } from 'react';

import { shouldShowMediaQualitySelectorAtom } from '@/audits/answering/questionnaire-state';
import { teamReportQueryKeys } from '@/audits/answering/team-section-progress';
import { setAttachmentErrors } from '@/audits/attachments/missing-files';
import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { reportMutationKey } from '@/audits/reports/report-query-key';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { onAppActiveChange } from '@/platform/life-cycle';
import { firebaseReportIDCheckerAtom } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';

import { followActiveIndex, setActiveIndex } from './active-question';
import { useAnswering } from './answering';

/** What happens to the answers without anybody asking for it. */
export function useAnsweringLife() {
  const { keeper, sender } = useAnswering();
  const navigation = useNavigation();
  const leave = useLeave();
  useServerID();

  useFocusEffect(
    useCallback(() => {
      keeper.takeOver();
      sender.sendSoon();
      return () => {
        void keeper.keep();
        sender.sendPending();
        void scheduleListController.invalidateScheduleQueries();
      };
    }, [keeper, sender]),
  );

  useEffect(() => followActiveIndex(() => navigation.isFocused() && sender.sendSoon()), [navigation, sender]);

  // The system may end an app in the background at any time.
  useEffect(() => onAppActiveChange((isActive) => void (isActive || keeper.keep())), [keeper]);

  useEffect(() => {
    // The phone gets the progress of a report that the server has sent.
    keeper.keepSoon();
    setAttachmentErrors();
    return () => {
      void keeper.keep();
      leave();
      setActiveIndex(0);
      rootStateStore.set(shouldShowMediaQualitySelectorAtom, true);
    };
  }, [keeper, leave]);
}

/** The last save of a screen. The person is somewhere else by then, and is told when it fails. */
function useLeave() {
  const { sender } = useAnswering();
  const [reportId] = questionnaireParamsController.useFirebaseReportID();
  const { mutate } = useMutation({
    mutationKey: reportMutationKey.REPORT_FORM_ON_BACK_PRESS({ reportId }),
    networkMode: 'always',
    mutationFn: sender.send,
    onSuccess: () => {
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.report(reportId) });
    },
  });
  return mutate;
}

/** A report that was begun without a network gets the server's id here or on another screen. It stays the same report. */
function useServerID() {
  const [firebaseReportID, setFirebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const lastServerID = useAtomValue(firebaseReportIDCheckerAtom);
  useEffect(() => {
    const presentID = reportService.getPresentID(firebaseReportID);
    if (presentID !== firebaseReportID) setFirebaseReportID(presentID);
  }, [firebaseReportID, lastServerID, setFirebaseReportID]);
}
