import { useMutation } from '@tanstack/react-query';

import { updateReport } from '@/audits/questionnaires/report-update';
import { type ReportUpdate } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { queryClient } from '@/services/query/query-client';

import { useReportAddress } from './report-address';

/** Both work on the screen's report, unless another id is given: that of a report which has just reached the server. */
interface Target {
  firebaseReportID?: string;
}

export function useUpdateQuestionnaireMutation() {
  const address = useReportAddress();
  return useMutation({
    mutationFn: ({ firebaseReportID, payload, isSubmitted }: Target & Pick<ReportUpdate, 'payload' | 'isSubmitted'>) =>
      updateReport({
        ...address,
        firebaseReportID: firebaseReportID || address.firebaseReportID,
        getPayload: () => payload,
        isSubmitted,
      }),
  });
}

/** Waits for the saves that are under way. The report leaves the phone when the server has accepted it. */
export function useSubmitQuestionnaireMutation() {
  const { siteID, ...address } = useReportAddress();
  return useMutation({
    mutationFn: ({ firebaseReportID = address.firebaseReportID, payload }: Target & { payload: object }) =>
      saveInTurn(firebaseReportID, () =>
        questionnaireUsecase.submitQuestionnaire({ siteID, firebaseReportID, payload }),
      ),
    onSuccess: () => {
      void scheduleListController.invalidateScheduleQueries();
      void queryClient.invalidateQueries({ queryKey: ['reports'] });
    },
  });
}
