import { findReportsOf, reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportRepository } from '@/audits/reports/report-repository';
import { saveInTurn } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { dayjs } from '@/domain/dates';
import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import { groupByScheduleDetails, sortFilterScheduleDetails } from '@/domain/schedule-lists';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { confirmed } from '@/services/api/confirmed';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { within } from '@/services/api/patience';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { organizationSettingsController } from '@/services/organization/organization-settings';

import { notBegun, NotOnPhoneError, scheduleOfflineRepository } from './schedule-offline-repository';
import { type ScheduleQueryParams, scheduleRepository } from './schedule-repository';

function detailsOf(reply: ApiResponse<ActiveScheduleDetails>): ActiveScheduleDetails {
  const data = dataOf(reply, `Failed to get schedules: ${reply.problem}`);
  if (!data) throw new Error('Failed to get schedules: The reply holds none');
  // Servers may leave out what is empty.
  return { ...data, details: (data.details ?? []).map((day) => ({ ...day, schedules: day.schedules ?? {} })) };
}

/**
 * The server's answer with what this phone has entered since. Rows stand where they stand in offline mode, so that none
 * jumps away from a press when the network returns.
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

/** Audits that were begun without a network: the server doesn't know of them until their reports get there. */
const isPhoneAhead = () => reportService.listCacheKeys().some((id) => reportOfflineUseCase.isOfflineReport(id));

const today = () => dayjs().format('YYYY-MM-DD');

const withoutFilter = ({ startDate, endDate }: ScheduleQueryParams): ScheduleQueryParams => ({ startDate, endDate });

/** Once its month or week is over, the calendar no longer leads to a day. So today's list has what waits here. */
function getEarlierWork({ startDate = '' }: ScheduleQueryParams): SiteScheduleDetail[] {
  if (startDate !== today()) return [];
  const isOver = (row: SiteScheduleDetail) =>
    reportOfflineUseCase.isAnswerAwaited(row) && scheduleOfflineRepository.isOver(row);
  return [...reportOfflineUseCase.getEarlierWork(startDate).filter((row) => !isOver(row)), ...listOpenTeams()];
}

/** A week after its day, an audit that a team never ended is shown only to those who still have answers for it. */
const getFirstDayOfTeams = () => dayjs().subtract(7, 'day').format('YYYY-MM-DD');

function listOpenTeams(): SiteScheduleDetail[] {
  const [first, present] = [getFirstDayOfTeams(), today()];
  return scheduleOfflineRepository
    .listOpenTeams()
    .filter(({ scheduledDate }) => scheduledDate !== present)
    .filter((row) => row.scheduledDate >= first || reportOfflineUseCase.hasUnsentSection(row))
    .map((row) => ({ ...row, isOfEarlierDay: true }));
}

/**
 * What the server would do with the query if it knew the reports of this phone, done with all audits of the days.
 * `earlier` are the audits that each day has beside its own.
 */
function answerFrom(
  all: ActiveScheduleDetails,
  query: ScheduleQueryParams,
  earlier: SiteScheduleDetail[] = [],
): ActiveScheduleDetails {
  const { siteIds, statuses, viewBy = ActiveScheduleViewByEnum.NONE } = query;
  const details = all.details.map(({ date, schedules: { allSchedules = [] } }) => {
    const audits = [...earlier, ...allSchedules];
    const atSites = siteIds?.length ? audits.filter(({ siteID }) => siteIds.includes(siteID)) : audits;
    const rows = sortFilterScheduleDetails(reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport(atSites), {
      ...query,
      status: [statuses ?? []].flat(),
    });
    return { date, schedules: groupByScheduleDetails(rows, viewBy) };
  });
  return { details };
}

/** As the server has it, whatever this phone has entered since: it tells what has become of a lost request. */
export async function fetchRows(day: string): Promise<SiteScheduleDetail[]> {
  const reply = await scheduleRepository.getActiveSchedule({ startDate: day, endDate: day });
  return detailsOf(reply).details.flatMap(({ schedules }) => Object.values(schedules).flat());
}

async function isReportGone({ firebaseReportID, scheduledDate }: SiteScheduleDetail): Promise<boolean> {
  const rows = await fetchRows(scheduledDate);
  // A reply without rows says nothing: the audit itself stays there.
  return rows.length > 0 && !rows.some((row) => row.firebaseReportID === firebaseReportID);
}

/** A day that has come waits no longer for what is asked of other days, which the next look shows. */
const OTHER_DAYS_MS = 3_000;

export class ScheduleUsecase {
  private openTeams?: Promise<void>;

  async getActiveSchedule(query: ScheduleQueryParams, isOffline: boolean): Promise<ActiveScheduleDetails> {
    if (isOffline) return this.getScheduleOfPhone(query);
    const earlier = getEarlierWork(query);
    const isAhead = isPhoneAhead() || earlier.length > 0;
    const asked = isAhead ? withoutFilter(query) : query;
    const features = organizationSettingsController.getFeatures();
    const otherDays = [this.lookForSubmitted(earlier)];
    if (query.startDate === today()) otherDays.push(this.lookForOpenTeams(features));
    const answers = Promise.allSettled(otherDays);
    const details = detailsOf(await scheduleRepository.getActiveSchedule(asked, features));
    scheduleOfflineRepository.saveActiveSchedule(asked, details);
    // Counted from here: on a slow line, all of them take as long as the day itself.
    await within(OTHER_DAYS_MS, answers).catch(() => undefined);
    if (isAhead) return answerFrom(details, query, getEarlierWork(query));
    // The first team's audit of another day has just been heard of: it can't be put among filtered or grouped rows.
    return getEarlierWork(query).length > 0 ? this.getActiveSchedule(query, false) : withCachedReports(details, query);
  }

