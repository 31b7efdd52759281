import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';

import { discardLeaderEntries } from './leader-entries';

/** The report of a team is submitted, by this person or another one. The network may go before the lists are fetched again. */
export function endTeamReport(reportID: string): void {
  scheduleOfflineRepository.setReportSubmitted(getFirebaseReportID(reportID));
  void scheduleListController.invalidateScheduleQueries();
  void discardLeaderEntries(reportID);
}
