/*
 * Checks what `Issue` fills in for each mode, using a fixed time so that the default dates can be
 * compared exactly.
 */
import { Issue } from './issue';

const now = new Date(2026, 0, 28, 9, 30);
/**
 * Crosses the end of a month: 28 + 7 = 35, and 35 - 31 days gives 4 February, at the same hour.
 */
const inAWeek = new Date(2026, 1, 4, 9, 30);
const other = new Date(2026, 5, 1);

test.each([
  ['default', {}, { type: 'report', dueDate: inAWeek, createdAt: now, resolvedAt: null, sequenceNumber: 1 }],
  ['default', { createdAt: other.getTime() }, { createdAt: other, updatedAt: now }],
  ['CustomerFeedback', {}, { type: 'customer-feedback', dueDate: inAWeek }],
  ['CreateIssueRequest', {}, { type: 'manual-addition', dueDate: inAWeek, issueID: 'i1', organizationID: 'o1' }],
  ['CreateIssueRequest', { dueDate: other.toISOString(), createdAt: other }, { dueDate: other, createdAt: now }],
  ['CreateIssueRequest', { type: 'customer-feedback', dueDate: other }, { dueDate: null }],
])('in the mode "%s" %j becomes %j', (mode, source, expected) => {
  // `toMatchObject` passes over fields that a row doesn't list.
  expect(new Issue(mode, source, 'i1', 'o1', now)).toMatchObject(expected);
});

test('without a mode it is a stored issue, in an unknown one it is empty', () => {
  expect(new Issue(undefined, { issueID: 'i2' }).issueID).toBe('i2');
  // Plain objects inherit `toString`, so this row would catch a lookup that reaches inherited
  // members.
  expect({ ...new Issue('toString', { issueID: 'i2' }) }).toEqual({});
});
