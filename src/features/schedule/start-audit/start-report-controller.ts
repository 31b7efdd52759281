import { useIsMutating } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { getCheckInPosition } from '@/audits/check-in/check-in-position';
import { useCheckInReportController } from '@/audits/check-in/check-in-report-controller';
import { startTeamReport } from '@/audits/check-in/start-team-report';
import { getEnd } from '@/audits/reports/cached-report';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { selectedScheduleAtom, useSelectedSchedule } from '@/audits/schedules/selected-schedule';
import { LOBBY } from '@/audits/team/lobby-address';
import { useI18nContext } from '@/i18n/i18n-context';
import { onAppActiveChange } from '@/platform/life-cycle';
import { useIsInFront } from '@/platform/use-is-in-front';
import { RefusalError } from '@/services/api/refusal-error';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { getLocation } from '@/services/location/get-location';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { failureReason } from '@/services/query/mutation-failure';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';

import { hideStartReportConfirmation, isStartReportBottomSheetOpenAtom } from './start-sheet-state';

const START = ['schedules', 'start-report'];

type Action = 'start' | 'modify' | 'view-details';

/** What the start sheet of the calling screen does. The person is told of every failure, and the sheet stays open. */
export function useStartReportController() {
  const { push } = useRouter();
  // Two schedule screens may lie over each other, and each has a sheet.
  const isFocused = useIsInFront();
  const isOpen = useAtomValue(isStartReportBottomSheetOpenAtom) && isFocused;
  const { selectedSchedule, schedule } = useSelectedSchedule();
  const { checkInReport, location } = useCheckInReportController({ watchesPosition: true });
  const { runWithConnectivityCheck } = useConnectivity();
  const { LL } = useI18nContext();
  const toast = useToastController();

  useEffect(() => {
    if (!isOpen) return;
    // The person may have been in the settings to allow it.
    const lookAgain = () => void getLocation().catch(() => undefined);
    lookAgain();
    return onAppActiveChange((isActive) => isActive && lookAgain());
  }, [isOpen]);

  // A check-in that hangs must not hold up that of another audit.
  const mutationKey = [...START, schedule?.scheduleID, schedule?.siteID, schedule?.scheduledDate];
  const { mutate, error, reset } = useSingleMutation({
    mutationKey,
    networkMode: 'always',
    mutationFn: async (action: Action) => {
      const pressed = rootStateStore.get(selectedScheduleAtom);
      if (schedule?.auditType === 'team') {
        const lobby = await startTeamReport(schedule, await getCheckInPosition());
        void scheduleListController.invalidateScheduleQueries();
        return { pressed, notice: undefined, href: { pathname: LOBBY, query: { ...lobby } } };
      }
      if (action !== 'start' && !schedule?.isPendingUpload) throw new Error('Report is not completed');
      if (action === 'modify' && reportOfflineUseCase.isPastCheckOut(schedule!)) {
        // The report was finished in time. Changed now, it would be too late, and nobody could submit it any more.
        throw new Error(LL.schedule.schedule.tooLateToModify());
      }
      const { params, data } = await checkInReport(schedule);
      const firebaseReportID = data.firebaseReportID || data.reportID;
      if (!firebaseReportID) throw new Error('Failed to start report. Unable to get report ID');
      const isReturned = await reportOfflineUseCase.returnToCheckOut(firebaseReportID);
      const report = reportService.getCache({ firebaseReportID });
      if (action === 'modify') await reportOfflineUseCase.modifyReport(firebaseReportID);
      const isClosed = params.schedule.status === 'overdue' && params.schedule.enforceCheckOut;
      const isTooLate = action === 'start' && isClosed && !(report && getEnd(report));
      // Otherwise it would be the submission that says so, after all the work.
      const otherNotice = isTooLate ? LL.questionnaire.error.afterCheckoutTimeFailedMsg() : undefined;
      const notice = isReturned ? LL.schedule.schedule.tooLateToModify() : otherNotice;
      const pathname = action === 'view-details' ? '/questionnaire/summary' : '/questionnaire';
      return { pressed, notice, href: { pathname, query: { firebaseReportID, siteID: params.schedule.siteID } } };
    },
    onSuccess: ({ pressed, notice, href }) => {
      // Who has closed the sheet meanwhile, or opened that of another audit, isn't led away from there.
      const isOpenNow = rootStateStore.get(isStartReportBottomSheetOpenAtom);
      if (!isOpenNow || rootStateStore.get(selectedScheduleAtom) !== pressed) return;
      push(href);
      hideStartReportConfirmation();
      if (notice) toast.show(LL.common.overdue(), { message: notice, preset: 'warning' });
    },
    onError: (failure) => {
      // The server knows more of the audit than the list, which may still offer the same press.
      if (failure instanceof RefusalError) void scheduleListController.invalidateScheduleQueries();
    },
  });
  // Whoever opens the sheet again may be at another place by then.
  useEffect(() => (isOpen ? reset : undefined), [isOpen, reset]);

  const run = (action: Action) => () => mutate(action);

  return {
    isOpen,
    /** As the list has it now. */
    schedule,
    selectedSchedule,
    location,
    isStartingReport: useIsMutating({ mutationKey }) > 0,
    /** Why the last try failed, until the next one. */
    refusal: failureReason(error),
    startReport: run('start'),
    modifyReport: run('modify'),
    viewReportDetails: runWithConnectivityCheck(run('view-details')),
    showReports: () => {
      push(ROUTE.reports);
      hideStartReportConfirmation();
    },
  };
}

export type StartReportController = ReturnType<typeof useStartReportController>;
