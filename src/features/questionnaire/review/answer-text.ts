import { AnswerFlag, AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { type Translations } from '@/i18n/locales';

/** The comment is the answer, and what is called answer says only that there is one. */
export const isText = ({ type, answer, comment }: Question) =>
  type === 'open' || answer === 'open-ended' || comment === AnswerText.NOT_APPLICABLE;

/** A question's answer in words. */
export function getAnswerText(question: Question, LL: Translations): string {
  const { type, answer, comment, uom } = question;
  const flags = LL.questionnaire.flag;
  const text = String((isText(question) ? comment : answer) ?? '');
  if (text === AnswerText.NOT_APPLICABLE) return flags.notApplicable();
  switch (type) {
    case 'binary':
    case 'binary-with-red-flag':
      if (text === AnswerFlag.GREEN_FLAG) return flags.green();
      if (text === AnswerFlag.YELLOW_FLAG) return flags.yellow();
      return text === AnswerFlag.RED_FLAG ? flags.red() : '';
    case 'number':
      return uom ? `${text} ${uom}` : text;
    default:
      return text;
  }
}
