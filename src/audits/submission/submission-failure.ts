import { CheckOutError, ManualClockError } from '@/audits/reports/report-offline-usecase';
import { type Translations } from '@/i18n/locales';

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

/** What the person is told. The server has only its words for it. */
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
  return isLate ? texts.afterCheckoutTimeFailedMsg() : otherwise;
}
