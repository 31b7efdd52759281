import { AnswerFlag, AnswerText } from '@/domain/answer-flag';
import { type Question } from '@/domain/question';
import { type Translations } from '@/i18n/locales';

/** A question's answer in words. */
export function getAnswerText({ type, answer, comment, uom }: Question, LL: Translations): string {
  const flags = LL.questionnaire.flag;
  const text = String((type === 'open' ? comment : answer) ?? '');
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
