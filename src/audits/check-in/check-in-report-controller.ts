import { useCallback } from 'react';

import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useLocationController } from '@/services/location/use-location-controller';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';

import { buildCheckInParams } from './check-in-params';
import { getCheckInPosition } from './check-in-position';
import { ensureFirebaseReportID } from './ensure-firebase-report-id';
import { reportUsecase } from './report-usecase';

/**
 * The check-in for the screens. Failures are reported and passed on, with words for the person. `watchesPosition`: while
 * the calling screen is in front, so that a check-in needn't wait for a fix.
 */
export function useCheckInReportController({ watchesPosition = false } = {}) {
  const { data: organization } = useUserOrganizationQuery();
  const { location } = useLocationController({ enabled: watchesPosition });

  /** Puts the report of an audit on the phone. */
  const checkInReport = useCallback(
    async (schedule: SiteScheduleDetail | undefined) => {
      try {
        if (!schedule) throw new Error('Schedule is not selected or does not exist');
        const startCheckInReportParams = buildCheckInParams(schedule, await getCheckInPosition());
        const isOfflineMode = connectivityStateRepository.getEnabledOfflineMode();
        const params = { startCheckInReportParams, schedule, organization, isOfflineMode };
        const data = await reportUsecase.openReport(params);
        void scheduleListController.invalidateScheduleQueries();
        return { params, data };
      } catch (error) {
        observabilitySentry.logError(error, { error_type: 'check_in_report_start_error' });
        throw error;
      }
    },
    [organization],
  );

  return { checkInReport, ensureFirebaseReportID, location };
}
