/*
 * Gives a report two shapes: `Report` with full names and `Date` values, and `Report_Firebase`
 * with the short names and text dates that the app works on. Both count their questions from the
 * filled record, so `questions` has to stay above `totalQuestions` in each list. `Report` takes
 * most values as they are, while `Report_Firebase` supplies defaults and resets several fields for
 * a fresh audit. The `implements` clauses make the compiler compare the field names and types with
 * those of the domain.
 */
import { type Coordinates } from '@/domain/coordinates';
import { dayjs } from '@/domain/dates';
import { type EmailTarget } from '@/domain/email-target';
import { type Report as ReportData } from '@/domain/report';
import { type SelfieSignature as SelfieSignatureData, type Signature } from '@/domain/signatures';

import { always, asBoolean, type FillRule, or, unchanged } from './fill-rules';
import { type Question } from './question';
import { type FieldsOf, record } from './record';
import { toDate } from './times';

/** `null` becomes the beginning of the epoch. */
const dateIfGiven: FillRule<Date | undefined> = (given) => (given === undefined ? undefined : toDate(given));

/**
 * `null` is caught first, because `dateIfGiven` would turn it into the beginning of the epoch. A
 * report that isn't checked out keeps `checkOutAt: null`, while a missing value stays `undefined`
 * and leaves no property.
 */
const dateOrNullIfGiven: FillRule<Date | null | undefined> = (given, filling) =>
  given === null ? null : dateIfGiven(given, filling);

/** ISO 8601 in local time with its offset. */
const nowAsLocalText = (_: unknown, now: Date) => dayjs(now).format('YYYY-MM-DDTHH:mm:ss.SSSZ');

/**
 * Reads the record, not the source: three questions give 3, whatever `totalQuestions` the source
 * has. Without a list it throws a TypeError. That can happen in `Report`, which has no default for
 * `questions`, but `Report_Firebase` falls back to an empty list.
 */
const questionCount = ({ questions }: { questions: unknown[] }) => questions.length;

/**
 * Keeps the title and path alone; other fields of the source are dropped.
 */
export class SelfieSignature
  extends record({
    title: or(''),
    path: or(''),
  })
  implements FieldsOf<SelfieSignatureData> {}

/** One section of a team report. */
export class ReportSectionIndex extends record({
  startIndex: or(0),
  siteChild: or(0),
  doneBy: or(''),
  questionnaireID: or(''),
  // A missing check-in takes the time passed to the constructor. Only `undefined` counts as
  // missing: `null` goes through `toDate` and becomes the beginning of the epoch.
  checkInAt: (given, { now }) => toDate(given === undefined ? now : given),
  // Here `null` and a missing value both give `null`, so a section without a check-out doesn't get
  // an invented time.
  checkOutAt: (given) => (given === undefined || given === null ? null : toDate(given)),
  approvalStatus: or('pending'),
}) {}

/** With full names and dates, unlike what the app works on: that is `Report_Firebase`. Needs a source with `questions`. */
export class Report extends record({
  reportID: unchanged<string>(),
  department: unchanged(),
  organizationID: unchanged<string>(),
  scheduleID: unchanged<string>(),
  siteID: unchanged<string>(),
  users: unchanged(),
  auditorID: unchanged<string>(),
  siteOwnerID: unchanged<string>(),
  team: unchanged(),
  questionnaireID: unchanged<string>(),
  signatures: unchanged<Signature[]>(),
  selfieSignatures: unchanged<SelfieSignature[]>(),
  emailTargets: unchanged<EmailTarget[]>(),
  isMakeUp: asBoolean,
  makeUpReason: unchanged<string>(),
  isAdhoc: asBoolean,
  status: unchanged<string>(),
  isJourney: asBoolean,
  journeyKey: or(''),
  journeyReportCode: or(''),
  questions: unchanged<Question[]>(),
  sections: unchanged<unknown[]>(),
  isGenerated: asBoolean,
  isIssueCreated: asBoolean,
  isInventoryAdjusted: asBoolean,
  downloadURL: unchanged<string>(),
  scheduledDate: unchanged<string>(),
  hasDeadline: asBoolean,
  startTime: unchanged<number>(),
  endTime: unchanged<number>(),
  deviceCheckInAt: or(''),
  deviceCheckOutAt: or(''),
  scheduledAt: dateIfGiven,
  checkInAt: dateIfGiven,
  checkOutAt: dateOrNullIfGiven,
  submittedAt: dateOrNullIfGiven,
  dueAt: dateIfGiven,
  createdAt: dateIfGiven,
  updatedAt: dateIfGiven,
  metadata: unchanged(),
  grade: unchanged(),
  customID: unchanged(),
  totalQuestions: always(questionCount),
  totalAnsweredQuestions: or(0),
  questionnaireProgress: or({}),
  failStatus: or(null),
  isPendingUpload: or(false),
  imageDetectionKeywords: or(''),
  imageDetectionScore: or<string | number>(''),
  imageDetectionResult: or<string | boolean>(''),
  coordinates: or<Coordinates | null>(null),
}) {}

/** What a report gets when an audit is started, or while it is answered. */
type LaterFields =
  | 'type'
  | 'schedule'
  | 'journeyKey'
  | 'categoryAttributes'
  | 'totalAnswered'
  | 'questionnaireProgressDetail'
  | 'questionnaireFlags'
  | 'isPendingUpload';

/**
 * Meant for starting an audit, not for copying one. `datetimeIn` becomes the current time even if
 * the source has a check-in, `downloadURL` is emptied, and flags such as `isGenerated` and
 * `isIssueCreated` go back to `false`. `datetimeUpdated` uses the same `now`, so on a new report
 * it equals `datetimeIn`, for example `2026-01-28T16:30:00.000+07:00` at an offset of seven hours.
 * The fields in `LaterFields` are exempt from the comparison with `ReportData`, so the compiler
 * doesn't ask for them here.
 */
export class Report_Firebase
  extends record({
    questions: or<Question[]>([]),
    sections: or([]),
    status: or('draft'),
    site: or(''),
    auditor: or(''),
    emailTargets: or<EmailTarget[]>([]),
    dueDate: or(''),
    datetimeIn: always(nowAsLocalText),
    datetimeOut: or(''),
    datetimeSubmitted: or(''),
    datetimeScheduled: unchanged<string>(),
    datetimeUpdated: or(nowAsLocalText),
    isMakeUp: or(false),
    makeUpReason: or(''),
    journeyReportCode: or(''),
    questionnaire: unchanged<string>(),
    signatures: or<Signature[]>([]),
    selfieSignatures: or<SelfieSignature[]>([]),
    isAdhoc: or(false),
    questionnaireProgress: or<Record<number, boolean>>({}),
    totalQuestions: always(questionCount),
    totalAnsweredQuestions: or(0),
    isGenerated: always(false),
    isIssueCreated: always(false),
    isInventoryAdjusted: always(false),
    isScheduleAdjusted: always(false),
    scheduleKey: unchanged<string>(),
    hasDeadline: unchanged<boolean>(),
    startTime: unchanged<number>(),
    endTime: unchanged<number>(),
    grade: or(''),
    siteName: or(''),
    questionnaireName: or(''),
    downloadURL: always(''),
    attachmentFailed: always(false),
    metadata: unchanged(),
    attachmentsMetadata: or([]),
    attachmentsMetadataTemp: or([]),
    isOfflineMode: or(false),
    coordinates: or<Coordinates | null>(null),
  })
  implements FieldsOf<ReportData, LaterFields> {}
