import { QueryObserver } from '@tanstack/react-query';
import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useEffect } from 'react';

import { logReportFailure } from '@/audits/answering/report-failure';
import { sendLeftBehind } from '@/audits/answering/send-left-behind';
import { getOfflineCheckOut } from '@/audits/reports/cached-report';
import { reportMutationKey } from '@/audits/reports/report-query-key';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { teamQueries } from '@/audits/team/team-queries';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { findSection } from '@/audits/team/team-sections';
import { shouldShowMediaQualitySelectorAtom } from '@/features/camera/use-camera-settings';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { followActiveIndex, setActiveIndex } from './active-question';
import { useOpenReport } from './report-provider';

/** What happens to the answers without anybody asking for it. */
export function useAnsweringLife() {
  const report = useOpenReport();
  const navigation = useNavigation();
  const leave = useLeave();
  const { isOffline } = useConnectivity();

  useFocusEffect(
    useCallback(() => {
      // It counts with the time of its end: only "Modify" opens it again, and not after the deadline.
      if (getOfflineCheckOut(report.form.getValues())) returnTo(ROUTE.schedules);
      report.sendSoon();
      return () => {
        void report.keep();
        report.sendPending();
        void scheduleListController.invalidateScheduleQueries();
      };
    }, [report]),
  );

  useEffect(() => followActiveIndex(report, () => navigation.isFocused() && report.sendSoon()), [navigation, report]);

  useEffect(() => {
    const { auditType, firebaseReportID, sectionIndex } = report.key;
    if (isOffline || auditType !== 'team' || sectionIndex === undefined) return;
    // Dialogs of their own tell who was first, or that the whole is done.
    sendLeftBehind(firebaseReportID, sectionIndex).catch((error: unknown) =>
      logReportFailure('Late save of a section failed', report, error),
    );
  }, [isOffline, report]);

  useEffect(() => {
    const { auditType, firebaseReportID, sectionIndex } = report.key;
    if (auditType !== 'team' || sectionIndex === undefined) return;
    // The lobby beneath soon knows that somebody has reset the section. Who has it open is told by the refusal of this.
    const sendIfLost = () => {
      if (findSection(firebaseReportID, sectionIndex)?.userID !== lastSignedInUser.get()) report.sendSoon();
    };
    const sections = {
      ...teamQueries.sections(firebaseReportID),
      enabled: false,
      notifyOnChangeProps: ['data' as const],
    };
    const stopWatching = new QueryObserver(queryClient, sections).subscribe(sendIfLost);
    const stopFollowing = report.form.follow([], sendIfLost);
    return () => {
      stopWatching();
      stopFollowing();
    };
  }, [report]);

  useEffect(
    () => () => {
      leave();
      setActiveIndex(report, 0);
      rootStateStore.set(shouldShowMediaQualitySelectorAtom, true);
    },
    [leave, report],
  );
}

/** The last save of a screen. The person is somewhere else by then, and is told when it fails. */
function useLeave() {
  const { LL } = useI18nContext();
  const report = useOpenReport();
  const { id: reportId } = report;
  const { mutate } = useMutation({
    mutationKey: reportMutationKey.REPORT_FORM_ON_BACK_PRESS({ reportId }),
    networkMode: 'always',
    meta: { errorAdvice: LL.errors.keptForLater },
    // Who has just read that somebody else has the section needn't read it again.
    mutationFn: async () => !report.getStored()?.phoneTimes?.isLost && report.send(),
    onError: (error) => logReportFailure('Save on leaving failed', report, error),
    onSuccess: () => {
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.report(reportId) });
    },
  });
  return mutate;
}
