import { AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { answerInWords } from '@/features/review/answer-in-words';
import { type Translations } from '@/i18n/locales';

/** The comment is the answer, and what is called answer says only that there is one. */
export const isText = ({ type, answer, comment }: Question) =>
  type === 'open' || answer === 'open-ended' || comment === AnswerText.NOT_APPLICABLE;

/** A question's answer in words. */
export function getAnswerText(question: Question, LL: Translations): string {
  const { type, answer, comment, uom } = question;
  const text = String((isText(question) ? comment : answer) ?? '');
  const hasUnit = type === 'number' && uom && text !== AnswerText.NOT_APPLICABLE;
  return hasUnit ? `${text} ${uom}` : answerInWords(text, LL);
}
