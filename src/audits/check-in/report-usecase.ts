import { offlineAuditRepository } from '@/audits/questionnaires/offline-audit-repository';
import { hasUnsentEntries, isChangedSinceSubmission } from '@/audits/reports/cached-report';
import { type CheckInReportResult } from '@/audits/reports/check-in-records';
import { type CheckInReportParams, findReportsOf, reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportRepository } from '@/audits/reports/report-repository';
import { saveInTurn, settledSaves } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { checkInOf, CheckInRefusal, scheduleRepository } from '@/audits/schedules/schedule-repository';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { type Coordinates } from '@/domain/coordinates';
import { type Dayjs, dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { within } from '@/services/api/patience';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { buildCheckInParams } from './check-in-params';
import { upsertOfflineReportToServerReport } from './offline-report-upload';

const day = (date: Dayjs | string | undefined) => dayjs(date).format('YYYY-MM-DD');

/** How long a person waits at the site for an answer that the phone can do without. */
const AT_SITE_MS = 5_000;
/** After a check-in without an answer a shorter wait does, for half a minute: the line may only have been slow. */
const IN_SILENCE_MS = 1_500;
const SILENCE_MS = 30_000;
let unansweredAt = -Infinity;

/** Where an audit begins. Its failures say why, in words for the person. */
export class ReportUsecase {
  /**
   * For a person who wants to go on. When the server doesn't answer, the audit goes on as without a network, if the phone
   * has what that takes.
   */
  async openReport(params: CheckInReportParams): Promise<CheckInReportResult> {
    if (params.isOfflineMode || !canGoOnAlone(params)) return this.startCheckInReport(params);
    const isSilent = Date.now() - unansweredAt < SILENCE_MS;
    try {
      return await this.startCheckInReport({ ...params, patience: isSilent ? IN_SILENCE_MS : AT_SITE_MS });
    } catch (error) {
      if (error instanceof CheckInRefusal) throw error;
      if (!isSilent) unansweredAt = Date.now();
      observabilitySentry.logEvent('No answer to a check-in', { reason: String(error) });
      const { schedule } = params;
      // The server may have given the report its own id before it fell silent.
      const firebaseReportID = schedule.firebaseReportID && reportService.getPresentID(schedule.firebaseReportID);
      return checkInOffline({ ...params, schedule: { ...schedule, firebaseReportID } });
    }
  }

  /** Puts the report of the schedule on the phone, with all that was entered there or elsewhere. */
  async startCheckInReport(params: CheckInReportParams): Promise<CheckInReportResult> {
    if (params.isOfflineMode) return checkInOffline(params);
    const { schedule, startCheckInReportParams, patience } = params;
    const offlineReportID = reportOfflineUseCase.generateOfflineReportID({ schedule });
    await takeUpUnsentReport(schedule, offlineReportID, patience);
    const offlineReport = reportService.getCache({ firebaseReportID: offlineReportID });
    // Unless it gets this one, the server begins a second, empty report.
    if (offlineReport) {
      return within(patience, upsertOfflineReportToServerReport({ offlineReport, startCheckInReportParams }));
    }
    if (schedule.firebaseReportID === offlineReportID) throw new Error('Failed to get offline report');
    try {
      return await checkInOnline(params);
    } catch (error) {
      const correction = error instanceof CheckInRefusal && (await takeUpCorrection(schedule));
      if (!correction) throw error;
      return correction;
    }
  }

  /** Asks the server whether the questionnaire of a report has been replaced. */
  async checkNewVersionOfQuestionnaire(firebaseReportID: string): Promise<{ latestQuestionnaire: boolean }> {
    const report = reportService.getCache({ firebaseReportID });
    if (!report) throw new Error('Failed to get report');
    const { questionnaire, schedule, datetimeScheduled } = report;
    if (!schedule?.questionnaireID || !questionnaire) {
      throw new Error(`Failed to get questionnaire ID ${schedule?.questionnaireID} ${questionnaire}`);
    }
    const update = await offlineAuditRepository.getQuestionnaireUpdate({
      query: { startDate: day(datetimeScheduled), endDate: day(datetimeScheduled) },
      questionnaireMap: { [schedule.questionnaireID]: questionnaire },
    });
    const latest = update?.questionnaireMap?.[schedule.questionnaireID];
    if (!latest) throw new Error('Failed to get new questionnaire map');
    return { latestQuestionnaire: latest === questionnaire };
  }

  /**
   * Throws a report away and begins it anew with the present questionnaire. When it fails and the report is no longer on
   * the phone, there is none any more.
   */
  async redoReportWithUpdatedQuestionnaire({
    firebaseReportID,
    coordinates,
  }: {
    firebaseReportID: string;
    coordinates: Coordinates;
  }) {
    const report = reportService.getCache({ firebaseReportID });
    if (!report) throw new Error('Failed to get report');
    if (!report.schedule) throw new Error('Failed to get report schedule');
    const schedule = { ...report.schedule, firebaseReportID };
    await scheduleUsecase.resetScheduleReport({ siteId: schedule.siteID, schedule, enabledOfflineMode: false });
    const startCheckInReportParams = buildCheckInParams(schedule, coordinates);
    startCheckInReportParams.metadata.offline.isCheckInOffline = true;
    return checkInOnline({
      schedule: { ...schedule, firebaseReportID: '', status: ScheduleSiteStatus.NOT_STARTED },
      startCheckInReportParams: { ...startCheckInReportParams, onlyCreateReport: false },
    });
  }

  /** The newest come first, 20 at a time; those of today unless days are given. */
  getReportList<Reports>({ startDate, endDate, ...params }: { startDate?: string; endDate?: string; page?: number }) {
    return reportRepository.getReportList<Reports>({
      sortType: 'desc',
      limit: 20,
      ...params,
      startDate: startDate ?? day(dayjs()),
      endDate: endDate ?? day(dayjs()),
      sortBy: 'scheduleDate',
    });
  }
}

/** Whether the phone has what a check-in without a network takes. It is tried out, which writes nothing. */
function canGoOnAlone(params: CheckInReportParams): boolean {
  try {
    reportOfflineUseCase.startOfflineCheckInReport(params);
    return true;
  } catch {
    return false;
  }
}

async function checkInOffline(params: CheckInReportParams): Promise<CheckInReportResult> {
  const result = reportOfflineUseCase.startOfflineCheckInReport(params);
  const { report, reportID, firebaseReportID } = result;
  const key = { firebaseReportID: reportID };
  // A report that is there already isn't stored again: it would count as newer than it is.
  if (!reportService.getCache(key)) await reportService.setCache({ ...key, value: report });
  if (firebaseReportID !== params.schedule.firebaseReportID) {
    scheduleOfflineRepository.setBegun(params.schedule, firebaseReportID);
  }
  return result;
}

async function checkInOnline({
  schedule,
  startCheckInReportParams,
  patience,
}: CheckInReportParams): Promise<CheckInReportResult> {
  const wasOnPhone = reportService.hasCache({ firebaseReportID: schedule.firebaseReportID ?? '' });
  // The server's copy is complete only when the answers that are still on their way have arrived.
  if (schedule.firebaseReportID) await within(patience, settledSaves(schedule.firebaseReportID));
  const reply = await scheduleRepository.startCheckInReport(startCheckInReportParams, patience);
  const checkIn = checkInOf(reply, 'Failed to start report');
  const { firebaseReportID, siteID = schedule.siteID, report } = checkIn;
  if (!firebaseReportID || !report) throw new Error('Failed to start report. Unable to get report ID');
  // The list was older than a reset on another phone. What only this one has goes on in the server's new report.
  if (wasOnPhone && firebaseReportID !== schedule.firebaseReportID) {
    const present = { ...schedule, firebaseReportID, totalAnswered: report.totalAnswered };
    return reportUsecase.startCheckInReport({ schedule: present, startCheckInReportParams, patience });
  }

  scheduleOfflineRepository.setBegun(schedule, firebaseReportID);
  // A redo, and a reset without a network, find the report by its schedule.
  const fromServer = { ...report, schedule: { ...schedule, firebaseReportID } };
  let isAwaited = true;
  const turn = saveInTurn(firebaseReportID, async () => {
    // The person hasn't waited so long, and answers the phone's copy by now.
    if (!isAwaited) return fromServer;
    const onPhone = reportService.getCache({ firebaseReportID });
    if (onPhone?.questions?.length) {
      const copies = [fromServer, { ...onPhone, schedule: fromServer.schedule }];
      return reportService.useLatestReport(firebaseReportID, siteID, copies);
    }
    // It was submitted or thrown away since the server was asked, whose copy would bring it back.
    if (wasOnPhone && firebaseReportID === schedule.firebaseReportID) {
      throw new CheckInRefusal('This audit has ended in the meantime');
    }
    await reportService.setCache({ firebaseReportID, value: fromServer });
    return fromServer;
  });
  const latest = await within(patience, turn).finally(() => (isAwaited = false));
  return { ...checkIn, firebaseReportID, siteID, report: latest };
}

/** The server begins no audit anew that was submitted. If the reply to that got lost, the person may have changed it since. */
async function takeUpCorrection(schedule: SiteScheduleDetail): Promise<CheckInReportResult | undefined> {
  const { firebaseReportID = '', scheduleID, siteID } = schedule;
  const report = reportService.getCache({ firebaseReportID });
  if (!report || !isChangedSinceSubmission(report)) return undefined;
  await reportService.noteTimes({ firebaseReportID }, { isCorrection: true });
  return { firebaseReportID, reportID: firebaseReportID, report, scheduleID, siteID };
}

/**
 * Another phone may have reset the audit while this one had no network, and whoever did that doesn't know what was typed
 * here. The server has no report for it any more, so it goes there like one that was begun without a network.
 */
async function takeUpUnsentReport(
  schedule: SiteScheduleDetail,
  offlineReportID: string,
  patience?: number,
): Promise<void> {
  const { firebaseReportID = '', siteID, totalAnswered } = schedule;
  const oldID = reportService.hasCache({ firebaseReportID }) ? undefined : findReportsOf(schedule)[0];
  if (!oldID || oldID === offlineReportID || reportService.getReportKey(oldID).auditType === 'team') return;
  await within(patience, settledSaves(oldID));
  const report = reportService.getCache({ firebaseReportID: oldID });
  if (!report || !hasUnsentEntries(report)) return;
  // The other phone may have begun the audit anew after its reset: what was answered there since stays.
  if (totalAnswered) {
    const begunAnew = await within(patience, reportService.fetchReport({ siteID, firebaseReportID }));
    if (reportService.getLatestReport([begunAnew, report]) !== report) return;
  }
  await reportService.changeID(oldID, offlineReportID);
}

export const reportUsecase = new ReportUsecase();
