/*
 * Checks the sentences that an issue's activity shows for a change of status and for a request for
 * approval. The real English texts go into both functions, so a changed translation fails here as
 * well. The expected strings are whole results, blank lines between label and note included.
 */
import { createAccessor } from '@/i18n/accessor';
import english from '@/i18n/en';
import korean from '@/i18n/ko';

import { describeApproval, describeStatusChange } from './message-text';

const texts = createAccessor(english).issue.issueMessage;

/**
 * Sets statuses between asterisks, so that one string shows the wording and which pieces are
 * marked.
 */
const write = (pieces: { text: string; isStatus: boolean }[]) =>
  pieces.map(({ text, isStatus }) => (isStatus ? `*${text}*` : text)).join('');

// "OPEN" is lowercased and finds "Open", while "archived" has no label and appears as its code.
// Without a payload both labels are empty and drop out, which leaves the spaces on either side of
// them.
test.each([
  [['open', 'in-progress'], 'Changed issue status from *Open* to *In Progress*'],
  [['OPEN', 'archived'], 'Changed issue status from *Open* to *archived*'],
  [[], 'Changed issue status from  to '],
])('a change of status from and to %j', (payload, expected) => {
  expect(write(describeStatusChange({ entity: { actionType: 'update', payload } }, texts))).toBe(expected);
});

// The cast lets the Korean texts pass for the English type.
test('both statuses stand out also where a language writes something right behind them', () => {
  const { issueMessage } = createAccessor(korean as unknown as typeof english).issue;
  const pieces = describeStatusChange({ entity: { actionType: '', payload: ['open', 'resolved'] } }, issueMessage);
  expect(pieces.filter(({ isStatus }) => isStatus)).toHaveLength(2);
});

// The last row has "Comments:" twice: a cancellation keeps what follows the last one, a review
// everything after the first.
test.each([
  ['approval-user', '', 'As it stands', 'As it stands'],
  ['approval-user', 'create', 'Ann asks. Notes: Please\nlook', 'Raised an approval request\n\nNotes: Please\nlook'],
  ['approval-user', 'create', 'Ann asks. Notes: ', 'Raised an approval request'],
  [
    'approval-system',
    'review',
    'Rejected. Comments: No: a Comments: b',
    'Rejected this request\n\nComments: No: a Comments: b',
  ],
  ['approval-user', 'review', 'Approved', 'Approved this request'],
  [
    'approval-user',
    'review',
    'approved Comments: Once rejected, now fine',
    'Approved this request\n\nComments: Once rejected, now fine',
  ],
  ['approval-system', 'other', 'It was REJECTED', 'This request has been rejected'],
  ['approval-system', 'other', 'Fine', 'This request has been approved'],
  ['approval-user', 'cancel', 'No need', 'Cancelled the approval request\n\nNotes: No need'],
  ['approval-user', 'cancel', 'Ann. Comments: Old Comments: New', 'Cancelled the approval request\n\nNotes: New'],
])('%s, action "%s": %j', (messageType, actionType, message, expected) => {
  const entity = { actionType, payload: '' };
  expect(describeApproval({ issueId: '1', createdAt: '', messageType, message, entity }, texts)).toBe(expected);
});
