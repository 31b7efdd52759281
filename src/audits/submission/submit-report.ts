import { type OpenReport } from '@/audits/answering/open-report';
import { throwSectionFailure, updateReport } from '@/audits/answering/report-update';
import {
  getTotalAttachments,
  listReportFiles,
  type ReportFile,
  type ReportFiles,
} from '@/audits/attachments/report-files';
import { type UploadResult } from '@/audits/attachments/upload-report-attachments';
import { removeUploadedFiles } from '@/audits/attachments/uploaded-files';
import {
  validateReportAttachments,
  ValidateReportAttachmentsError,
} from '@/audits/attachments/validate-report-attachments';
import {
  type CachedReport,
  enteredFields,
  getEnd,
  getEntriesFingerprint,
  isChangedSinceSubmission,
} from '@/audits/reports/cached-report';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { withPresentPaths } from '@/audits/reports/report-file-paths';
import { saveInTurn } from '@/audits/reports/report-saves';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { isSame } from '@/audits/reports/same-content';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { showSubmitted } from '@/audits/team/team-sections';
import { type Dayjs, dayjs } from '@/domain/dates';
import { getQuestionFlagCount } from '@/domain/flag-counts';
import { patience } from '@/services/api/patience';
import { RefusalError } from '@/services/api/refusal-error';
import { type Trace } from '@/services/error-reports/traced';
import { isStoredPath } from '@/services/files/stored-paths';

import { type PayoffData } from './payoff-data';
import { isSubmittedAs } from './remove-submitted';
import { getFilesError, MissingDataError, SubmissionError, SubmittedBeforeError } from './submission-failure';
import { getSubmissionPayload } from './submission-payload';
import { followed, steps } from './submission-record';
import { submitSection } from './submit-section';

const ignore = () => undefined;

/** Somebody who enters more during each of them has to press again. */
const MOST_ROUNDS = 10;

/** Somebody has waited for the submission already. */
const LOOK_MS = 15_000;

/** Where a submission takes place. */
export interface SubmissionGround {
  report: OpenReport;
  uploadFiles(report: ReportFiles): Promise<UploadResult>;
}

/** The same, followed step by step for the error reports. */
interface FollowedGround extends SubmissionGround {
  trace: Trace;
}

/** A report on its way, with the paths under which its files arrived. */
interface SentReport {
  siteID: string;
  firebaseReportID: string;
  report: CachedReport;
}

/**
 * What happens to files that the phone no longer has: they end the submission before anything is sent, the person is
 * asked when all others have arrived, or has given them up already.
 */
export type LostFiles = 'looked-for' | 'asked-about' | 'given-up';

export type SubmissionResult =
  /** There is nothing to tell of a section. */
  | { state: 'submitted'; payoff: PayoffData; error?: undefined }
  /** The phone no longer has them. */
  | { state: 'files-missing'; error: unknown }
  /**
   * `rest` can be submitted without them. There is none when no file got through: that is no matter of the files. Another
   * try can bring only what is still on the phone.
   */
  | { state: 'files-failed'; error: unknown; rest?: SentReport; canRetry: boolean }
  /** Everything has arrived but the report itself. */
  | { state: 'not-posted'; error: unknown };

async function takeReport({ report: openReport, trace }: FollowedGround): Promise<SentReport> {
  // Photos may still be made smaller.
  await trace.step(steps.prepare, () => openReport.settled());
  const firebaseReportID = await trace.step(steps.ensureID, () => openReport.getServerID());
  const report = await trace.step(steps.validate, () => getData(openReport));
  return { siteID: openReport.siteID, firebaseReportID, report };
}

function getData(openReport: OpenReport): CachedReport {
  const report = openReport.getStored();
  if (!report) throw new MissingDataError('missing_questionnaire');
  if (!report.questions?.length) throw new MissingDataError('missing_questions');
  return report;
}

const upload = ({ report, uploadFiles, trace }: FollowedGround, step: typeof steps.upload, files: ReportFiles) =>
  trace.step(step, async ({ note }) => {
    note('upload_info', getTotalAttachments(files));
    const { failed } = await report.upload(files, uploadFiles);
    return { failed, error: getFilesError(failed) };
  });

