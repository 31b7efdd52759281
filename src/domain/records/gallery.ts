/*
 * Declares the records for querying, downloading and showing attachments, and for saved download
 * filters. Each field is paired with a rule that fills it from the given input. The two query
 * records share `makeArray`, so their list fields hold an array whether a parameter came once,
 * several times or not at all.
 */
import { type ReportType } from '@/domain/records/enums/report-files';

import { type FillRule, ifAbsent, or, unchanged } from './fill-rules';
import { record } from './record';
import { dateOrNull, now } from './times';

/** A query parameter that was given once comes without a list. */
function makeArray(value: unknown): unknown[] {
  // The same array is handed on, not a copy, so later changes to it reach the caller's list.
  if (Array.isArray(value)) return value;
  // "a" becomes ["a"]; anything falsy, also 0 or an empty text, becomes an empty list.
  return value ? [value] : [];
}

const asList: FillRule<unknown[]> = (given) => makeArray(given);

export class AttachmentGalleryQueryOptions extends record({
  deptIDs: asList,
  source: asList,
  auditors: asList,
  qnrs: asList,
  siteID: asList,
  type: asList,
  groupBy: or('all'),
  startDate: dateOrNull,
  endDate: dateOrNull,
  // Absent and other falsy input becomes an empty text before trimming, so a search for the number
  // 0 is no search.
  search: (given) => String(given || '').trim(),
  sortFields: or(''),
  sortDirections: or('desc'),
  page: or(1),
  limit: or(10),
  isFailedAttachment: or(false),
}) {
  /**
   * The bare name inside the method refers to the function of the module, so this doesn't call
   * itself.
   */
  makeArray(value: unknown) {
    return makeArray(value);
  }
}

/**
 * Its lists are filled like those of the gallery query, but it has no paging, sorting or search.
 */
export class AttachmentDownloadQuery extends record({
  ids: asList,
  days: asList,
  months: asList,
  years: asList,
  sites: asList,
  isFailedAttachment: or(false),
}) {
  makeArray(value: unknown) {
    return makeArray(value);
  }
}

/** One attachment with the names of what it belongs to. */
export class PopulatedAttachmentGallery extends record({
  id: unchanged<string>(),
  issueID: ifAbsent(''),
  siteName: ifAbsent(''),
  userName: ifAbsent(''),
  qnrName: ifAbsent(''),
  deptName: ifAbsent(''),
  submittedDate: unchanged<string>(),
  answer: ifAbsent(''),
  question: ifAbsent(''),
  attachmentPath: ifAbsent(''),
  thumbnailPath: ifAbsent(''),
  signedUrl: ifAbsent(''),
  fileSize: ifAbsent<number | null>(null),
  attachmentType: ifAbsent(''),
  imageDetectionKeywords: ifAbsent(null),
  imageDetectionKeywordsScore: ifAbsent(null),
  imageDetectionResult: ifAbsent(null),
}) {}

/** A saved filter for bulk downloads. */
export class BulkDownloadRequestFilters extends record({
  downloadRequestFilterID: or(''),
  organizationID: or(''),
  requestorID: or(''),
  name: or(''),
  isDefault: or(false),
  departments: or([]),
  sites: or([]),
  auditors: or([]),
  questionnaires: or([]),
  startDate: or(''),
  endDate: or(''),
  type: or('none'),
  reportFormat: or<ReportType>('all'),
  reportStatus: or(null),
  issueStatus: or([]),
  issuePriority: or([]),
  issueSeverity: or([]),
  isWithAttachments: or(false),
  isConsolidated: or(false),
  createdBy: or(''),
  createdAt: or(now),
}) {}
