/*
 * Shapes the queries for report downloads and site summaries, and the note of whether a report was
 * downloaded.
 */
import { type FillRule, or } from './fill-rules';
import { makeQueryStringArrayOrNull } from './id-lists';
import { record } from './record';
import { dateOrNow, dateOrNull, nowAsNumber } from './times';

/**
 * Wrapped so that the helper gets the given value alone, without the second argument that `fill`
 * passes to a rule.
 */
const idsOrNull: FillRule<string[] | null> = (given) => makeQueryStringArrayOrNull(given);

export class QueryDownloadReport extends record({
  downloadID: or(''),
  qDepartments: idsOrNull,
  qSite: or<string | null>(null),
  qAuditor: or<string | null>(null),
  dateType: or('scheduled'),
  startAt: dateOrNow,
  endAt: dateOrNow,
  retry: or('no'),
  timezone: or('Asia/Jakarta'),
}) {}

/**
 * Dates left open become `null` here, whereas a download query takes the current time.
 */
export class QuerySiteReportSummary extends record({
  auditors: or([]),
  departments: or([]),
  questionnaires: or([]),
  startDate: dateOrNull,
  endDate: dateOrNull,
}) {}

export class ReportDownloadRequest {}

/**
 * `lastDownloadedAt` falls back to the current time, so `hasBeenDownloaded` is what tells whether
 * there was a download.
 */
export class ReportDownloadInfo extends record({
  organizationID: or(''),
  reportID: or(''),
  lastDownloadedAt: or(nowAsNumber),
  hasBeenDownloaded: or(false),
}) {}