function checkCheckOutTime(report: CachedReport): void {
  const { schedule, datetimeIn, phoneTimes } = report;
  if (phoneTimes?.isCorrection) return;
  if (!schedule) throw new Error('Schedule is not found');
  const checkOutAt = getEnd(report);
  const { message, info } = questionnaireUsecase.validateCheckoutTime({
    schedule,
    siteTimezone: schedule.siteTimezone ?? 'Asia/Jakarta',
    datetimeIn: datetimeIn ? dayjs(datetimeIn) : undefined,
    checkOutAt: checkOutAt ? dayjs(checkOutAt) : undefined,
  });
  if (message === 'CHECK_OUT_BEFORE_CHECK_IN_TIME') throw new SubmissionError('checkoutAfterChekinMsg', info);
  if (message === 'CHECK_OUT_AFTER_SCHEDULED_TIME') throw new SubmissionError('afterCheckoutTimeFailedMsg', info);
}

/** The server knows a correction by its later time, which is one of whole seconds. */
function getSubmittedAt(key: ReportKey, pressedAt: Dayjs): string {
  const last = reportService.getCache(key)?.phoneTimes?.submittedAt;
  const next = last ? dayjs(last).add(1, 'second') : pressedAt;
  return (next.isAfter(pressedAt) ? next : pressedAt).format();
}

/** Something was entered while the report was on its way. */
interface Changed {
  state: 'changed';
}

/** The last request: after it, the server has all that it needs. */
async function post(key: ReportKey, { siteID, firebaseReportID, report }: SentReport, pressedAt: Dayjs) {
  const checkOutAt = getEnd(report) ?? pressedAt.format();
  const submittedAt = getSubmittedAt(key, pressedAt);
  const payload = getSubmissionPayload(report, { checkOutAt, submittedAt });
  const { auditType, sectionIndex } = key;
  if (auditType === 'team' && sectionIndex !== undefined) {
    await submitSection(key.firebaseReportID, sectionIndex, payload.questions);
    return {};
  }
  const isChanged = isChangedSinceSubmission(report);
  const isRepeated = report.phoneTimes?.submittedAt !== undefined;
  // Without room on the phone, the report can still go.
  // Of two that differ, nobody knows which one the server has.
  const times = { submittedAt, submitted: isChanged ? '' : getEntriesFingerprint(report) };
  reportService.noteTimes({ firebaseReportID }, times).catch(ignore);

  const lookUp = () => reportService.fetchReport({ siteID, firebaseReportID }, patience(payload, LOOK_MS));
  // Nobody can tell from the server's report which addresses came with it.
  const isMade = async () => !isChanged && isSubmittedAs(await lookUp(), payload);
  const isComplete = async () => (await lookUp()).status === 'complete';
  try {
    const sent = { siteID, firebaseReportID, payload, isMade, isRepeated };
    return (await reportService.submitReport(sent)) ?? getPayoff(report);
  } catch (error) {
    const isOver = error instanceof RefusalError && (await isComplete().catch(ignore));
    throw isOver ? new SubmittedBeforeError(error.message, { cause: error }) : error;
  }
}

/** What the phone knows of it, when the server's own words were lost. */
function getPayoff({ siteName, questions }: CachedReport): PayoffData {
  const flagCount = getQuestionFlagCount(questions);
  return {
    siteName,
    flagCount: { red: flagCount['red-flag'], yellow: flagCount['yellow-flag'], green: flagCount['green-flag'] },
  };
}

function isChangedSince(openReport: OpenReport, sent: CachedReport): boolean {
  // What was typed just now counts as well.
  void openReport.keep();
  const present = openReport.getStored();
  return present !== undefined && enteredFields.some((field) => !isSame(present[field], sent[field]));
}

/** The report leaves the phone when the server has answered with what it made of it, and not before. */
async function postReport(
  { report: openReport, trace }: FollowedGround,
  sent: SentReport,
  pressedAt: Dayjs,
): Promise<SubmissionResult | Changed> {
  const { report } = sent;
  const { key } = openReport;
  try {
    // A save that waits for its turn finds the report gone, and sends nothing more of it.
    return await saveInTurn(sent.firebaseReportID, async () => {
      const payoff = await trace.step(steps.post, () => post(key, sent, pressedAt));
      await openReport.settled();
      // They go first: without the report, a new start would know nothing of them.
      if (!isChangedSince(openReport, report)) {
        await removeUploadedFiles(report);
        // A photo that was taken meanwhile is still on its way into the report.
        await openReport.settled();
      }
      if (isChangedSince(openReport, report)) {
        const submitted = getEntriesFingerprint(report);
        reportService.noteTimes(key, { submitted, isCorrection: true }).catch(ignore);
        return { state: 'changed' };
      }
      // Another person who has signed in meanwhile may have a report of the same id.
      if (openReport.getStored()) reportService.removeCache(key);
      // The network may go before the list is fetched again.
      if (key.sectionIndex !== undefined) showSubmitted(key.firebaseReportID, key.sectionIndex);
      if (report.schedule) scheduleOfflineRepository.setSubmitted(report.schedule, report.totalAnswered);
      return { state: 'submitted', payoff };
    });
  } catch (error) {
    throwSectionFailure(key, error);
    return { state: 'not-posted', error };
  }
}

