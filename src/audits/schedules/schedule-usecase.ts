import { findReportsOf, reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportRepository } from '@/audits/reports/report-repository';
import { reportService } from '@/audits/reports/report-service';
import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import { groupByScheduleDetails, sortFilterScheduleDetails } from '@/domain/schedule-lists';
import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { NotOnPhoneError, scheduleOfflineRepository } from './schedule-offline-repository';
import { type ScheduleQueryParams, scheduleRepository } from './schedule-repository';

function detailsOf(reply: ApiResponse<ActiveScheduleDetails>): ActiveScheduleDetails {
  const data = dataOf(reply, `Failed to get schedules: ${reply.problem}`);
  if (!data?.details) throw new Error('Failed to get schedules: The reply holds none');
  return data;
}

/**
 * Rows as they are on this phone: the server doesn't know yet what was done here without a network. They stand where they
 * stand in offline mode, so that none jumps away from a press when the network returns.
 */
function withCachedReports(
  { details, ...others }: ActiveScheduleDetails,
  { sortFields, sortDirections }: ScheduleQueryParams,
): ActiveScheduleDetails {
  const patch = (rows: SiteScheduleDetail[]) =>
    sortFilterScheduleDetails(reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport(rows), {
      sortFields,
      sortDirections,
    });
  return {
    ...others,
    details: details.map((day) => {
      const { allSchedules } = day.schedules;
      return allSchedules ? { ...day, schedules: { ...day.schedules, allSchedules: patch(allSchedules) } } : day;
    }),
  };
}

/** What the server would do with the query, done with all audits of the day. */
function answerFrom(all: SiteScheduleDetail[], query: ScheduleQueryParams): ActiveScheduleDetails {
  const { siteIds, statuses, startDate = '', viewBy = ActiveScheduleViewByEnum.NONE } = query;
  const atSites = siteIds?.length ? all.filter(({ siteID }) => siteIds.includes(siteID)) : all;
  const rows = sortFilterScheduleDetails(atSites, { ...query, status: [statuses ?? []].flat() });
  return { details: [{ date: startDate, schedules: groupByScheduleDetails(rows, viewBy) }] };
}

export class ScheduleUsecase {
  async getActiveSchedule(query: ScheduleQueryParams, isOffline: boolean): Promise<ActiveScheduleDetails> {
    if (isOffline) return this.getOfflineSchedule(query);
    const details = detailsOf(await scheduleRepository.getActiveSchedule(query));
    scheduleOfflineRepository.saveActiveSchedule(query, details);
    return withCachedReports(details, query);
  }

  async getActivePeriodSchedule(query: ScheduleQueryParams): Promise<ActiveScheduleDetails> {
    return withCachedReports(detailsOf(await scheduleRepository.getActivePeriodSchedule(query)), query);
  }

  async getActiveScheduleProgress(query: ScheduleQueryParams): Promise<number> {
    const reply = await scheduleRepository.getActiveScheduleProgress(query);
    return dataOf(reply, `Failed to get the progress: ${reply.problem}`) ?? 0;
  }

  async getActiveScheduleIndicator(query: { startDate: string; endDate: string; users: string[] }) {
    const reply = await scheduleRepository.getActiveScheduleIndicator(query);
    return dataOf(reply, `Failed to get the marked days: ${reply.problem}`) ?? {};
  }

  /** Throws away what was answered. A report that the server knows goes there first. */
  async resetScheduleReport({
    siteId,
    schedule,
    enabledOfflineMode,
  }: {
    siteId: string;
    schedule: SiteScheduleDetail;
    enabledOfflineMode: boolean;
  }): Promise<void> {
    const { firebaseReportID } = schedule;
    if (enabledOfflineMode || !firebaseReportID || reportOfflineUseCase.isOfflineReport(firebaseReportID)) {
      reportOfflineUseCase.resetOfflineReport({ schedule });
      return;
    }
    await reportRepository.deleteReport({ firebaseReportId: firebaseReportID, siteId });
    reportService.removeCache({ firebaseReportID });
    // Older reports of this audit, which were reset on other phones, must not come back instead.
    findReportsOf(schedule).forEach((id) => reportService.removeCache({ firebaseReportID: id }));
    scheduleOfflineRepository.setNotBegun(schedule);
  }

  /**
   * What the server will probably answer, at once; nothing when the phone has no copy of the day. Rows keep the places
   * that the answer gives them: one that jumps away is missed.
   */
  getExpectedSchedule(query: ScheduleQueryParams): ActiveScheduleDetails | undefined {
    try {
      return withCachedReports(answerFrom(scheduleOfflineRepository.getActiveSchedule(query), query), query);
    } catch (error) {
      if (!(error instanceof NotOnPhoneError)) observabilitySentry.logError(error);
      return undefined;
    }
  }

  private getOfflineSchedule(query: ScheduleQueryParams): ActiveScheduleDetails {
    const rows = scheduleOfflineRepository.getActiveSchedule(query);
    return answerFrom(reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport(rows), query);
  }
}

export const scheduleUsecase = new ScheduleUsecase();
