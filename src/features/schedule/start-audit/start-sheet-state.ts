import { selectedScheduleAtom } from '@/audits/schedules/selected-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

export const isStartReportBottomSheetOpenAtom = personalCell(false);

/** Opens the start sheet of an audit. No hook, so that a press redraws the sheet alone and not the list. */
export function confirmStartReport(schedule: SiteScheduleDetail): void {
  rootStateStore.set(selectedScheduleAtom, schedule);
  rootStateStore.set(isStartReportBottomSheetOpenAtom, true);
}

export const hideStartReportConfirmation = (): void => rootStateStore.set(isStartReportBottomSheetOpenAtom, false);
