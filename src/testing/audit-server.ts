import { type CheckInReportResult, type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { dayjs } from '@/domain/dates';
import { type Questionnaire } from '@/domain/questionnaire';
import { type Report } from '@/domain/report';
import { ReportStatusLevel } from '@/domain/report-status';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { getScheduleStatus, isScheduleActiveByDateTime } from '@/domain/schedule-day-status';
import { type ApiRequest } from '@/services/api/send-request';

import { Refusal } from './mortal-phone';

interface ServerReport extends Report {
  id: string;
  date: string;
  deviceTimeIn: string;
  correctedAt?: string;
}

interface Submission extends Pick<Report, 'questions' | 'signatures'> {
  checkOutAt: string;
  submittedAt: string;
}

const submittedAlready = () => new Refusal(409, 'This report has been submitted already');

/** A back end with one audit a day, which one person does alone. It judges requests by the rules of the real one. */
export class AuditServer {
  reports: ServerReport[] = [];
  /** Otherwise it refuses each submission but the first. */
  takesCorrections = true;
  /** What cloud storage holds, by its paths. */
  readonly files = new Map<string, unknown>();
  private count = 0;

  /** `versions` of the questionnaire: the last one is in use. */
  constructor(
    private readonly schedule: Omit<SiteScheduleDetail, 'scheduledDate' | 'status'>,
    readonly versions: Questionnaire[],
  ) {}

  serve = ({ method, url, params, data }: ApiRequest) => ({ data: this.answer(method, url, params ?? data ?? {}) });

  save(report: ServerReport, entered: Partial<Report>): ServerReport {
    const { questions } = Object.assign(report, entered, { datetimeUpdated: new Date().toISOString() });
    return Object.assign(report, { totalAnswered: questions.filter(({ answer }) => answer).length });
  }

  remove(report: ServerReport) {
    this.reports = this.reports.filter((one) => one !== report);
  }

  private answer(method: ApiRequest['method'], url: string, body: object): unknown {
    if (url.endsWith('/user-auth')) return {};
    if (url.endsWith('/check-in-report')) return this.checkIn(body as StartCheckInReportParams);
    if (url.includes('/schedules/')) return this.list((body as { startDate: string }).startDate);
    const report = this.reports.find(({ id }) => url.split('/').includes(id));
    if (method === 'DELETE') return report && this.delete(report);
    if (!report) throw new Refusal(404, 'Report not found');
    if (method === 'GET') return { report };
    if (url.endsWith('/submit')) return this.submit(report, body as Submission);
    if (report.status === 'complete') throw submittedAlready();
    const { questions = report.questions, isPendingUpload, datetimeOut } = body as Partial<Report>;
    return this.save(report, { questions, isPendingUpload, datetimeOut });
  }

  private list(date: string) {
    const report = this.reports.filter((one) => one.date === date).at(-1);
    const status = report?.status === 'complete' ? ReportStatusLevel.COMPLETE : ReportStatusLevel.DRAFT;
    const day = dayjs.tz(date, this.schedule.siteTimezone);
    const { dayStatus } = getScheduleStatus(day, dayjs(), this.schedule, {
      status: report ? status : ReportStatusLevel.NO_REPORT,
    });
    const { id: firebaseReportID, totalAnswered } = report ?? {};
    const row = { ...this.schedule, scheduledDate: date, status: dayStatus, firebaseReportID, totalAnswered };
    return { details: [{ date, schedules: { allSchedules: [row] } }] };
  }

  private checkIn({ date, deviceTimeIn, offlineReport }: StartCheckInReportParams): CheckInReportResult {
    const ofDay = this.reports.filter((one) => one.date === date);
    const known =
      ofDay.find(({ status }) => status === 'draft') ??
      (offlineReport && ofDay.find((one) => one.deviceTimeIn === deviceTimeIn));
    if (known) return this.resultOf(known);
    if (ofDay.length > 0) throw new Refusal(403, 'Check-in is not allowed: this audit has been submitted already');
    if (!offlineReport && this.isLate(date)) throw new Refusal(403, 'You are late for check-in the schedule');

    const version = this.versions.find(({ questionnaireID }) => questionnaireID === offlineReport?.questionnaire);
    const { questionnaireID, questions } = version ?? this.versions.at(-1)!;
    const { isPendingUpload, datetimeOut } = offlineReport ?? {};
    const begun = {
      id: `report_${(this.count += 1)}`,
      date,
      deviceTimeIn,
      datetimeIn: deviceTimeIn,
      status: 'draft',
      site: this.schedule.siteID,
      questionnaire: questionnaireID,
      datetimeScheduled: date,
      questions: offlineReport?.questions ?? questions,
      isPendingUpload,
      datetimeOut,
    };
    this.reports.push(this.save(begun, {}));
    return this.resultOf(begun);
  }

  private resultOf = (report: ServerReport): CheckInReportResult => ({
    firebaseReportID: report.id,
    siteID: report.site,
    report,
  });

  private isLate(date: string, at?: string): boolean {
    const { startTime, endTime, enforceCheckOut, siteTimezone } = this.schedule;
    const day = dayjs.tz(date, siteTimezone);
    return Boolean(enforceCheckOut && isScheduleActiveByDateTime(day, dayjs(at), startTime, endTime).passCheckOutTime);
  }

  private delete(report: ServerReport) {
    if (report.status === 'complete') throw submittedAlready();
    this.remove(report);
  }

  /** What comes after the first submission is a correction. An older one may have been overtaken. */
  private submit(report: ServerReport, { checkOutAt, submittedAt, questions, signatures }: Submission) {
    if (report.status === 'complete') {
      if (!this.takesCorrections) throw submittedAlready();
      const isLater = dayjs(submittedAt).isAfter(report.correctedAt ?? report.datetimeSubmitted);
      if (isLater) Object.assign(this.save(report, { questions, signatures }), { correctedAt: submittedAt });
    } else {
      if (this.isLate(report.date, checkOutAt)) {
        throw new Refusal(403, 'The submission was attempted after the scheduled time');
      }
      const times = { datetimeOut: checkOutAt, datetimeSubmitted: submittedAt };
      this.save(report, { questions, signatures, ...times, status: 'complete', isPendingUpload: false });
    }
    return { siteName: this.schedule.siteName };
  }
}
