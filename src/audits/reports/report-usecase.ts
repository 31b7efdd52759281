import { buildCheckInParams } from '@/audits/schedules/check-in-params';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { type CheckInReportResult, scheduleRepository } from '@/audits/schedules/schedule-repository';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { type Coordinates } from '@/domain/coordinates';
import { type Dayjs, dayjs } from '@/domain/dates';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { failureText } from '@/services/api/envelope';

import { type CachedReport } from './cached-report';
import { offlineAuditRepository } from './offline-audit-repository';
import { mergeOfflineReportWithServerReport, upsertOfflineReportToServerReport } from './offline-report-upload';
import { type CheckInReportParams, findReportOf, reportOfflineUseCase } from './report-offline-usecase';
import { reportRepository } from './report-repository';
import { saveInTurn, settledSaves } from './report-saves';
import { reportService } from './report-service';
import { getFingerprint } from './same-content';

const day = (date: Dayjs | string | undefined) => dayjs(date).format('YYYY-MM-DD');

/** Where an audit begins. Its failures say why, in words for the person. */
export class ReportUsecase {
  /** Puts the report of the schedule on the phone, with all that was entered there or elsewhere. */
  async startCheckInReport(params: CheckInReportParams): Promise<CheckInReportResult> {
    if (params.isOfflineMode) return checkInOffline(params);
    const { schedule, startCheckInReportParams } = params;
    const offlineReportID = reportOfflineUseCase.generateOfflineReportID({ schedule });
    const offlineReport = reportService.getCache({ firebaseReportID: offlineReportID });
    // Without it the server would begin a second, empty report.
    if (offlineReport) return upsertOfflineReportToServerReport({ offlineReport, startCheckInReportParams });
    if (schedule.firebaseReportID === offlineReportID) throw new Error('Failed to get offline report');
    return checkInOnline(params);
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

async function checkInOffline(params: CheckInReportParams): Promise<CheckInReportResult> {
  const result = reportOfflineUseCase.startOfflineCheckInReport(params);
  const { report, reportID, firebaseReportID } = result;
  const key = { firebaseReportID: reportID };
  // To store it again would make it newer than it is.
  if (!reportService.getCache(key)) await reportService.setCache({ ...key, value: report });
  if (firebaseReportID !== params.schedule.firebaseReportID) {
    scheduleOfflineRepository.setBegun(params.schedule, firebaseReportID);
  }
  return result;
}

async function checkInOnline({
  schedule,
  startCheckInReportParams,
}: CheckInReportParams): Promise<CheckInReportResult> {
  // What is still on its way belongs to the report that the server is about to give.
  if (schedule.firebaseReportID) await settledSaves(schedule.firebaseReportID);
  const { ok, data } = await scheduleRepository.startCheckInReport(startCheckInReportParams);
  if (!ok) throw new Error(failureText(data) ?? 'Failed to start report');
  const { firebaseReportID, siteID = schedule.siteID, report } = data?.data ?? {};
  if (!firebaseReportID || !report) throw new Error('Failed to start report. Unable to get report ID');

  scheduleOfflineRepository.setBegun(schedule, firebaseReportID);
  // A redo, and a reset without a network, find the report by its schedule.
  const fromServer = { ...report, schedule: { ...schedule, firebaseReportID } };
  if (!reportService.getCache({ firebaseReportID })) await takeOverUnsentAnswers(firebaseReportID, fromServer);
  const latest = await saveInTurn(firebaseReportID, async () => {
    const onPhone = reportService.getCache({ firebaseReportID });
    if (onPhone?.questions?.length) {
      const copies = [fromServer, { ...onPhone, schedule: fromServer.schedule }];
      return reportService.useLatestReport(firebaseReportID, siteID, copies);
    }
    await reportService.setCache({ firebaseReportID, value: fromServer });
    return fromServer;
  });
  return { ...data?.data, firebaseReportID, siteID, report: latest };
}

/**
 * Another phone may have reset the audit while this one had no network. What was typed here since the last save is
 * unknown to whoever did that, so it goes on in the report that takes the place of the old one.
 */
async function takeOverUnsentAnswers(firebaseReportID: string, begun: CachedReport): Promise<void> {
  // One that another phone has submitted can't be told from one that was reset: an adhoc audit can be done again.
  if (begun.totalAnswered || begun.schedule!.scheduleType === 'adhoc') return;
  const oldID = findReportOf(begun.schedule!);
  const old = oldID && reportService.getCache({ firebaseReportID: oldID });
  if (!old || old.questionnaire !== begun.questionnaire) return;
  const { enteredAt, confirmed } = old.phoneTimes ?? {};
  if (!enteredAt || confirmed === getFingerprint(old.questions)) return;
  const { schedule, datetimeUpdated: serverUpdatedAt } = begun;
  const entries = mergeOfflineReportWithServerReport({ offlineReport: old, serverReport: begun });
  const value = { ...entries, schedule, phoneTimes: { enteredAt, serverUpdatedAt } };
  await reportService.setCache({ firebaseReportID, value });
  reportService.removeCache({ firebaseReportID: oldID });
}

export const reportUsecase = new ReportUsecase();
