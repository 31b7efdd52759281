import { useCallback } from 'react';

import { type CheckInReportParams, reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { selectedScheduleAtom } from '@/audits/schedules/selected-schedule';
import { type Coordinates } from '@/domain/coordinates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { currentLL } from '@/i18n/i18n-context';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { locationAtom } from '@/services/location/location-state';
import { useLocationController } from '@/services/location/use-location-controller';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { rootStateStore } from '@/services/stores/root-state-store';

import { buildCheckInParams } from './check-in-params';
import { reportUsecase } from './report-usecase';

type GetLocation = ReturnType<typeof useLocationController>['getLocation'];

/** The position for a check-in. It must not be one that another app made up. */
export async function getCheckInPosition(getLocation: GetLocation): Promise<Coordinates> {
  let position;
  try {
    position = await getLocation();
  } catch (cause) {
    // A browser throws what is no error and has no words for a person.
    throw cause instanceof Error ? cause : new Error('Failed to get location', { cause });
  }
  if (!position) throw new Error('Failed to get location');
  // The fix that it was taken from.
  if (rootStateStore.get(locationAtom).isMocked) throw new Error(currentLL().common.locationMocked());
  return position;
}

async function reported<Result>(error_type: string, action: () => Promise<Result>): Promise<Result> {
  try {
    return await action();
  } catch (error) {
    observabilitySentry.logError(error, { error_type });
    throw error;
  }
}

/**
 * The check-in for the screens. Failures are reported and passed on, with words for the person. `watchesPosition`: while
 * the calling screen is in front, so that a check-in needn't wait for a fix.
 */
export function useCheckInReportController({ watchesPosition = false } = {}) {
  const { data: organization } = useUserOrganizationQuery();
  const { location, getLocation } = useLocationController({ enabled: watchesPosition });

  const checkIn = useCallback(
    async (way: 'openReport' | 'startCheckInReport', schedule: SiteScheduleDetail, known?: Coordinates | null) => {
      const coordinates = known ?? (await getCheckInPosition(getLocation));
      const startCheckInReportParams = buildCheckInParams(schedule, coordinates);
      const isOfflineMode = connectivityStateRepository.getEnabledOfflineMode();
      const params: CheckInReportParams = { startCheckInReportParams, schedule, organization, isOfflineMode };
      const data = await reportUsecase[way](params);
      void scheduleListController.invalidateScheduleQueries();
      return { params, data };
    },
    [getLocation, organization],
  );

  /** Puts the report of an audit on the phone. */
  const checkInReport = useCallback(
    (schedule: SiteScheduleDetail | undefined) =>
      reported('check_in_report_start_error', async () => {
        if (!schedule) throw new Error('Schedule is not selected or does not exist');
        return checkIn('openReport', schedule);
      }),
    [checkIn],
  );

  /** The server's id of a report. One that was begun without a network gets it now, if there is a network. */
  const ensureFirebaseReportID = useCallback(
    (id: string) =>
      reported('ensure_firebase_report_id_error', async () => {
        const presentID = reportService.getPresentID(id);
        if (!reportOfflineUseCase.isOfflineReport(presentID) || connectivityStateRepository.getEnabledOfflineMode()) {
          return presentID;
        }
        const report = reportService.getCache({ firebaseReportID: presentID });
        const { data } = await checkIn(
          'startCheckInReport',
          scheduleOf(presentID, report?.schedule),
          report?.coordinates,
        );
        return data.firebaseReportID!;
      }),
    [checkIn],
  );

  return { checkInReport, ensureFirebaseReportID, location, getLocation };
}

/** The row that was pressed last may be another audit by now. */
function scheduleOf(offlineReportID: string, ofReport: SiteScheduleDetail | undefined): SiteScheduleDetail {
  if (ofReport) return { ...ofReport, firebaseReportID: offlineReportID };
  const selected = rootStateStore.get(selectedScheduleAtom);
  if (!selected || reportOfflineUseCase.generateOfflineReportID({ schedule: selected }) !== offlineReportID) {
    throw new Error('Schedule is not selected or does not exist');
  }
  return { ...selected, firebaseReportID: '' };
}
