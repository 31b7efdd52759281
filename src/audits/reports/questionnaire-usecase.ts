import { type Dayjs, isInOrder } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';

import { type CachedReport } from './cached-report';
import { type ReportAddress, type ReportUpdate, questionnaireRepository } from './questionnaire-repository';
import { reportOfflineUseCase } from './report-offline-usecase';
import { type ReportKey, reportService } from './report-service';

type CheckoutVerdict = {
  message: 'SUCCESS' | 'CHECK_OUT_BEFORE_CHECK_IN_TIME' | 'CHECK_OUT_AFTER_SCHEDULED_TIME';
  /** The times that were compared, for error reports. */
  info: string;
};

/** The reports of the server, with what the phone keeps of them. */
export class QuestionnaireUsecase {
  /**
   * Fetches a report and keeps it on the phone, unless what was entered there is newer. Gives nothing when the server has it
   * complete, and the phone has nothing of it: then there is nothing to answer.
   */
  async getQuestionnaire({ siteID, ...key }: ReportAddress & ReportKey): Promise<CachedReport | undefined> {
    const { firebaseReportID } = key;
    const report = await reportService.fetchReport({ siteID, firebaseReportID });
    const cached = reportService.getCache(key);
    if (report.status === 'complete' && !cached?.questions?.length) return undefined;
    const latest = reportService.getLatestReport([report, cached]);
    if (!latest.questions?.length) throw new Error('Failed to get questionnaire: The report has no questions');
    const value = { ...latest, site: latest.site || siteID, schedule: latest.schedule ?? cached?.schedule };
    await reportService.setCache({ ...key, value });
    return value;
  }

  updateQuestionnaire(update: ReportUpdate) {
    return update.auditType === 'team'
      ? questionnaireRepository.updateTeamQuestionnaireSection(update)
      : questionnaireRepository.updateQuestionnaire(update);
  }

  /** Whether an audit may be submitted now, or might have been at `checkOutAt`, when it ended without a network. */
  validateCheckoutTime({
    schedule,
    siteTimezone,
    datetimeIn,
    checkOutAt,
  }: {
    schedule: SiteScheduleDetail;
    siteTimezone: string;
    datetimeIn?: Dayjs;
    checkOutAt?: Dayjs;
  }): CheckoutVerdict {
    const { scheduleType, enforceCheckIn, enforceCheckOut } = schedule;
    if (scheduleType === 'adhoc' || !enforceCheckOut) return { message: 'SUCCESS', info: '' };
    if (!siteTimezone) throw new Error('Site timezone is not found');
    const { checkInTime, checkOutTime } = reportOfflineUseCase.getScheduledTime(schedule, siteTimezone);
    const currentSiteTime = reportOfflineUseCase.getCurrentSiteTime(siteTimezone);
    const endTime = checkOutAt?.tz(siteTimezone) ?? currentSiteTime;
    // A clock that was put right during the audit must not shut it in.
    const beforeDateTimeIn = !checkOutAt && endTime.isBefore(datetimeIn ?? endTime);
    const beforeStartTime = !isInOrder(checkInTime, endTime);
    if (beforeDateTimeIn || (enforceCheckIn && beforeStartTime)) {
      const info = [
        `beforeDateTimeIn: ${beforeDateTimeIn}`,
        `schedule.enforceCheckIn ${enforceCheckIn}`,
        `beforeStartTime: ${beforeStartTime}`,
        `currentSiteTime: ${endTime.format()}`,
        `scheduledTime.checkInTime: ${checkInTime.format()}`,
      ].join('\n');
      return { message: 'CHECK_OUT_BEFORE_CHECK_IN_TIME', info };
    }
    if (!isInOrder(endTime, checkOutTime)) {
      const info = `scheduledTime.checkOutTime: ${checkOutTime.format()}`;
      return { message: 'CHECK_OUT_AFTER_SCHEDULED_TIME', info };
    }
    return { message: 'SUCCESS', info: '' };
  }
}

export const questionnaireUsecase = new QuestionnaireUsecase();
