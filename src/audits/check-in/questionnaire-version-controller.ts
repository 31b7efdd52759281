import { useMutation, useQuery } from '@tanstack/react-query';
import { router, useNavigation } from 'expo-router';

import { useFirebaseReportIDParamController } from '@/audits/reports/questionnaire-params-controller';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useLocationController } from '@/services/location/use-location-controller';
import { hrefText } from '@/services/navigation/href';
import { ROUTE } from '@/services/navigation/routes';
import { queryClient } from '@/services/query/query-client';

import { getCheckInPosition } from './check-in-report-controller';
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
  const { getLocation } = useLocationController();
  const showScheduleList = useShowScheduleList();

  const { mutate, isPending } = useMutation({
    mutationKey: REDO,
    mutationFn: async () => {
      const coordinates = await getCheckInPosition(getLocation);
      return reportUsecase.redoReportWithUpdatedQuestionnaire({ firebaseReportID: oldReportID, coordinates });
    },
    onSuccess: ({ firebaseReportID, siteID }) => {
      showScheduleList();
      router.push(hrefText({ pathname: '/questionnaire', query: { firebaseReportID, siteID } }) as never);
      onRedone();
    },
    onError: () => {
      const isGone = !reportService.getCache({ firebaseReportID: oldReportID });
      if (isGone) showScheduleList();
    },
    onSettled: () => void scheduleListController.invalidateScheduleQueries(),
  });
  const redoReport = () => {
    // A second press comes before the button is drawn as disabled.
    if (queryClient.isMutating({ mutationKey: REDO }) === 0) mutate();
  };
  return { redoReport, isRedoing: isPending };
}

/** Closes the screens of an audit. The list beneath them stays as it was; a screen opened by its address has none. */
export function useShowScheduleList() {
  const navigation = useNavigation();
  return () => {
    const { name, state } = navigation.getState()?.routes[0] ?? {};
    const isOverSchedules = name === 'home' && state?.routes[state.index ?? 0]?.name === 'schedule';
    if (router.canDismiss()) router.dismissAll();
    if (!isOverSchedules) router.replace(ROUTE.schedules);
  };
}
