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

/** What the person is told. The server has only its words for a lateness, and for all that it refuses by itself. */
export function getFailureText(
  error: unknown,
  texts: Translations['questionnaire']['error'],
  otherwise = texts.submitFailedMsg(),
): string {
  if (error instanceof SubmissionError) return texts[error.reason]();
  if (error instanceof CheckOutError) {
    return error.reason === 'too-late' ? texts.afterCheckoutTimeFailedMsg() : texts.noSiteTimezone();
  }
  if (error instanceof ManualClockError) return texts.autoDateTime();
  const isLate = error instanceof Error && error.message.includes('attempted after the scheduled time');
  if (isLate) return texts.afterCheckoutTimeFailedMsg();
  const isExplained = (error instanceof RefusalError || error instanceof ServerError) && error.isExplained;
  return isExplained ? error.message : otherwise;
}
