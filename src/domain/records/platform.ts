/*
 * Collects records of platform services, from app versions and broadcasts to bulk jobs, demo
 * requests and daily limits, and a helper for contexts. The records are tables given to `record`:
 * those for versions and broadcasts name fields without defaults, the later ones supply fallbacks.
 * `BulkDownloadRequestV2` can also be made from a request of the first version. `ContextUtil` is
 * two plain functions that keep no state.
 */
import { type ReportType } from '@/domain/records/enums/report-files';

import { or, unchanged } from './fill-rules';
import { record } from './record';
import { now, nowAsText } from './times';

/**
 * No field has a fallback or a declared type here, so readers must deal with missing values
 * themselves.
 */
export class AppVersion extends record({
  app_id: unchanged(),
  name: unchanged(),
  description: unchanged(),
  version: unchanged(),
  status: unchanged(),
}) {}

/** A message of an organisation to many. */
export class Broadcast extends record({
  organizationID: unchanged(),
  message: unchanged(),
  createdBy: unchanged(),
  broadcasted: unchanged(),
  broadcastSchedule: unchanged(),
  broadcastType: unchanged(),
  status: unchanged(),
  timezone: unchanged(),
  updatedAt: unchanged(),
  createdAt: unchanged(),
  targetType: unchanged(),
  targets: unchanged(),
  payload: unchanged(),
}) {}

/** A broadcast on the message board of a site. */
export class MessageBoard extends record({
  organizationID: unchanged(),
  siteID: unchanged(),
  broadcastID: unchanged(),
  mbJobID: unchanged(),
  entityIDs: unchanged(),
  message: unchanged(),
  createdBy: unchanged(),
  broadcasted: unchanged(),
  broadcastSchedule: unchanged(),
  broadcastType: or('message'),
  status: unchanged(),
  timezone: unchanged(),
  updatedAt: or(nowAsText),
  createdAt: or(nowAsText),
  targetType: unchanged(),
  targets: or([]),
  payload: unchanged(),
}) {}

/** A job that makes many reports ready for download. */
export class BulkDownloadRequestV2 extends record({
  dJobID: or(''),
  departmentGroups: or([]),
  departments: or<string[]>([]),
  endDate: or(''),
  requestedTimestamp: or(''),
  requestorID: or(''),
  sites: or<string[]>([]),
  startDate: or(''),
  status: or('failed'),
  downloadURLPDF: or(''),
  type: or('report-completed'),
  organizationID: or(''),
  reportType: or('basic'),
  reportsCount: or(0),
  auditors: or([]),
  issuesCount: or(0),
  questionnaires: or([]),
  reportFormat: or<ReportType>('all'),
  progress: or(0),
  isWithAttachments: or(false),
  compiledAttachments: or({}),
  compiledAttachmentIDs: or([]),
  failureReason: or(''),
  isConsolidated: or(false),
  issueStatus: or([]),
  issueSeverity: or([]),
  issuePriority: or([]),
  issueSource: or([]),
  imageValidationResults: or([]),
}) {
  /** The first version named one department and one site. */
  static constructFromV1(
    request: { department?: string; site?: string },
    organizationID: string,
    type = 'report-completed',
  ) {
    // For `{ department: 'd1', site: '' }` the result has `departments` of `['d1']` and an empty
    // `sites`: an empty text counts as no choice, so neither list ever holds one.
    const { department, site } = request;
    // The spread comes first so that the keys after it win: an `organizationID` or `type` inside
    // the request gives way to the arguments, and `departmentGroups` is emptied whatever was sent.
    // Other fields pass through to the table, where a missing `status`, for instance, becomes
    // `failed`.
    return new BulkDownloadRequestV2({
      ...request,
      organizationID,
      departmentGroups: [],
      departments: department ? [department] : [],
      sites: site ? [site] : [],
      type,
    });
  }
}

/** One operation on many records, from their upload on. */
export class BulkOperations extends record({
  bulkOperationID: or(''),
  organizationID: or(''),
  stage: or('uploading'),
  entityDetails: or([]),
  validationErrors: or([]),
  createdAt: or(now),
  updatedAt: or<Date | null>(null),
  createdBy: or(''),
  updatedBy: or(''),
}) {}

/**
 * `createdAt` falls back on an empty text and not on the current time, as it does in
 * `BulkOperations`, so the caller has to supply it.
 */
export class DemoRequest extends record({
  name: or(''),
  companyName: or(''),
  companySize: or(''),
  email: or(''),
  phoneNumber: or(''),
  createdAt: or(''),
}) {}

/** How much an organisation asked for on one day. */
export class LimitStatistic extends record({
  organizationID: or(''),
  requesterCount: or<Record<string, number>>({}),
  totalCount: or(0),
  date: or(''),
  maxCount: or(50),
}) {}

/** What a call carries along. */
export const ContextUtil = {
  // Hands back the very object it was given, so later changes to the result show in the caller's
  // context. Null and undefined give a new empty object.
  init: <Context extends object>(context?: Context | null): Context | Record<string, never> => context ?? {},
  // Leaves the given context untouched and returns a shallow copy. Spreading null or undefined
  // adds nothing, so the result is then `{ timeout }` alone. The argument stands last and replaces
  // a `timeout` already there: `{ id: 1, timeout: 5 }` with 9 becomes `{ id: 1, timeout: 9 }`.
  withTimeout: <Context extends object, Timeout>(context: Context | null | undefined, timeout: Timeout) => ({
    ...context,
    timeout,
  }),
};
