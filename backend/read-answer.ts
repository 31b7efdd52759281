import { AnswerText, isAnswerFlag } from '@/domain/answer-flag';
import { type OptionFlag, type Question } from '@/domain/question';

/** An open question has its answer in the comment. */
export const isOpen = ({ type, answer }: Question) => type === 'open' || answer === 'open-ended';

/**
 * An answer as people read it, or "". "Not applicable" and a flag for which the question has no words of its own stay codes:
 * whoever shows them has the words.
 */
export function readAnswer(question: Question): string {
  const { answer, answers, comment, uom, flagLabel } = question;
  if (answer === AnswerText.NOT_APPLICABLE) return answer;
  if (isOpen(question)) return comment ?? '';
  const text = answers?.length ? answers.join(', ') : String(answer ?? '');
  if (isAnswerFlag(text)) return flagLabel?.[text.replace('-flag', '') as OptionFlag] || text;
  return text && uom ? `${text} ${uom}` : text;
}
