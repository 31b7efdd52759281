import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { dayjs } from '@/domain/dates';
import { describeDuration } from '@/domain/durations';
import { type EmailTarget } from '@/domain/email-target';
import { getQuestionFlagCount } from '@/domain/flag-counts';
import { type Question } from '@/domain/question';
import { isScheduleActiveByDateTime } from '@/domain/schedule-day-status';

import { type Backend } from './backend';
import { type AuditReport, tally } from './data/reports';
import { type User } from './data/users';
import { raiseIssues } from './issues';
import { mailReport } from './mails';
import { rowMaker } from './schedules';
import { isOwnPath } from './stored-files';

export const questionsSchema = z
  .array(z.looseObject({ type: z.string() }))
  .min(1, 'Questions are required')
  .transform((questions) => questions as unknown as Question[]);
const time = z.iso.datetime({ offset: true });

const emailTarget = z
  .object({ email: z.string(), enabled: z.boolean(), setByAdmin: z.boolean(), status: z.string() })
  .transform((target) => target as EmailTarget);

const signatures = z.array(
  z.object({ name: z.string(), position: z.string(), path: z.string(), isSigned: z.boolean() }),
);
const selfieSignatures = z.array(z.object({ title: z.string(), path: z.string() }));

/** What a person enters. The app sends whole reports; the rest of them isn't the phone's to change. */
export const enteredSchema = z.object({
  questions: questionsSchema.optional(),
  signatures: signatures.optional(),
  selfieSignatures: selfieSignatures.nullish(),
  emailTargets: z.array(emailTarget).nullish(),
  /** The `questionnaireID` of the version that is answered: the phone may have downloaded it some time ago. */
  questionnaire: z.string().optional(),
  datetimeIn: z.string().optional(),
  datetimeOut: z.string().optional(),
  isPendingUpload: z.boolean().optional(),
});

export const submissionSchema = z.strictObject({
  questions: questionsSchema,
  signatures,
  selfieSignatures,
  emailTargets: z.array(emailTarget),
  checkOutAt: time,
  submittedAt: time,
  /** Given when a report was modified after its check-out: the new beginning. */
  checkInAt: time.optional(),
  attachmentMetadata: z.record(z.string(), z.unknown()),
});

export const withEntries = (
  report: AuditReport,
  { questions = report.questions, ...entered }: z.output<typeof enteredSchema>,
): AuditReport => ({ ...report, ...entered, ...tally(questions) });

export interface ReportAddress {
  siteID: string;
  reportID: string;
}

/** A report of another organisation is answered like one that doesn't exist. */
export function findReport({ data }: Backend, user: User, { siteID, reportID }: ReportAddress): AuditReport {
  const report = data.reports.get(reportID);
  if (report?.organizationID !== user.organizationID || report.site !== siteID) {
    throw new HTTPException(404, { message: 'Report not found' });
  }
  return report;
}

/** With the row of the schedule list that it was started from, which the app needs to go on with it. */
export function withSchedule(backend: Backend, report: AuditReport) {
  const schedule = backend.data.schedules.get(report.scheduleKey);
  if (!schedule) return report;
  const row = rowMaker(backend, report.organizationID)(schedule, report.datetimeScheduled);
  return { ...report, schedule: { ...row, firebaseReportID: report.reportID } };
}

/** Whether the person does this audit, alone or in its team. */
export const isAuditOf = ({ data }: Backend, { userID }: User, { auditor, scheduleKey }: AuditReport): boolean =>
  auditor === userID || Boolean(data.schedules.get(scheduleKey)?.auditors.includes(userID));

/** The report as it is now, if the person does this audit. That of a team is changed section by section. */
function findOwnReport(backend: Backend, user: User, address: ReportAddress): AuditReport {
  const report = findReport(backend, user, address);
  if (!isAuditOf(backend, user, report))
    throw new HTTPException(403, { message: 'This audit is done by somebody else' });
  if (report.sections) throw new HTTPException(403, { message: 'This audit is done by a team' });
  return report;
}

const alreadySubmitted = () => new HTTPException(409, { message: 'This report has been submitted already' });

const filesOf = ({ photos, videos, documents, conditionalQuestion }: Question): string[] => [
  ...[photos, videos, documents].flatMap((paths) => paths ?? []),
  ...Object.values(conditionalQuestion?.conditions ?? {})
    .flat()
    .flatMap(filesOf),
];

/** A report leads its readers to the files that it names. One that the phone hasn't sent yet has a path of its own. */
function judgeFiles(report: AuditReport): void {
  const slots = [...(report.signatures ?? []), ...(report.selfieSignatures ?? [])];
  const paths = [...report.questions.flatMap(filesOf), ...slots.map(({ path }) => path)];
  const isOfOthers = (path: string) => /^(report|issue)\//.test(path) && !isOwnPath(report, path);
  if (paths.some(isOfOthers)) throw new HTTPException(400, { message: 'A file belongs to another organisation' });
}

