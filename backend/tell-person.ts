/*
 * Stores an unread event for a person and then sends a push message to the same person, both with
 * one shared title and text and the ID of the issue.
 */
import { randomUUID } from 'node:crypto';

import { type Backend } from './backend';
import { type StoredIssue } from './data/issues';

/** The bell and a push message, which open the issue. */
export function tellPerson(backend: Backend, userID: string, issue: StoredIssue, body: string): void {
  const content = { title: issue.questionText, body };
  const timestamp = backend.now().toISOString();
  const eventId = randomUUID();
  backend.data.notificationEvents.put({ eventId, userID, entityId: issue.issueID, read: false, content, timestamp });
  backend.push.send(userID, { notification: content, data: { type: 'issue', key: issue.issueID, value: '' } });
}
