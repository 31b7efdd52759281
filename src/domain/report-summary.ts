/*
 * Boils the reports of one schedule down to a single summary. Rows of the other kind, adhoc or
 * scheduled, are dropped first; then the highest level wins for a schedule, and the highest report
 * id for an adhoc audit. Levels are found from the status text, and the chosen level can be turned
 * into the status text of a schedule.
 */
import { ReportStatusLevel } from './report-status';
import { type ScheduleSiteStatus } from './schedule-status';

/** From the status text of a report to its level. */
export const ReportStatusLevelMap = {
  complete: ReportStatusLevel.COMPLETE,
  draft: ReportStatusLevel.DRAFT,
  no_report: ReportStatusLevel.NO_REPORT,
  expired: ReportStatusLevel.NO_REPORT,
} as const;

export interface ReportRow {
  status: string;
  isAdhoc?: boolean;
  /** Ends in the server's report id, which is 24 characters long. */
  reportID?: string;
  totalAnsweredQuestions?: number;
  totalQuestions?: number;
  isPendingUpload?: boolean;
}

/** What a schedule shows of its reports. */
export interface ReportSummary {
  status: ReportStatusLevel;
  totalAnsweredQuestions: number;
  totalQuestions: number;
  firebaseReportID: string;
  isPendingUpload: boolean;
}

/**
 * A `Map` finds nothing for a text such as 'constructor', where indexing the object would find an
 * inherited member. Unknown texts then count as no report.
 */
const levels = new Map<string, ReportStatusLevel>(Object.entries(ReportStatusLevelMap));

const getLevel = ({ status }: ReportRow) => levels.get(status) ?? ReportStatusLevel.NO_REPORT;

/**
 * The defaults apply to null and undefined, so a count of 0 in the row stays 0. `slice(-24)` drops
 * what stands before the server's id: of 30 characters the first 6 go, and a shorter id stays
 * whole.
 */
const summarize = (row: ReportRow, totalQuestions: number): ReportSummary => ({
  status: getLevel(row),
  totalAnsweredQuestions: row.totalAnsweredQuestions ?? 0,
  totalQuestions: row.totalQuestions ?? totalQuestions,
  firebaseReportID: row.reportID?.slice(-24) ?? '',
  isPendingUpload: row.isPendingUpload ?? false,
});

/**
 * A row without `isAdhoc` counts as a scheduled one.
 */
export const hasDifferentReportType = ({ isAdhoc = false }: ReportRow, adhoc: boolean) => isAdhoc !== adhoc;

/** The furthest report of a schedule, or the newest one of an adhoc audit. */
export function getReportStatus(rows: ReportRow[], isAdhoc = false, totalQuestions = 0): ReportSummary {
  const none: ReportSummary = {
    status: ReportStatusLevel.NO_REPORT,
    totalAnsweredQuestions: 0,
    totalQuestions,
    firebaseReportID: '',
    isPendingUpload: false,
  };
  const ownRows = rows.filter((row) => !hasDifferentReportType(row, isAdhoc));
  if (!isAdhoc) {
    // The comparison is strict, so the first of several equal rows stays and a row at level 0
    // never replaces `none`. With draft, draft, complete, the first draft is chosen and then the
    // complete one. The question total is handed on for rows that lack their own.
    return ownRows.reduce(
      (chosen, row) => (getLevel(row) > chosen.status ? summarize(row, chosen.totalQuestions) : chosen),
      none,
    );
  }
  const [first, ...others] = ownRows;
  if (!first) return none;
  // Ids are compared as text, so 'a2' beats 'a1'. A row without an id counts as '' and loses to a
  // row that has one; on a tie the earlier row stays.
  const newest = others.reduce((last, row) => ((row.reportID ?? '') > (last.reportID ?? '') ? row : last), first);
  // Passes 0, so the caller's `totalQuestions` shows up for an adhoc audit just when no row was
  // found.
  return summarize(newest, 0);
}

export function getReportStatusLevel(level: ReportStatusLevel): ScheduleSiteStatus {
  if (level === ReportStatusLevel.COMPLETE) return 'completed';
  return level === ReportStatusLevel.DRAFT ? 'in-progress' : 'none';
}

export const hasDraft = ({ status }: Pick<ReportSummary, 'status'>) => status === ReportStatusLevel.DRAFT;