export function save(backend: Backend, report: AuditReport): AuditReport {
  judgeFiles(report);
  const saved = { ...report, datetimeUpdated: backend.now().toISOString() };
  backend.data.reports.put(saved);
  return saved;
}

export function updateReport(
  backend: Backend,
  user: User,
  address: ReportAddress,
  entered: z.output<typeof enteredSchema>,
): AuditReport {
  const report = findOwnReport(backend, user, address);
  if (report.status === 'complete') throw alreadySubmitted();
  return save(backend, withEntries(report, entered));
}

/** Does nothing when there is none: the first reply may have been lost. */
export function deleteReport(backend: Backend, user: User, address: ReportAddress): void {
  if (!backend.data.reports.get(address.reportID)) return;
  const report = findOwnReport(backend, user, address);
  if (report.status === 'complete') throw alreadySubmitted();
  backend.data.reports.remove(report.reportID);
}

/**
 * Keeps the report for good and sends its mails. Who repeats a submission, because its reply was lost, may have corrected
 * an answer meanwhile: that is kept too, and then the phone forgets the report. Times and mails stay those of the first.
 */
export function submitReport(
  backend: Backend,
  user: User,
  address: ReportAddress,
  { checkOutAt, submittedAt, checkInAt, attachmentMetadata, ...entered }: z.output<typeof submissionSchema>,
) {
  const report = findOwnReport(backend, user, address);
  if (report.status === 'complete') {
    const { emailTargets, ...corrected } = entered;
    // An older one may have been overtaken.
    const isLater = dayjs(submittedAt).isAfter(report.correctedAt ?? report.datetimeSubmitted);
    const kept = isLater ? save(backend, { ...withEntries(report, corrected), correctedAt: submittedAt }) : report;
    raiseIssues(backend, user, kept);
    return getPayoff(backend, kept);
  }
  judgeCheckOut(backend, report, checkOutAt);
  const submitted = {
    ...withEntries(report, entered),
    datetimeIn: checkInAt ?? report.datetimeIn,
    datetimeOut: checkOutAt,
    datetimeSubmitted: submittedAt,
    attachmentsMetadata: attachmentMetadata,
  };
  return completeReport(backend, user, submitted);
}

export function completeReport(backend: Backend, user: User, submitted: AuditReport) {
  const targets = submitted.emailTargets ?? [];
  const saved = save(backend, {
    ...submitted,
    status: 'complete',
    isPendingUpload: false,
    emailTargets: targets.map((target) => (target.enabled ? { ...target, status: 'sent' } : target)),
  });
  raiseIssues(backend, user, saved);
  const payoff = getPayoff(backend, saved);
  const { red, yellow, green } = payoff.flagCount;
  mailReport(
    backend,
    targets,
    `${saved.questionnaireName} at ${saved.siteName}, ${payoff.dateOfVisit}`,
    `${user.displayName} has submitted this audit. Red flags: ${red}, yellow: ${yellow}, green: ${green}.`,
  );
  return payoff;
}

const timeZoneOf = ({ data }: Backend, { site }: AuditReport) => data.sites.get(site)?.timezone ?? 'Asia/Jakarta';

export function judgeCheckOut(backend: Backend, report: AuditReport, checkOutAt: string): void {
  const { isAdhocOnly, enforceCheckOut, startTime, endTime } = backend.data.schedules.get(report.scheduleKey) ?? {};
  if (isAdhocOnly || !enforceCheckOut) return;
  const day = dayjs.tz(report.datetimeScheduled, timeZoneOf(backend, report));
  if (isScheduleActiveByDateTime(day, dayjs(checkOutAt), startTime, endTime).passCheckOutTime) {
    // The app tells it by "attempted after the scheduled time".
    throw new HTTPException(403, { message: 'The submission was attempted after the scheduled time' });
  }
}

/**
 * What the app shows after a submission. The time is in UTC, because the app moves it to the phone's time zone. The date
 * is in that zone already: its offset ends what the phone says of its clock.
 */
export function getPayoff(backend: Backend, report: AuditReport) {
  const { siteName, questions, datetimeIn, datetimeOut, datetimeSubmitted = '' } = report;
  const flags = getQuestionFlagCount(questions);
  const minutes = dayjs(datetimeOut).diff(datetimeIn, 'minute');
  return {
    siteName,
    flagCount: { red: flags['red-flag'], yellow: flags['yellow-flag'], green: flags['green-flag'] },
    dateOfVisit: dayjs(datetimeIn).utcOffset(datetimeSubmitted.slice(-'+07:00'.length)).format('DD MMM YYYY'),
    timeOfVisit: dayjs.utc(datetimeIn).format('hh:mm A Z'),
    duration: describeDuration(minutes),
  };
}
