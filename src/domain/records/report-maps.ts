/** From the main shape of reports to that of the realtime database. */
import { type EmailTarget } from '@/domain/email-target';
import { type Signature } from '@/domain/signatures';

import { always, type FillRule, from, or, unchanged, whenPresent } from './fill-rules';
import { type Question } from './question';
import { record } from './record';
import { type Report, type SelfieSignature } from './report';

/** Throws for what is no valid date. */
const textOfDate: FillRule<string> = (given) => (given as Date | null | undefined)?.toISOString() ?? '';

/**
 * Here `from` names the source field where the two shapes differ: `siteID` becomes `site`. A date
 * that is `null` or missing becomes an empty text. `updatedAt` is written twice, under its own
 * name and as `datetimeUpdated`. `sections` ends up empty whatever the report holds.
 */
const MappedReport = record({
  datetimeIn: from('checkInAt', textOfDate),
  datetimeOut: from('checkOutAt', textOfDate),
  datetimeScheduled: from('scheduledDate', or('')),
  datetimeUpdated: from('updatedAt', textOfDate),
  datetimeSubmitted: from('submittedAt', textOfDate),
  isScheduleAdjusted: always(false),
  scheduleKey: from('scheduleID', or('')),
  questions: or<Question[]>([]),
  sections: always([]),
  status: or('draft'),
  isMakeUp: or(false),
  makeUpReason: or(''),
  isAdhoc: or(false),
  site: from('siteID', or('')),
  isGenerated: or(false),
  isIssueCreated: or(false),
  isInventoryAdjusted: or(false),
  journeyReportCode: or(''),
  hasDeadline: or(false),
  startTime: or(0),
  endTime: or(0),
  createdAt: textOfDate,
  updatedAt: textOfDate,
  auditor: from('auditorID', or('')),
  questionnaire: from('questionnaireID', or('')),
  signatures: or<Signature[]>([]),
  selfieSignatures: or<SelfieSignature[]>([]),
  emailTargets: or<EmailTarget[]>([]),
  dueDate: from('dueAt', textOfDate),
  downloadURL: or(''),
  metadata: unchanged(),
  grade: or(''),
  totalAnsweredQuestions: or(0),
  totalQuestions: or(0),
  /** A list when there is none, unlike in a report. */
  questionnaireProgress: or<Record<string, unknown> | unknown[]>([]),
  isPendingUpload: or(false),
});

/**
 * Unlike in `MappedReport`, `datetimeScheduled` comes from the date `scheduledAt`, not from the
 * text `scheduledDate`.
 */
const MappedSummary = record({
  auditor: from('auditorID', or('')),
  questionnaire: from('questionnaireID', or('')),
  datetimeIn: from('checkInAt', textOfDate),
  datetimeOut: from('checkOutAt', textOfDate),
  datetimeUpdated: from('updatedAt', textOfDate),
  datetimeScheduled: from('scheduledAt', textOfDate),
  scheduleKey: from('scheduleID', or('')),
  status: or('draft'),
  isAdhoc: or(false),
  isMakeUp: or(false),
  flagCount: whenPresent(),
  scoreFlag: whenPresent(),
  sections: always([]),
});

/**
 * The spread turns the record into a plain object without its class. Source fields that
 * `MappedReport` doesn't list are lost.
 */
export const reportFirebaseMap = (report: Partial<Report> | null | undefined) => ({
  ...new MappedReport(report ?? {}),
});

/** Keeps the summary's other fields. */
export function reportSummaryFirebaseMap(summary: Record<string, unknown> | null | undefined) {
  // The flags are taken out so that the spread below can't bring back an empty one. With
  // `flagCount: null`, `whenPresent` leaves the property out, and `others` no longer has it
  // either.
  const { flagCount, scoreFlag, ...others } = summary ?? {};
  // The mapped fields come last and win over the summary's own: its `sections` are replaced by an
  // empty list, while `checkInAt` stays a date beside the text `datetimeIn`.
  return { ...others, ...new MappedSummary({ ...others, flagCount, scoreFlag }) };
}