/**
 * Brings a report and its files to the server. Any step may be repeated: the phone keeps everything until the end, and the
 * server takes what comes after the submission as a correction.
 */
export const submitReport = (ground: SubmissionGround, lostFiles: LostFiles) =>
  followed('submitReport', ground, (trace) => submit({ ...ground, trace }, lostFiles));

async function submit(ground: FollowedGround, lostFiles: LostFiles): Promise<SubmissionResult> {
  // The time of the press counts, however long the files take.
  const pressedAt = dayjs();
  // What was typed before it counts as that.
  void ground.report.keep();
  const report = ground.report.getStored();
  // A section has no deadline of its own.
  if (report && ground.report.key.auditType !== 'team') {
    await ground.trace.step(steps.validate, () => checkCheckOutTime(report));
    // The server may stay silent until the deadline has passed.
    if (!getEnd(report)) {
      reportService.noteTimes(ground.report.key, { pressedAt: pressedAt.toISOString() }).catch(ignore);
    }
  }
  return sendInRounds(ground, lostFiles, pressedAt);
}

async function sendInRounds(ground: FollowedGround, lostFiles: LostFiles, pressedAt: Dayjs): Promise<SubmissionResult> {
  for (let round = 0; round < MOST_ROUNDS; round += 1) {
    const result = await sendReport(ground, lostFiles, pressedAt);
    if (result.state !== 'changed') return result;
  }
  return { state: 'not-posted', error: new Error('More was entered during each round') };
}

async function sendReport(
  ground: FollowedGround,
  lostFiles: LostFiles,
  pressedAt: Dayjs,
): Promise<SubmissionResult | Changed> {
  const open = await takeReport(ground);
  if (lostFiles === 'looked-for') {
    try {
      await ground.trace.step(steps.validate, () => validateReportAttachments(open.report));
    } catch (error) {
      if (!(error instanceof ValidateReportAttachmentsError)) throw error;
      ground.report.markMissing(open.report, error.missing);
      return { state: 'files-missing', error };
    }
  }
  const { failed, error } = await upload(ground, steps.upload, open.report);
  const report = ground.report.getStored();
  if (!report) throw new Error('The report was thrown away, or somebody else has signed in');
  const ready = { ...open, report };
  const sent = new Set(listReportFiles(withPresentPaths(open.report)).map(({ path }) => path));
  const isNew = ({ path }: ReportFile) => path !== '' && !isStoredPath(path) && !sent.has(path);
  if (listReportFiles(report).some(isNew)) return { state: 'changed' };
  if (error instanceof SubmissionError) throw error;
  const canRetry = failed.some(({ isGone }) => !isGone);
  if (canRetry || (failed.length > 0 && lostFiles !== 'given-up')) {
    const hasArrived = listReportFiles(ready.report).length > failed.length;
    return { state: 'files-failed', error, rest: hasArrived || !canRetry ? ready : undefined, canRetry };
  }
  return postReport(ground, ready, pressedAt);
}

/** Goes on without the files that failed, because the person wants it so. */
export const submitRest = (ground: SubmissionGround, rest: SentReport): Promise<SubmissionResult> =>
  followed('submitReport', ground, async (trace) => {
    const pressedAt = dayjs();
    const result = await postReport({ ...ground, trace }, rest, pressedAt);
    return result.state === 'changed' ? sendInRounds({ ...ground, trace }, 'given-up', pressedAt) : result;
  });

/** Saves a checked-out report with its questions' files on the server, without submitting it. */
export const syncReport = (ground: SubmissionGround): Promise<Pick<UploadResult, 'failed'>> =>
  followed('syncReport', ground, async (trace) => {
    const { siteID, firebaseReportID, report } = await takeReport({ ...ground, trace });
    const { questions } = report;
    const { failed, error } = await upload({ ...ground, trace }, steps.uploadForSync, { questions });
    const getPayload = () => {
      const questions = ground.report.getStored()?.questions;
      return questions && { questions, isPendingUpload: true };
    };
    await trace.step(steps.save, () => updateReport({ siteID, firebaseReportID, getPayload }));
    return { failed, error };
  });
