/** In a text that is being written, a mention of Ann stands as "@[Ann](id)". People see "@Ann". */
const mention = /@\[([^\]]*)\]\(([^)]*)\)/g;

export interface MentionCandidate {
  id: string;
  name: string;
}

interface Piece {
  /** As it is stored. */
  stored: string;
  /** As people see it. */
  shown: string;
  isMention: boolean;
}

/** The text in pieces, each a mention or what stands between two. */
export function splitMentions(text: string): Piece[] {
  const pieces: Piece[] = [];
  const addPlain = (plain: string) => plain && pieces.push({ stored: plain, shown: plain, isMention: false });
  let end = 0;
  for (const { 0: stored, 1: name, index } of text.matchAll(mention)) {
    addPlain(text.slice(end, index));
    pieces.push({ stored, shown: `@${name}`, isMention: true });
    end = index + stored.length;
  }
  addPlain(text.slice(end));
  return pieces;
}

/** All who are mentioned, each once, from the first to the last. */
export function extractMentioned(text: string): MentionCandidate[] {
  // The last mention may lack its end.
  const found = [...text.matchAll(/@\[([^\]]*)\]\(([^)]+)(?:\)|$)/g)];
  return [...new Map(found.map(([, name, id]) => [id!, { id: id!, name: name! }])).values()];
}

export const extractUserIds = (text: string): string[] => extractMentioned(text).map(({ id }) => id);

/** The text as others read it. */
export const replaceUserIds = (text: string): string => text.replace(mention, '@$1');

/** A bracket in the name would end the mention too early. */
const toMention = ({ id, name }: MentionCandidate) => `@[${name.replace(/[[\]]/g, '')}](${id})`;

/**
 * Puts something in the place of what people see between two positions. A mention that loses a part becomes plain text, and
 * of what is put there `limit` leaves as much as the stored text has room for.
 */
function replaceShown(text: string, from: number, to: number, added: (room: number) => string, limit: number): string {
  let before = '';
  let after = '';
  let start = 0;
  for (const { stored, shown, isMention } of splitMentions(text)) {
    const end = start + shown.length;
    if (isMention && (end <= from || start >= to)) {
      if (end <= from) before += stored;
      else after += stored;
    } else {
      before += shown.slice(0, Math.max(0, from - start));
      after += shown.slice(Math.max(0, to - start));
    }
    start = end;
  }
  return before + added(Math.max(0, limit - before.length - after.length)) + after;
}

/** Takes over what somebody has typed, deleted or pasted. `shown` is the whole text as they see it now. */
export function changeShownText(text: string, shown: string, limit: number): string {
  const old = splitMentions(text)
    .map((piece) => piece.shown)
    .join('');
  let from = 0;
  while (from < old.length && old[from] === shown[from]) from += 1;
  let kept = 0;
  while (kept < Math.min(old.length, shown.length) - from && old.at(-1 - kept) === shown.at(-1 - kept)) kept += 1;
  const typed = shown.slice(from, shown.length - kept);
  // Half of an emoji is none.
  const fitting = (room: number) => typed.slice(0, room).replace(/[\uD800-\uDBFF]$/, '');
  return replaceShown(text, from, old.length - kept, fitting, limit);
}

export interface MentionStart {
  /** Where the "@" stands in what people see. */
  start: number;
  /** What stands between it and the caret. */
  keyword: string;
}

/** The mention that is being typed before the caret, if any. The "@" of a mail address begins none. */
export function findMentionStart(text: string, caret: number): MentionStart | undefined {
  let end = 0;
  for (const { shown, isMention } of splitMentions(text)) {
    const start = end;
    end += shown.length;
    if (caret > end) continue;
    const [typed, keyword] = (!isMention && /(?<!\S)@([^@\n]*)$/.exec(shown.slice(0, caret - start))) || [];
    return typed === undefined ? undefined : { start: caret - typed.length, keyword: keyword! };
  }
  return undefined;
}

/** Nothing when the text has no room for the whole mention. Gives the caret's new place, too. */
export function insertMention(
  text: string,
  { start, keyword }: MentionStart,
  candidate: MentionCandidate,
  limit: number,
): { text: string; caret: number } | undefined {
  const added = `${toMention(candidate)} `;
  const changed = replaceShown(text, start, start + 1 + keyword.length, () => added, limit);
  return changed.length <= limit ? { text: changed, caret: start + replaceUserIds(added).length } : undefined;
}
