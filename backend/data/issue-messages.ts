/*
 * Builds the message history of the sample issues. It makes the same issue sample again, turns
 * each issue into its messages and flattens the lists: a creation entry, then the comments of a
 * matching discussion, then a status entry if the issue is no longer open. Keys begin with the
 * issue's id, and times are counted from the issue's own times.
 */
import { table } from '#store';
import { type IssueMessage } from '@/domain/issue-message';
import { IssueStatusEnum } from '@/domain/issue-status';

import { issues, type StoredIssue } from './issues';
import { type Sampling } from './sampling';
import { people } from './users';

export interface StoredMessage extends IssueMessage {
  key: string;
  organizationID: string;
}

/** What people have said about the issue that begins with these words, and after how many hours. */
const discussions: Record<string, { by: string; after: number; text: string; answers?: number; likedBy?: string[] }[]> =
  {
    'Are the aisles clear': [
      { by: 'bram', after: 1, text: 'Who put the pallets there? The delivery came on Monday.', likedBy: ['ayu'] },
      { by: 'ayu', after: 2, text: 'The night shift. I have asked them to use the back room.', answers: 0 },
      {
        by: 'bram',
        after: 26,
        text: 'Thank you. The rule for deliveries is here: https://www.example.com/deliveries, questions go to store-planning@example.com.',
      },
    ],
    'Are all emergency exits free': [
      { by: 'citra', after: 3, text: 'Gate 4 again. Can the night delivery go to gate 2?' },
      { by: 'yonas', after: 20, text: 'Gate 2 is too low for the big lorry.', answers: 0, likedBy: ['citra', 'bram'] },
    ],
  };

const hourMs = 3_600_000;
/**
 * An id that belongs to nobody gives "" instead of an error.
 */
const nameOf = (id: string) => people.find(({ userID }) => userID === id)?.displayName ?? '';

function sampleMessages({ scenario, ...sampling }: Sampling): StoredMessage[] {
  // Measurements of long lists need none.
  if (scenario === 'issues') return [];
  return issues.sample({ scenario, ...sampling }).flatMap(messagesOf);
}

function messagesOf(issue: StoredIssue): StoredMessage[] {
  const { issueID, organizationID, severity, createdBy, createdAt, comment, status, updatedAt } = issue;
  // What creation, comments and status change share. It is spread first in each, so a later field
  // replaces it, as status does in the status entry.
  const base = (number: string, userID: string, at: string) => ({
    key: `${issueID}-${number}`,
    issueId: issueID,
    organizationID,
    severity,
    status: IssueStatusEnum.OPEN as string,
    createdBy: userID,
    createdByName: nameOf(userID),
    createdAt: at,
    updatedAt: at,
  });
  const creation = {
    ...base('created', createdBy, createdAt),
    messageType: 'create',
    message: comment,
    entity: { actionType: 'create', payload: [nameOf(createdBy)] },
  };

  // The first key that questionText begins with decides, so rewording a question in the issue
  // samples silently drops its discussion. Without a match the list is empty and no comments
  // arise.
  const [, discussion = []] = Object.entries(discussions).find(([start]) => issue.questionText.startsWith(start)) ?? [];
  const comments: StoredMessage[] = [];
  discussion.forEach(({ by, after, text, answers, likedBy = [] }, index) => {
    // The number is an index into the comments built so far, so it has to point to an earlier one.
    // It is compared with undefined because 0 is valid and means the first comment.
    const answered = answers === undefined ? undefined : comments[answers];
    comments.push({
      ...base(`comment-${index}`, by, new Date(Date.parse(createdAt) + after * hourMs).toISOString()),
      messageType: 'comment',
      message: text,
      entity: { actionType: 'default', payload: '' },
      parentComment: answered?.message,
      parentCommentKey: answered?.key,
      parentCommentUserName: answered?.createdByName,
      reactions: { like: likedBy.map((userID) => ({ userID, userName: nameOf(userID) })) },
    });
  });

  // An issue that nobody resolved has "" in resolvedBy, so || is needed to fall back to the
  // creator; ?? would keep the "".
  const changed = {
    ...base('status', issue.resolvedBy || createdBy, updatedAt),
    status,
    messageType: 'status',
    message: '',
    entity: { actionType: 'update', payload: [IssueStatusEnum.OPEN, status] },
  };
  return [creation, ...comments, ...(status === IssueStatusEnum.OPEN ? [] : [changed])];
}

/** Everything that was said about issues and done to them. */
export const issueMessages = table<StoredMessage>({
  id: (message) => message.key,
  sample: sampleMessages,
  inState: (message) => message,
});
