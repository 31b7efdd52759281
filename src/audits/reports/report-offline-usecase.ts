import { type Dayjs, dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { type ScheduleSiteStatus } from '@/domain/schedule-status';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { type ReportOutline } from './questionnaire-cache-repository';
import { questionnaireRepository } from './questionnaire-repository';
import { reportService } from './report-service';

type OfSchedule = Pick<
  SiteScheduleDetail,
  'scheduleID' | 'questionnaireID' | 'siteID' | 'scheduledDate' | 'scheduleType'
>;

const OFFLINE_PREFIX = 'offline-report-';
const LAST_MINUTE = 23 * 60 + 59;

/** Formatting thousands of dates that have their form already would hold up a long list. */
const dayOf = (date: string) => (/^\d{4}-\d\d-\d\d$/.test(date) ? date : dayjs(date).format('YYYY-MM-DD'));

const offlineReportID = ({ scheduleID, questionnaireID, siteID, scheduledDate, scheduleType }: OfSchedule) =>
  OFFLINE_PREFIX + [scheduleID, questionnaireID, siteID, dayOf(scheduledDate), scheduleType].join('-');

/** A point of the schedule's day by the clocks at the site. */
function atMinute({ scheduledDate }: OfSchedule, minute: number, timeZone: string): Dayjs {
  const wallClock = dayjs.utc(dayOf(scheduledDate)).add(minute, 'minute').format('YYYY-MM-DD HH:mm');
  return dayjs.tz(wallClock, timeZone);
}

/** The rules of audits that go on without a network. */
export class ReportOfflineUseCase {
  /** The same schedule gives the same id on the same day. Its report is known by it until the server has it. */
  generateOfflineReportID({ schedule }: { schedule: OfSchedule }): string {
    const reportID = offlineReportID(schedule);
    const { scheduleID, questionnaireID, siteID, scheduledDate, scheduleType } = schedule;
    observabilitySentry.logEvent('Generated offline report ID', {
      ...{ reportID, scheduleID, questionnaireID, siteID, scheduledDate, scheduleType },
      timestamp: Date.now(),
    });
    return reportID;
  }

  isOfflineReport(id: string | undefined): boolean {
    return id?.startsWith(OFFLINE_PREFIX) ?? false;
  }

  getScheduledTime(schedule: SiteScheduleDetail, timeZone: string): { checkInTime: Dayjs; checkOutTime: Dayjs } {
    return {
      checkInTime: atMinute(schedule, schedule.startTime || 0, timeZone),
      checkOutTime: atMinute(schedule, schedule.endTime || LAST_MINUTE, timeZone),
    };
  }

  getCurrentSiteTime(timeZone: string): Dayjs {
    return dayjs().tz(timeZone);
  }

  resetOfflineReport({ schedule }: { schedule: OfSchedule }): void {
    reportService.removeCache({ firebaseReportID: this.generateOfflineReportID({ schedule }) });
  }

  /** Rows with what the reports on this phone say about them. A row that none speaks of stays the same record. */
  patchSiteScheduleDetailWithOfflineReport(rows: SiteScheduleDetail[]): SiteScheduleDetail[] {
    const index = questionnaireRepository.getQuestionnaireIndexes();
    if (Object.keys(index).length === 0) return rows;
    const outlineOf = (key: string) => questionnaireRepository.getReportOutline(key);
    return rows.map((row) => {
      const offlineID = offlineReportID(row);
      if (index[offlineID]) return patchWithOfflineReport(row, offlineID, outlineOf(offlineID));
      const { firebaseReportID } = row;
      return firebaseReportID && index[firebaseReportID]
        ? patchWithServerReport(row, outlineOf(firebaseReportID))
        : row;
    });
  }
}

function patchWithOfflineReport(row: SiteScheduleDetail, firebaseReportID: string, report?: ReportOutline) {
  if (!report) return row;
  const { status = row.status, isPendingUpload, totalAnswered = 0 } = report;
  return { ...row, status: status as ScheduleSiteStatus, firebaseReportID, totalAnswered, isPendingUpload };
}

/** "draft" is the server's word for a report that was begun; the row has its own for that. */
function patchWithServerReport(row: SiteScheduleDetail, report?: ReportOutline) {
  if (!report) return row;
  const { isPendingUpload, totalAnswered = report.totalAnsweredQuestions ?? 0 } = report;
  const status = !report.status || report.status === 'draft' ? row.status : (report.status as ScheduleSiteStatus);
  return { ...row, status, totalAnswered, isPendingUpload };
}

export const reportOfflineUseCase = new ReportOfflineUseCase();
