import { dayjs } from '@/domain/dates';
import { type Report } from '@/domain/report';
import { isStoredPath } from '@/services/files/stored-paths';

import { listQuestionPaths } from './report-file-paths';
import { getFingerprint } from './same-content';

/** A report as the phone keeps it until the server has confirmed its submission. */
export interface CachedReport extends Report {
  /** Set when a report that was checked out is modified. Local time with its offset. */
  checkInAt?: string;
  /** What was checked out before the person chose to modify it: it counts until a new check-out takes its place. Never sent. */
  checkedOut?: CheckedOut | null;
  /** Never sent. Only the cache writes them. */
  phoneTimes?: {
    /** When something that a person entered was last stored here. */
    enteredAt?: string;
    /** The `datetimeUpdated` of the server's last reply: while its copy still has that, nobody else has changed it. */
    serverUpdatedAt?: string;
    /** Fingerprints of the questions that were sent without a reply: those saves may have arrived, or arrive yet. */
    unanswered?: string[];
    /** The fingerprint of the questions that the server is known to have had last. */
    confirmed?: string;
    /** How many of the `unanswered` saves are older than that: what they held has been replaced. */
    overtaken?: number;
    /** When the person wanted to submit it, with the answers as they are. */
    pressedAt?: string;
    /** The time that its last submission gave. While the report is still here, nobody knows whether that arrived. */
    submittedAt?: string;
    /** The fingerprint of what the server has if it was submitted. Empty when that may be one of several. */
    submitted?: string;
    /** It has arrived: the next one is a correction, which has no deadline. */
    isCorrection?: boolean;
    /** A team's section was taken or answered without a network: the server must say first whose it is. */
    isUnclaimed?: boolean;
    /** Somebody else has that section, as the person knows. */
    isLost?: boolean;
  };
  /** By the names of files without their extensions. Sent only with the submission, in a form of its own. */
  attachmentDetails?: Record<string, AttachmentDetails>;
  /** By the same names: files that are nowhere any more. Never sent. */
  missingFiles?: string[];
}

export type PhoneTimes = NonNullable<CachedReport['phoneTimes']>;

type CheckedOut = Pick<
  CachedReport,
  'questions' | 'signatures' | 'selfieSignatures' | 'emailTargets' | 'datetimeOut' | 'checkInAt'
>;

/** What people enter. The rest of a report is computed, or comes from the server. */
export const enteredFields = [
  'questions',
  'signatures',
  'selfieSignatures',
  'emailTargets',
  'checkInAt',
  'datetimeOut',
] as const satisfies (keyof CachedReport)[];

export interface AttachmentDetails {
  /** When it was captured or picked, as ISO 8601 text. Empty when nobody knows, absent for a document. */
  createdAt?: string;
  /** The name of a document, as the person knows it. */
  name?: string;
}

/** When the audit ended without a network. One that was taken up again since ends with its submission. */
export function getOfflineCheckOut({ isPendingUpload, datetimeOut, checkInAt }: CachedReport): string | undefined {
  if (!isPendingUpload || !datetimeOut) return undefined;
  return !checkInAt || dayjs(datetimeOut).isAfter(checkInAt) ? datetimeOut : undefined;
}

/** To be entered when the person begins to modify a report that was checked out. */
export function getModification(report: CachedReport, now: string): Partial<CachedReport> {
  if (!getOfflineCheckOut(report)) return { checkInAt: now };
  const { questions, signatures, selfieSignatures, emailTargets, datetimeOut, checkInAt = '' } = report;
  return {
    checkInAt: now,
    checkedOut: { questions, signatures, selfieSignatures, emailTargets, datetimeOut, checkInAt },
  };
}

/** When the person ended the audit, if the server doesn't know it yet. Answers that were changed since make that void. */
export function getEnd(report: CachedReport): string | undefined {
  const pressedAt = report.phoneTimes?.pressedAt;
  return getOfflineCheckOut(report) ?? (pressedAt && dayjs(pressedAt).format());
}

type Answers = Pick<CachedReport, 'questions' | 'phoneTimes'>;

/** Whether the server is not known to have had just these answers last. */
export const hasUnsentAnswers = ({ questions, phoneTimes }: Answers): boolean =>
  phoneTimes?.confirmed !== getFingerprint(questions);

/** What the server may have now, as fingerprints. Saves without a reply may be there, unless later ones are. */
const listPossible = ({ confirmed, unanswered = [], overtaken }: PhoneTimes = {}) => [
  confirmed,
  ...unanswered.slice(overtaken),
];

/** Whether the server has just these answers, whatever became of the saves without a reply. */
export const areOnServer = ({ questions, phoneTimes }: Answers): boolean =>
  listPossible(phoneTimes).every((one) => one === getFingerprint(questions));

/** Whether the server can't have these answers. */
export const areNeverSent = ({ questions, phoneTimes }: Answers): boolean =>
  Boolean(phoneTimes?.enteredAt) && !listPossible(phoneTimes).includes(getFingerprint(questions));

/** Whether the phone holds something that the server never had, as far as anybody knows. */
export function hasUnsentEntries(report: CachedReport): boolean {
  if (!report.phoneTimes?.enteredAt) return false;
  // These reach the server only with the submission.
  const slots = [...(report.signatures ?? []), ...(report.selfieSignatures ?? [])];
  const hasOwnTargets = report.emailTargets?.some(({ setByAdmin }) => !setByAdmin);
  if (report.isPendingUpload || hasOwnTargets || slots.some(({ path }) => path) || hasUnsentAnswers(report))
    return true;
  // The server may have an answer without its photo.
  return listQuestionPaths(report).some((path) => path && !isStoredPath(path));
}

/** Of what a submission brings. Who ends the audit once more, or takes it up again, has changed nothing of that. */
export function getEntriesFingerprint(report: CachedReport, times: Partial<CachedReport> = {}): string {
  const { signatures, selfieSignatures, emailTargets } = report;
  // That of the questions is quick: it reads only those that were answered since.
  const questions = getFingerprint(report.questions);
  return getFingerprint({ questions, signatures, selfieSignatures, emailTargets, ...times });
}

/** Whether something was changed since a submission that may have arrived. */
export function isChangedSinceSubmission(report: CachedReport): boolean {
  const { submittedAt, submitted, enteredAt = submittedAt } = report.phoneTimes ?? {};
  if (submitted === undefined) {
    // Earlier versions of the app noted only the time. An audit that was changed since may have ended anew.
    return submittedAt !== undefined && (!getEnd(report) || dayjs(enteredAt).isAfter(submittedAt));
  }
  if (submitted === getEntriesFingerprint(report)) return false;
  // Some counted the times of its beginning and its end, too.
  const { checkInAt, datetimeOut } = report;
  return submitted !== getEntriesFingerprint(report, { checkInAt, datetimeOut });
}

/** For requests. */
export function withoutPhoneTimes<Part extends Partial<CachedReport>>({
  phoneTimes,
  attachmentDetails,
  missingFiles,
  checkedOut,
  ...report
}: Part) {
  return report;
}
