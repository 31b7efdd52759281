import { type SiteScheduleDetail } from '@/domain/schedule';
import { openScreen } from '@/services/navigation/open-screen';

import { confirmStartReport } from './start-audit/start-sheet-state';

function startSchedule(schedule: SiteScheduleDetail): void {
  if (schedule.auditType === 'team') {
    openScreen('/questionnaire/team-lobby');
  } else {
    confirmStartReport(schedule);
  }
}

/** What a press on a row of the schedule lists does. Always the same function: rows aren't drawn again for it. */
export const useStartSchedule = () => startSchedule;
