import { type Translations } from '@/i18n/locales';

/** Why a report can't be submitted, by the text that tells the person. */
type Reason = keyof Pick<
  Translations['questionnaire']['error'],
  'afterCheckoutTimeFailedMsg' | 'checkoutAfterChekinMsg' | 'signatureUploadFailedMsg' | 'selfieUploadFailedMsg'
>;

export class SubmissionError extends Error {
  override readonly name = 'SubmissionError';

  /** `info` reaches only the error report. */
  constructor(
    readonly reason: Reason,
    readonly info = '',
  ) {
    super(reason);
  }
}

/** What the person is told. The server and the rule of the clock have only their words for it. */
export function getFailureText(
  error: unknown,
  texts: Translations['questionnaire']['error'],
  otherwise = texts.submitFailedMsg(),
): string {
  if (error instanceof SubmissionError) return texts[error.reason]();
  const message = error instanceof Error ? error.message : '';
  if (message.includes('attempted after the scheduled time')) return texts.afterCheckoutTimeFailedMsg();
  return message.includes('enable auto date-time') ? texts.autoDateTime() : otherwise;
}
