import { AnswerFlag, AnswerText } from '@/domain/answer-flag';
import { type Translations } from '@/i18n/locales';

/** Reports, and what comes of them, keep a flag and "not applicable" as codes. All else is there as people read it. */
export function answerInWords(answer: string, { questionnaire }: Translations): string {
  const texts = questionnaire.flag;
  switch (answer) {
    case AnswerFlag.GREEN_FLAG:
      return texts.green();
    case AnswerFlag.YELLOW_FLAG:
      return texts.yellow();
    case AnswerFlag.RED_FLAG:
      return texts.red();
    case AnswerText.NOT_APPLICABLE:
      return texts.notApplicable();
    default:
      return answer;
  }
}
