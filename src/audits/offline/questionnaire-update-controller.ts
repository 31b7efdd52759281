import { useGlobalSearchParams } from 'expo-router';
import { useAtom, useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { organizationSettingsService } from '@/audits/schedules/organization-settings-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useToday } from '@/audits/schedules/use-today';
import { dayjs } from '@/domain/dates';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useOrganizationPrioritiesQuery } from '@/services/issue-settings/organization-priorities';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { useQuery } from '@/services/query/queries';
import { authedTokenAtom } from '@/services/session/auth-state';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { isOfflineAuditStatusShownAtom, OfflineAuditStatus, offlineAuditStatusAtom } from './offline-audit-state';
import { offlineAuditUsecase } from './offline-audit-usecase';

/** Milliseconds for which a result stands. */
const RESULT_TIME = 10_000;
const results: OfflineAuditStatus[] = [
  OfflineAuditStatus.UP_TO_DATE,
  OfflineAuditStatus.SUCCESS,
  OfflineAuditStatus.CANCELLED,
];

/** What a person is told. Of failures they are told already. */
export interface Notices {
  /** For who has asked. */
  onUpToDate?: () => void;
  onDownloaded: () => void;
}

export const tellResult =
  ({ onUpToDate, onDownloaded }: Notices) =>
  (status: OfflineAuditStatus | undefined) => {
    if (status === OfflineAuditStatus.UP_TO_DATE) onUpToDate?.();
    // The first download of a day without audits brings nothing.
    if (status === OfflineAuditStatus.SUCCESS && offlineAuditUsecase.countQuestionnaires() > 0) onDownloaded();
  };

/** The day that the schedule screen shows, "YYYY-MM-DD"; today elsewhere. */
export function useQuestionnaireDay(): string {
  const date = String(useGlobalSearchParams().date);
  const today = useToday();
  return dayjs(date, 'YYYY-MM-DD', true).isValid() ? date : today;
}

/** Whether newer questionnaires are fetched without a question. */
export const useHasAutomaticDownloads = () => useAuthedUser().data?.downloadModes === 'auto';

/** After a result the next check may begin. A failure waits for a person, if there is one who sees it. */
function useStatusReturn() {
  const [status, setStatus] = useAtom(offlineAuditStatusAtom);
  const isShown = useAtomValue(isOfflineAuditStatusShownAtom);
  const isOver = results.includes(status) || (status === OfflineAuditStatus.FAILED && !isShown);
  useEffect(() => {
    if (!isOver) return;
    const timer = setTimeout(() => setStatus(OfflineAuditStatus.REFRESH), RESULT_TIME);
    return () => clearTimeout(timer);
  }, [isOver, status, setStatus]);
}

/** For as long as it is mounted, all that today's audits need is kept on the phone. */
export function useQuestionnaireUpdateController(notices: Notices): void {
  const token = useAtomValue(authedTokenAtom);
  const { isOffline, hasInternetConnection } = useConnectivity();
  const { data: organization } = useUserOrganizationQuery();
  const isAutomatic = useHasAutomaticDownloads();
  const day = useQuestionnaireDay();
  useStatusReturn();
  // Offline, both are what their last fetch left.
  scheduleListController.useAllForDateQuery();
  useOrganizationPrioritiesQuery();

  useQuery({
    queryKey: ['get-questionnaire-update'],
    queryFn: async () => {
      tellResult(notices)(await offlineAuditUsecase.updateQuestionnaires(day, { isAutomatic }));
      return null;
    },
    enabled: Boolean(token) && hasInternetConnection && !isOffline,
    refetchInterval: organizationSettingsService.getScheduleUpdateInterval(organization ?? {}),
    retry: false,
  });
}
