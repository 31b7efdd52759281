import { offlineAuditRepository } from '@/audits/questionnaires/offline-audit-repository';
import { type Coordinates } from '@/domain/coordinates';
import { type Dayjs, dayjs, isInOrder } from '@/domain/dates';
import { describeDuration } from '@/domain/durations';
import { type Questionnaire } from '@/domain/questionnaire';
import { ReportStatusLevel } from '@/domain/report-status';
import { isSameSchedule } from '@/domain/same-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { getAdhocStatus, getScheduleStatus } from '@/domain/schedule-day-status';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { isUserWithinTheSiteRadius } from '@/domain/site-radius';
import { currentLL } from '@/i18n/i18n-context';
import { isClockAutomatic } from '@/platform/device-clock';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Organization } from '@/services/organization/organization-settings';

import { type CachedReport, getEnd, getModification, getOfflineCheckOut } from './cached-report';
import { type CheckInReportResult, type StartCheckInReportParams } from './check-in-records';
import { lastChange } from './latest-report';
import { generateOfflineReport } from './offline-report';
import { type ReportOutline } from './questionnaire-cache-repository';
import { getFirebaseReportID, questionnaireRepository } from './questionnaire-repository';
import { reportService } from './report-service';

type OfSchedule = Pick<
  SiteScheduleDetail,
  'scheduleID' | 'questionnaireID' | 'siteID' | 'scheduledDate' | 'scheduleType'
>;

export interface CheckInReportParams {
  startCheckInReportParams: StartCheckInReportParams;
  schedule: SiteScheduleDetail;
  /** Its rules are needed only without a network. */
  organization?: Organization;
  isOfflineMode?: boolean;
  /** In milliseconds: how long to wait for the server. */
  patience?: number;
}

const checkOutRefusals = {
  'no-time-zone': 'Site schedule timezone or site schedule is not found',
  'too-late': 'Past the check-out time, please check out at the scheduled time',
};

/** Why an audit can't end without a network. */
export class CheckOutError extends Error {
  override readonly name = 'CheckOutError';

  constructor(readonly reason: keyof typeof checkOutRefusals) {
    super(checkOutRefusals[reason]);
  }
}

/** Whoever sets the phone's clock could begin and end audits at any time. */
export class ManualClockError extends Error {
  override readonly name = 'ManualClockError';

