/*
 * Keeps the messages of issues and passes them on to the live database. New messages are put
 * together in `writeMessage`, whether they are comments, the first message of an issue or the
 * record of a change, while `react` alters one that exists. Both end in `keepMessage`, which
 * stores the record and then announces it under the issue's folder. `readMessages` gives the same
 * shape for a whole folder, so a first read and a later notice agree.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';

import { dayjs } from '@/domain/dates';
import { type IssueMessage } from '@/domain/issue-message';
import { isReactionOf, type Reactions, reactionNames } from '@/domain/message-reactions';

import { type Backend } from './backend';
import { type StoredMessage } from './data/issue-messages';
import { type StoredIssue } from './data/issues';
import { type User } from './data/users';

/** Where the live database has the messages of an issue. */
const folderOf = (organizationID: string, issueID: string) => `/issueMessage/${organizationID}/${issueID}`;

/**
 * Key and organisation are left out because the path in the live database already has them.
 */
const toLive = ({ key: _, organizationID: _organization, ...message }: StoredMessage): IssueMessage => message;

/** As the live database has them; nothing if there are none. */
export function readMessages({ data }: Backend, folder: string): Record<string, IssueMessage> | null {
  // Builds the path of each message and compares it whole, so `folder` must be written just as
  // `folderOf` writes it, with the leading slash.
  const found = data.issueMessages.all().filter((one) => folderOf(one.organizationID, one.issueId) === folder);
  return found.length ? Object.fromEntries(found.map((message) => [message.key, toLive(message)])) : null;
}

function keepMessage(backend: Backend, message: StoredMessage): void {
  backend.data.issueMessages.put(message);
  backend.live.note(folderOf(message.organizationID, message.issueId), message.key, toLive(message));
}

type Content = Pick<IssueMessage, 'messageType' | 'entity'> & Partial<IssueMessage>;

/**
 * The order of the fields decides who has the last word. `content` may replace the empty text and
 * `createdAt`, but what follows it wins: a comment that claims red on a yellow issue is stored as
 * yellow. Leave a field out rather than pass undefined, which would replace the default.
 */
export function writeMessage(backend: Backend, user: User, issue: StoredIssue, content: Content): StoredMessage {
  const now = backend.now().toISOString();
  // The key uses the server's clock even where `content` brings its own `createdAt`. With 14
  // messages stored at 03:30 UTC on 4 March 2026 it begins `1772595000000-000000014-`. The zeros
  // are needed because keys are compared as text, where 10 would come before 9.
  const message = {
    message: '',
    createdAt: now,
    ...content,
    // Messages of the same millisecond are read in the order of their keys.
    key: `${Date.parse(now)}-${String(backend.data.issueMessages.all().length).padStart(9, '0')}-${randomUUID()}`,
    organizationID: issue.organizationID,
    issueId: issue.issueID,
    createdBy: user.userID,
    createdByName: user.displayName,
    updatedAt: now,
    severity: issue.severity,
    status: issue.status,
  };
  keepMessage(backend, message);
  return message;
}

/** A comment that came before: the phone sends it again, because the reply was lost. */
export const findRepeated = ({ data }: Backend, user: User, issueID: string, said: Partial<IssueMessage>) =>
  data.issueMessages
    .all()
    .find(
      ({ issueId, createdBy, createdAt, message }) =>
        issueId === issueID && createdBy === user.userID && createdAt === said.createdAt && message === said.message,
    );

/** The first message of an issue, with what the reporter says of it. */
export const recordCreation = (backend: Backend, user: User, issue: StoredIssue, text: string) =>
  writeMessage(backend, user, issue, {
    messageType: 'create',
    message: text,
    entity: { actionType: 'create', payload: [user.displayName] },
  });

/** Tells in the issue's messages what somebody has changed. */
export function recordChange(backend: Backend, user: User, before: StoredIssue, after: StoredIssue): void {
  // `before` must be a separate record: if the issue had been altered in place, both would be
  // equal and nothing would be told.
  if (before.status !== after.status) {
    const entity = { actionType: 'update', payload: [before.status, after.status] };
    writeMessage(backend, user, after, { messageType: 'status', entity });
  }
  const message = describeChange(backend, before, after);
  const entity = { actionType: 'update', payload: '' };
  // The text is empty if nothing but the status changed, and then no second message is written.
  if (message) writeMessage(backend, user, after, { messageType: 'update', message, entity });
}

