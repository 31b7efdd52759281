import { type UploadResult } from '@/audits/attachments/upload-report-attachments';
import { CheckOutError, ManualClockError } from '@/audits/reports/report-offline-usecase';
import { type Translations } from '@/i18n/locales';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';

/** Why a report can't be submitted: by the text that tells the person, what error reports call it. */
const reasons = {
  afterCheckoutTimeFailedMsg: 'Checkout time after scheduled time',
  checkoutAfterChekinMsg: 'Checkout time before check-in time',
  signatureUploadFailedMsg: 'Signature failed to upload',
  selfieUploadFailedMsg: 'Selfie signature failed to upload',
} as const satisfies Partial<Record<keyof Translations['questionnaire']['error'], string>>;

export class SubmissionError extends Error {
  override readonly name = 'SubmissionError';

  /** `info` reaches only the error report. */
  constructor(
    readonly reason: keyof typeof reasons,
    info = '',
  ) {
    super([reasons[reason], info].filter(Boolean).join('\n'));
  }
}

const lacks = {
  missing_questionnaire: 'Report has no data',
  missing_questions: 'Questions data not found. Please reopen the report.',
} as const;

/** The phone doesn't have what is to be sent. */
export class MissingDataError extends Error {
  override readonly name = 'MissingDataError';

  constructor(readonly lack: keyof typeof lacks) {
    super(lacks[lack]);
  }
}

/** Why files didn't arrive, if some didn't. Nobody can go on without a signature that the phone still has. */
export function getFilesError(failed: UploadResult['failed']): Error | undefined {
  const hasFailed = (kind: string) => failed.some(({ file, isGone }) => file.kind === kind && !isGone);
  if (hasFailed('signatures')) return new SubmissionError('signatureUploadFailedMsg');
  if (hasFailed('selfieSignatures')) return new SubmissionError('selfieUploadFailedMsg');
  return failed.length > 0 ? new Error('Files failed to upload') : undefined;
}

/** The server has the report complete, and takes nothing more of it: no other try can help. */
export class SubmittedBeforeError extends Error {
  override readonly name = 'SubmittedBeforeError';
}

/** For a report that was sent, but not as far as this phone knows. Without an answer, it may have arrived. */
export function getPostFailure(error: unknown, { questionnaire, inventory }: Translations, otherwise?: string) {
  const { noAnswer, submitAgain } = inventory.review.errors;
  if (error instanceof SubmittedBeforeError) {
    return { title: questionnaire.payoff.reportSubmitted(), description: inventory.payoff.withoutLast() };
  }
  return error instanceof NoAnswerError
    ? { title: noAnswer(), description: submitAgain() }
    : { title: questionnaire.error.submitFailed(), description: getFailureText(error, questionnaire.error, otherwise) };
}

/** By the text that tells the person. The server has only its words for a lateness. */
function getReason(error: unknown) {
  if (error instanceof SubmissionError) return error.reason;
  if (error instanceof CheckOutError) {
    return error.reason === 'too-late' ? 'afterCheckoutTimeFailedMsg' : 'noSiteTimezone';
  }
  if (error instanceof ManualClockError) return 'autoDateTime';
  const isLate = error instanceof Error && error.message.includes('attempted after the scheduled time');
  return isLate ? 'afterCheckoutTimeFailedMsg' : undefined;
}

const errorTypes = {
  afterCheckoutTimeFailedMsg: 'checkout_after_scheduled_time',
  checkoutAfterChekinMsg: 'checkout_before_checkin',
  signatureUploadFailedMsg: 'signature_upload_failed',
  selfieUploadFailedMsg: 'selfie_upload_failed',
  autoDateTime: 'auto_datetime_disabled',
  noSiteTimezone: 'general_error',
} as const;

/** What error reports call the failure. */
export function getErrorType(error: unknown): string {
  if (error instanceof MissingDataError) return error.lack;
  const reason = getReason(error);
  return reason ? errorTypes[reason] : 'general_error';
}

/** What the person is told. */
export function getFailureText(
  error: unknown,
  texts: Translations['questionnaire']['error'],
  otherwise = texts.submitFailedMsg(),
): string {
  const reason = getReason(error);
  if (reason) return texts[reason]();
  const isExplained = (error instanceof RefusalError || error instanceof ServerError) && error.isExplained;
  return isExplained ? error.message : otherwise;
}
