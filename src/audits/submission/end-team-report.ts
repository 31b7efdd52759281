import { areNeverSent } from '@/audits/reports/cached-report';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { reportService } from '@/audits/reports/report-service';
import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';

import { discardLeaderEntries } from './leader-entries';

/** The report of a team is submitted, by this person or another one. The network may go before the lists are fetched again. */
export function endTeamReport(reportID: string): void {
  scheduleOfflineRepository.setReportSubmitted(getFirebaseReportID(reportID));
  void scheduleListController.invalidateScheduleQueries();
  void discardLeaderEntries(reportID);
}

/** Whether this phone has answers that came too late for the report of a team. */
export const hasLateAnswers = (reportID: string): boolean =>
  reportService
    .listCacheKeys()
    .map((cacheKey) => reportService.getReportKey(cacheKey))
    .filter(({ firebaseReportID }) => firebaseReportID === reportID)
    .some((key) => {
      const report = reportService.getCache(key);
      return report !== undefined && areNeverSent(report);
    });