  constructor() {
    super('Unable to start report, Please enable auto date-time and auto time zone');
  }
}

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
    if (!isClockAutomatic()) throw new ManualClockError();
    return dayjs().tz(timeZone);
  }

  /** What the server does at a check-in, done with what is on the phone. Writes nothing. */
  startOfflineCheckInReport({ startCheckInReportParams, schedule, organization }: CheckInReportParams) {
    const { scheduleID, siteID, siteTimezone } = schedule;
    const firebaseReportID = schedule.firebaseReportID || findReportsOf(schedule)[0];
    const reportID = firebaseReportID || this.generateOfflineReportID({ schedule });
    const known = reportService.getCache({ firebaseReportID: reportID });
    // A blank report would take the place of the answers that the server has.
    if (!known && !this.isOfflineReport(reportID)) {
      const { reportNotLoaded, goOnline } = currentLL().questionnaire.error;
      throw new Error(`${reportNotLoaded()}. ${goOnline()}`);
    }
    const offlineQuestionnaire = known ? undefined : getOfflineQuestionnaire(schedule);
    if (!organization) throw new Error('Organization is not found');
    const userLocation = startCheckInReportParams.coordinates;
    if (!this.validateLocation({ userLocation, organization, scheduleSite: schedule })) {
      throw new Error('You are outside the site radius');
    }
    this.validateCheckInTime({ schedule, siteTimezone: siteTimezone || 'Asia/Jakarta' });

    const report =
      known ??
      generateOfflineReport({ offlineQuestionnaire: offlineQuestionnaire!, schedule, startCheckInReportParams });
    return { report, reportID, firebaseReportID, scheduleID, siteID } satisfies CheckInReportResult;
  }

  validateLocation({
    userLocation,
    organization,
    scheduleSite: { siteCoordinates, siteRadius, siteRadiusCustom },
  }: {
    userLocation: Coordinates;
    organization: Organization;
    scheduleSite: Pick<SiteScheduleDetail, 'siteCoordinates' | 'siteRadius' | 'siteRadiusCustom'>;
  }): boolean {
    const site = { coordinates: siteCoordinates, radius: siteRadius, radiusCustom: siteRadiusCustom };
    return isUserWithinTheSiteRadius(userLocation, organization, site);
  }

  /** Fails outside the window of the schedule. */
  validateCheckInTime({ schedule, siteTimezone }: { schedule: SiteScheduleDetail; siteTimezone: string }): void {
    const { scheduleType, enforceCheckIn, enforceCheckOut } = schedule;
    if (scheduleType === 'adhoc' || !(enforceCheckIn || enforceCheckOut)) return;
    const { checkInTime, checkOutTime } = this.getScheduledTime(schedule, siteTimezone);
    const now = this.getCurrentSiteTime(siteTimezone);
    const distance = describeDuration(Math.abs(now.diff(checkInTime, 'minute')));
    if (enforceCheckIn && !isInOrder(checkInTime, now)) throw new Error(`You are ${distance} early for check-in.`);
    if (enforceCheckOut && !isInOrder(now, checkOutTime)) throw new Error(`You are ${distance} late for check-in.`);
  }

  /** Fails when the audit had to end before now. */
  validateCheckOutTime({ schedule, siteTimezone }: { schedule: SiteScheduleDetail; siteTimezone: string }): void {
    if (schedule.scheduleType === 'adhoc' || !schedule.enforceCheckOut) return;
    const { checkOutTime } = this.getScheduledTime(schedule, siteTimezone);
    if (!isInOrder(this.getCurrentSiteTime(siteTimezone), checkOutTime)) throw new CheckOutError('too-late');
  }

  isPastCheckOut(schedule: SiteScheduleDetail): boolean {
    try {
      this.validateCheckOutTime({ schedule, siteTimezone: schedule.siteTimezone ?? 'Asia/Jakarta' });
      return false;
    } catch (error) {
      if (error instanceof CheckOutError) return true;
      throw error;
    }
  }

  /**
   * Ends an audit without a network. The report waits on the phone; resolves when it is stored there. One that has ended
   * already keeps its time.
   */
  async checkOutOfflineReport({ reportId }: { reportId: string }): Promise<void> {
    const report = reportService.getCache({ firebaseReportID: reportId });
    if (report && getOfflineCheckOut(report)) return;
    const { schedule } = report ?? {};
    if (!schedule?.siteTimezone) throw new CheckOutError('no-time-zone');
    this.validateCheckOutTime({ schedule, siteTimezone: schedule.siteTimezone });
    const value = { datetimeOut: dayjs().format(), isPendingUpload: true, checkedOut: null };
    await reportService.updateCache({ firebaseReportID: reportId, value });
  }

  /** Opens what was checked out for changes. It counts as it is until a new check-out or a submission. */
  async modifyReport(firebaseReportID: string): Promise<void> {
    const report = reportService.getCache({ firebaseReportID });
    if (!report) return;
    await reportService.updateCache({ firebaseReportID, value: getModification(report, dayjs().format()) });
  }

  /**
   * Makes a report that was being modified again what it was at its check-out, when its deadline has passed and the person
   * hadn't ended the modified one before. Tells whether it did.
   */
  async returnToCheckOut(firebaseReportID: string): Promise<boolean> {
    const report = reportService.getCache({ firebaseReportID });
    const { checkedOut, schedule } = report ?? {};
    if (!report || !checkedOut || !schedule || !this.isPastCheckOut(schedule)) return false;
    if (getEnd(report) || report.phoneTimes?.isCorrection) return false;
    await reportService.updateCache({ firebaseReportID, value: { ...checkedOut, checkedOut: null } });
    return true;
  }

  /** Resolves when the store has it: an app that ends now must not bring the answers back. */
  resetOfflineReport({ schedule }: { schedule: OfSchedule }): Promise<void> {
    const key = { firebaseReportID: this.generateOfflineReportID({ schedule }) };
    reportService.removeCache(key);
    return reportService.settled(key);
  }

  /**
   * Rows of single audits of other days that wait on this phone to be submitted: the server lacks something of them, or
   * somebody worked on them here since yesterday.
   */
  getEarlierWork(today: string): SiteScheduleDetail[] {
    const yesterday = dayjs(today).subtract(1, 'day').toISOString();
    const rows = new Map<string, SiteScheduleDetail>();
    const enteredAt = (key = '') => questionnaireRepository.getReportOutline(key)?.enteredAt ?? '';
    for (const key of reportService.listCacheKeys()) {
      const { schedule } = questionnaireRepository.getReportOutline(key) ?? {};
      const isOfOtherDay = schedule && dayOf(schedule.scheduledDate) !== today;
      if (!isOfOtherDay || reportService.getReportKey(key).auditType === 'team') continue;
      if (enteredAt(key) < yesterday && !questionnaireRepository.isUnsent(key)) continue;
      // Of several reports of an audit, the others were reset on another phone.
      const place = `${dayOf(schedule.scheduledDate)} ${offlineReportID(schedule)}`;
      if (enteredAt(key) < enteredAt(rows.get(place)?.firebaseReportID)) continue;
      rows.set(place, { ...schedule, firebaseReportID: key, status: getStatusOfBegun(schedule), isOfEarlierDay: true });
    }
    // The store gives its keys in any order, and no row may jump away from a press.
    return [...rows].sort(([one], [other]) => (one < other ? -1 : 1)).map(([, row]) => row);
  }

  /** Whether the phone holds answers of a team's audit that the server lacks. */
  hasUnsentSection({ firebaseReportID }: SiteScheduleDetail): boolean {
    return reportService.listCacheKeys().some((key) => {
      const { auditType, firebaseReportID: teamReportID } = reportService.getReportKey(key);
      const isOfReport = auditType === 'team' && getFirebaseReportID(teamReportID) === firebaseReportID;
      return isOfReport && questionnaireRepository.isUnsent(key);
    });
  }

  /** Whether the report was submitted as it is, and no answer came: the submission may have arrived. */
  isAnswerAwaited({ firebaseReportID = '' }: SiteScheduleDetail): boolean {
    const { submittedAt, isChangedSinceSubmission } = questionnaireRepository.getReportOutline(firebaseReportID) ?? {};
    return submittedAt !== undefined && !isChangedSinceSubmission;
  }

  /** Their rows, without what the server says of them now. */
  listAwaited(): SiteScheduleDetail[] {
    return reportService.listCacheKeys().flatMap((firebaseReportID) => {
      const { schedule } = questionnaireRepository.getReportOutline(firebaseReportID) ?? {};
      const row = schedule && { ...schedule, firebaseReportID };
      return row && this.isAnswerAwaited(row) ? [row] : [];
    });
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

/**
 * The present one comes first; others were reset on another phone. The row may be older than its report: a list that was
 * on its way at the check-in may have arrived after it.
 */
export function findReportsOf(schedule: SiteScheduleDetail): string[] {
  const reports = Object.entries(questionnaireRepository.getAllQuestionnairesFromCache());
  // An adhoc audit can be done twice a day. The first report is still here if the reply to its submission was lost.
  const isOver = ({ phoneTimes }: CachedReport) => schedule.scheduleType === 'adhoc' && phoneTimes?.submittedAt;
  return reports
    .filter(([, report]) => report.schedule && isSameSchedule(report.schedule, schedule) && !isOver(report))
    .sort(([, one], [, other]) => lastChange(other) - lastChange(one))
    .map(([id]) => id);
}

function getOfflineQuestionnaire({ questionnaireID }: SiteScheduleDetail): Questionnaire {
  const version = offlineAuditRepository.getQuestionnaireIdByQuestionnaireIndexId(questionnaireID);
  const questionnaire = version && offlineAuditRepository.getQuestionnaireById(version);
  if (!questionnaire) throw new Error('Failed to get questionnaire: Offline Questionnaire is not found');
  return questionnaire;
}

/** What the server says of an audit that was begun. */
function getStatusOfBegun(schedule: SiteScheduleDetail): ScheduleSiteStatus {
  const report = { status: ReportStatusLevel.DRAFT };
  if (schedule.scheduleType === 'adhoc') return getAdhocStatus(report).dayStatus;
  const day = dayjs.tz(dayOf(schedule.scheduledDate), schedule.siteTimezone || 'Asia/Jakarta');
  return getScheduleStatus(day, dayjs(), schedule, report).dayStatus;
}

function patchWithOfflineReport(row: SiteScheduleDetail, firebaseReportID: string, report?: ReportOutline) {
  if (!report) return row;
  const { status = row.status, isPendingUpload, totalAnswered = 0 } = report;
  return { ...row, status: status as ScheduleSiteStatus, firebaseReportID, totalAnswered, isPendingUpload };
}

/** "draft" is the server's word for a report that was begun; the row has its own for that. */
function patchWithServerReport(row: SiteScheduleDetail, report?: ReportOutline) {
  const isCompleted = row.status === 'completed';
  // The submission has arrived, and only its reply was lost: the phone still has the report, but nothing is left to do.
  if (!report || (isCompleted && !report.isChangedSinceSubmission)) return row;
  const { isPendingUpload, totalAnswered = report.totalAnsweredQuestions ?? 0 } = report;
  const known = isCompleted ? ScheduleSiteStatus.IN_PROGRESS : row.status;
  const status = !report.status || report.status === 'draft' ? known : (report.status as ScheduleSiteStatus);
  return { ...row, status, totalAnswered, isPendingUpload };
}

export const reportOfflineUseCase = new ReportOfflineUseCase();