  /** Days without audits are left out. */
  async getActivePeriodSchedule(query: ScheduleQueryParams): Promise<ActiveScheduleDetails> {
    const isAhead = isPhoneAhead();
    const asked = isAhead ? withoutFilter(query) : query;
    const details = detailsOf(await scheduleRepository.getActivePeriodSchedule(asked));
    if (!isAhead) return withCachedReports(details, query);
    const answer = answerFrom(details, query);
    return { details: answer.details.filter(({ schedules }) => Object.values(schedules).some((rows) => rows.length)) };
  }

  /** What is shown of a period, with what this phone has done since. */
  withWorkOfPhone(shown: ActiveScheduleDetails, query: ScheduleQueryParams): ActiveScheduleDetails {
    const isOffline = connectivityStateRepository.getEnabledOfflineMode();
    // Nothing is submitted without a network: a report that is gone was thrown away.
    const isReset = ({ firebaseReportID = '' }: SiteScheduleDetail) =>
      isOffline &&
      reportOfflineUseCase.isOfflineReport(firebaseReportID) &&
      !reportService.hasCache({ firebaseReportID });
    const details = shown.details.map(({ date, schedules: { allSchedules = [] } }) => {
      return {
        date,
        schedules: { allSchedules: allSchedules.map((row) => (isReset(row) ? { ...row, ...notBegun } : row)) },
      };
    });
    return withCachedReports({ ...shown, details }, query);
  }

  async getActiveScheduleProgress(query: ScheduleQueryParams): Promise<number | undefined> {
    const reply = await scheduleRepository.getActiveScheduleProgress(query);
    return dataOf(reply, `Failed to get the progress: ${reply.problem}`);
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
      return reportOfflineUseCase.resetOfflineReport({ schedule });
    }
    // A save that is on its way would find no report, and later ones have nothing left to send.
    await saveInTurn(firebaseReportID, async () => {
      const send = () => reportRepository.deleteReport({ firebaseReportId: firebaseReportID, siteId });
      await confirmed(send, () => isReportGone(schedule));
      reportService.removeCache({ firebaseReportID });
    });
    // Older reports of this audit, which were reset on other phones, must not come back instead.
    findReportsOf(schedule).forEach((id) => reportService.removeCache({ firebaseReportID: id }));
    scheduleOfflineRepository.setNotBegun(schedule);
  }

  /** What the server will probably answer, at once; nothing when the phone has no copy of the day. */
  getExpectedSchedule(query: ScheduleQueryParams): ActiveScheduleDetails | undefined {
    try {
      return this.getOfflineSchedule(query);
    } catch (error) {
      if (!(error instanceof NotOnPhoneError)) observabilitySentry.logError(error);
      return undefined;
    }
  }

  private getOfflineSchedule(query: ScheduleQueryParams): ActiveScheduleDetails {
    const allSchedules = scheduleOfflineRepository.getActiveSchedule(query);
    return answerFrom(
      { details: [{ date: query.startDate ?? '', schedules: { allSchedules } }] },
      query,
      getEarlierWork(query),
    );
  }

  /** Whether a submission without an answer has arrived is told by the list of its day. */
  private async lookForSubmitted(rows: SiteScheduleDetail[]): Promise<void> {
    const awaited = rows.filter((row) => reportOfflineUseCase.isAnswerAwaited(row));
    const days = new Set(awaited.map(({ scheduledDate }) => scheduledDate));
    await Promise.allSettled([...days].map((day) => this.getActiveSchedule({ startDate: day, endDate: day }, false)));
  }

  /** The day's lists, its groups and its counts are often asked for at once. */
  private lookForOpenTeams(features: ReturnType<typeof organizationSettingsController.getFeatures>) {
    this.openTeams ??= this.fetchOpenTeams(features).finally(() => (this.openTeams = undefined));
    return this.openTeams;
  }

  /** Somebody else may have begun it, or ended it, and this phone may not have seen its day. */
  private async fetchOpenTeams(features: ReturnType<typeof organizationSettingsController.getFeatures>) {
    if (!(await features)?.features?.devFeatures?.teamAudit?.TEAM_AUDIT_CHECKIN) return;
    const [startDate = today()] = [getFirstDayOfTeams(), ...listOpenTeams().map((row) => row.scheduledDate)].sort();
    const reply = await scheduleRepository.getActiveSchedule(
      {
        startDate,
        // For whoever has travelled back over midnight.
        endDate: dayjs().add(1, 'day').format('YYYY-MM-DD'),
        scheduleType: ['team'],
        statuses: [ScheduleSiteStatus.IN_PROGRESS, ScheduleSiteStatus.OVERDUE],
      },
      features,
    );
    const rows = detailsOf(reply).details.flatMap(({ schedules }) => schedules.allSchedules ?? []);
    scheduleOfflineRepository.saveOpenTeams(rows);
  }

  /** When the phone has no copy of the day, it may still have audits of earlier ones. */
  private getScheduleOfPhone(query: ScheduleQueryParams): ActiveScheduleDetails {
    try {
      return this.getOfflineSchedule(query);
    } catch (error) {
      const earlier = getEarlierWork(query);
      if (!(error instanceof NotOnPhoneError) || earlier.length === 0) throw error;
      const day = { date: query.startDate ?? '', schedules: {} };
      return { ...answerFrom({ details: [day] }, query, earlier), isDayMissing: true };
    }
  }
}

export const scheduleUsecase = new ScheduleUsecase();
