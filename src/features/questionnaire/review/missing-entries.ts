import { type FieldErrors } from '@/audits/answering/entry-form';
import { type Translations } from '@/i18n/locales';

/** What a report still needs before it can be sent, in one sentence for the person. Nothing when it is complete. */
export function getMissingEntriesText(errors: FieldErrors, { validation, question }: Translations['questionnaire']) {
  const entries = Object.entries(errors);
  const questions = entries.flatMap(([key, { message }]) => {
    const position = /^questions\[(\d+)\]/.exec(key)?.[1];
    return position === undefined ? [] : `${question()} ${Number(position) + 1} ${message}`;
  });
  const firstOf = (slots: string) => entries.find(([key]) => key.startsWith(`${slots}[`))?.[1].message;
  const signature = firstOf('signatures');
  const selfie = firstOf('selfieSignatures');
  const slots = signature && selfie ? validation.selfieAndSignatureRequired() : (signature ?? selfie);
  return [...questions, ...(slots ? [slots] : [])].join(', ');
}
