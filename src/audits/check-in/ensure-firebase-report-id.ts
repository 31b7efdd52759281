import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { selectedScheduleAtom } from '@/audits/schedules/selected-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { rootStateStore } from '@/services/stores/root-state-store';

import { buildCheckInParams } from './check-in-params';
import { getCheckInPosition } from './check-in-position';
import { reportUsecase } from './report-usecase';

/**
 * The server's id of a report. One that was begun without a network gets it now. The phone's position is asked for only
 * when the report doesn't say where it was begun.
 */
export async function ensureFirebaseReportID(id: string): Promise<string> {
  const presentID = reportService.getPresentID(id);
  if (!reportOfflineUseCase.isOfflineReport(presentID)) return presentID;
  const report = reportService.getCache({ firebaseReportID: presentID });
  const schedule = scheduleOf(presentID, report?.schedule);
  const coordinates = report?.coordinates ?? (await getCheckInPosition());
  const startCheckInReportParams = buildCheckInParams(schedule, coordinates);
  const { firebaseReportID } = await reportUsecase.startCheckInReport({ startCheckInReportParams, schedule });
  void scheduleListController.invalidateScheduleQueries();
  return firebaseReportID!;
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
