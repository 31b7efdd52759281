import { useFirebaseReportIDParamController } from '@/audits/reports/questionnaire-params-controller';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useLocationController } from '@/services/location/use-location-controller';
import { openScreen, returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { useLeaveInFront } from '@/services/navigation/use-router';
import { useQuery } from '@/services/query/queries';
import { useSingleMutation } from '@/services/query/use-single-mutation';

import { getCheckInPosition } from './check-in-position';
import { reportUsecase } from './report-usecase';

const REDO = ['schedules', 'redo-report'];

/** Whether the questionnaire of the screen's report is still the newest version. */
export function useIsQuestionnaireChangedQuery() {
  const [firebaseReportID] = useFirebaseReportIDParamController();
  return useQuery({
    queryKey: ['schedules', 'questionnaires', 'isQuestionnaireChanged', firebaseReportID],
    queryFn: () => reportUsecase.checkNewVersionOfQuestionnaire(firebaseReportID),
    enabled: firebaseReportID !== '',
    refetchInterval: 60_000,
  });
}

/**
 * Begins the screen's report anew with the present questionnaire. The new report takes the place of all screens of the
 * old one. `onRedone` tells the person; of failures they are told already.
 */
export function useRedoReport({ onRedone }: { onRedone: () => void }) {
  const [oldReportID] = useFirebaseReportIDParamController();
  // Watches the position, so that a redo needn't wait for a fix.
  useLocationController();

  const leaveInFront = useLeaveInFront();

  const { mutate, isPending } = useSingleMutation({
    mutationKey: REDO,
    mutationFn: async () => {
      const coordinates = await getCheckInPosition();
      return reportUsecase.redoReportWithUpdatedQuestionnaire({ firebaseReportID: oldReportID, coordinates });
    },
    onSuccess: ({ firebaseReportID, siteID }) => {
      leaveInFront(() => {
        returnTo(ROUTE.schedules);
        openScreen({ pathname: '/questionnaire', query: { firebaseReportID, siteID } });
      });
      onRedone();
    },
    onError: () => {
      const isGone = !reportService.getCache({ firebaseReportID: oldReportID });
      if (isGone) leaveInFront(() => returnTo(ROUTE.schedules));
    },
    onSettled: () => void scheduleListController.invalidateScheduleQueries(),
  });
  return { redoReport: () => mutate(), isRedoing: isPending };
}
