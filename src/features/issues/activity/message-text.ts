import { type IssueMessage } from '@/domain/issue-message';
import { textForCode } from '@/i18n/accessor';
import { type Translations } from '@/i18n/locales';

type Texts = Translations['issue']['issueMessage'];

export interface StatusPiece {
  text: string;
  isStatus: boolean;
}

/** "Changed issue status from …  to …", with the two statuses wherever the language has them. */
export function describeStatusChange({ entity }: Pick<IssueMessage, 'entity'>, texts: Texts): StatusPiece[] {
  // The database gives a list with gaps as a record.
  const payload = Object(entity?.payload) as Record<number, unknown>;
  const labels = [payload[0], payload[1]].map((status) => {
    const code = String(status ?? '');
    return textForCode(texts.statusLabel, code.toLowerCase()) || code;
  });
  const marks = ['\u0001', '\u0002'];
  const sentence = texts.status.update({ prevStatus: marks[0], currentStatus: marks[1] });
  return sentence.split(/([\u0001\u0002])/).flatMap((piece) => {
    const place = marks.indexOf(piece);
    const text = place < 0 ? piece.replace(/ {2,}/g, ' ') : labels[place]!;
    return text ? [{ text, isStatus: place >= 0 }] : [];
  });
}

/** What follows the mark, if anything does. */
const noteAfter = (text: string, mark: string) => text.split(mark).slice(1).join(mark).trim();

/** What happened to a request for approval. */
export function describeApproval({ messageType, message = '', entity }: IssueMessage, texts: Texts): string {
  const { review } = texts;
  const withNote = (label: string, name: string, note: string) => (note ? `${label}\n\n${name}: ${note}` : label);
  // What the person wrote may hold the word, too.
  const isRejected = /rejected/i.test(message.split('Comments:')[0]!);
  const action = entity?.actionType;
  if (!action) return message;
  if (action === 'create' && messageType === 'approval-user') {
    return withNote(review.create(), 'Notes', noteAfter(message, 'Notes:'));
  }
  if (action === 'review') {
    return withNote(isRejected ? review.rejected() : review.approved(), 'Comments', noteAfter(message, 'Comments:'));
  }
  if (messageType === 'approval-system') return isRejected ? review.rejectedRequest() : review.approvedRequest();
  return withNote(textForCode(review, action), 'Notes', message.split('Comments: ').at(-1)!.trim());
}