const priorityNames = { p0: 'high', p1: 'medium', p2: 'low' };

function describeChange({ data }: Backend, before: StoredIssue, after: StoredIssue): string {
  const nameOf = (userID: string) => data.users.get(userID)?.displayName ?? 'nobody';
  const departmentOf = (id: string) => data.departments.get(id)?.name ?? id;
  const timeZone = data.organizations.get(after.organizationID)?.schedule?.timezone;
  // The time is stored in UTC and told in the organisation's zone: 02:53 UTC on 31 March 2030
  // reads '31 Mar 2030, 09:53' in Jakarta. An empty date reads 'none'.
  const timeOf = (time: string) => (time ? dayjs(time).tz(timeZone).format('DD MMM YYYY, HH:mm') : 'none');
  // Gives the names of those in the first list who are missing from the second; swapping the lists
  // turns who joined into who left.
  const without = (some: string[], others: string[]) => some.filter((one) => !others.includes(one)).map(nameOf);
  const joined = without(after.members, before.members);
  const left = without(before.members, after.members);

  // Each sentence is built whether or not it is used, so building one must work for unchanged and
  // empty values too. The departments are compared as joined text, so another order counts as a
  // change.
  const sentences: [boolean, string][] = [
    [before.severity !== after.severity, `Changed the flag from ${before.severity} to ${after.severity}.`],
    [
      before.priority !== after.priority,
      `Changed the priority from ${priorityNames[before.priority]} to ${priorityNames[after.priority]}.`,
    ],
    [before.assignedTo !== after.assignedTo, `Assigned the issue to ${nameOf(after.assignedTo)}.`],
    [
      `${before.assignedDepartments}` !== `${after.assignedDepartments}`,
      `Assigned the issue to the department ${after.assignedDepartments.map(departmentOf).join(', ') || 'of nobody'}.`,
    ],
    [joined.length > 0, `Added ${joined.join(', ')} to the members.`],
    [left.length > 0, `Removed ${left.join(', ')} from the members.`],
    [before.dueDate !== after.dueDate, `Changed the due date to ${timeOf(after.dueDate)}.`],
    [before.startDate !== after.startDate, `Changed the start to ${timeOf(after.startDate)}.`],
    [before.endDate !== after.endDate, `Changed the end to ${timeOf(after.endDate)}.`],
  ];
  return sentences.flatMap(([isTrue, sentence]) => (isTrue ? [sentence] : [])).join(' ');
}

/**
 * Takes over which reactions are the person's own, and nothing else: whoever reacted at the same moment sent a record
 * without it.
 */
export function react(backend: Backend, user: User, issue: StoredIssue, messageKey: string, sent: Reactions): void {
  const message = backend.data.issueMessages.get(messageKey);
  // An unknown key gives undefined here, so it gets the same 404 as a message of another issue.
  if (message?.issueId !== issue.issueID) throw new HTTPException(404, { message: 'Message not found' });
  const session = backend.data.sessions
    .all()
    .find((one) => one.userID === user.userID && one.device && !one.takenOverBy);
  // The device's ID goes along for `isReactionOf` to compare; it is undefined if the person has no
  // current session with a device.
  const person = { ...user, uuid: session?.device?.uuid };

  const reactions: Reactions = { ...message.reactions, updatedAt: backend.now().toISOString() };
  // If Ayu is stored and Bram sends himself and Citra, `others` is Ayu alone, Bram is added and
  // Citra is ignored. A kind that is missing from `sent` counts as taken back, but just for the
  // sender.
  for (const name of reactionNames) {
    const stored = message.reactions?.[name] ?? [];
    const others = stored.filter((reaction) => !isReactionOf(person, reaction));
    const isMine = sent[name]?.some((reaction) => isReactionOf(person, reaction));
    // Equal lengths mean that nothing of this person was stored. If something was and is sent
    // again, neither branch runs, so a repeated request adds no second entry.
    const isNew = isMine && others.length === stored.length;
    if (isNew) reactions[name] = [...stored, { userID: user.userID, userName: user.displayName }];
    else if (!isMine) reactions[name] = others;
  }
  // There is no `await` between reading the message and this, so two requests can't overwrite each
  // other's reaction.
  keepMessage(backend, { ...message, reactions });
}
