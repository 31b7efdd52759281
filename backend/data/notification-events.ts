/*
 * Fills the notification centre of one sample user, ayu, with a welcome message and a run of
 * events about four sample issues, 900 in the reports scenario and 24 otherwise.
 */
import { table } from '#store';

import { daysBefore, type Sampling } from './sampling';

/** What the app's notification centre shows. */
export interface NotificationEvent {
  eventId: string;
  userID: string;
  /** The issue that it is about. */
  entityId?: string;
  read: boolean;
  content: { title: string; body: string };
  timestamp: string;
}

/** What the auditor is told: about the sample issues, again and again. */
function issueEvents({ now, scenario }: Sampling): NotificationEvent[] {
  const count = scenario === 'reports' ? 900 : 24;
  // The number is the issue's place in the issue samples, counted from 1, and becomes part of its
  // id. Moving a sample there would make a notification point to another issue.
  const told = [
    ['Is the group head clean?', 'The issue was reported by Helena Marques.', 1],
    ['Are the aisles clear and wide enough for a pushchair?', 'The issue was changed by Bram Wijaya.', 11],
    ['Prepare the boxes for the year-end stock count', 'The issue was reported by Bram Wijaya.', 12],
    ['What happened?', 'The issue was changed by Gede Artawan.', 9],
  ] as const;
  return Array.from({ length: count }, (_, index) => {
    const [title, body, issue] = told[index % told.length]!;
    // Index 0 is the newest, so the five newest are unread. The events spread over 28 days without
    // touching either end: of 24, the first is 1.12 days old and the last 26.88.
    return {
      eventId: `event-${index + 1}`,
      userID: 'ayu',
      entityId: `sample-issue-${issue}`,
      read: index >= 5,
      content: { title, body },
      timestamp: daysBefore(now, ((index + 1) * 28) / (count + 1)),
    };
  });
}

export const notificationEvents = table<NotificationEvent>({
  id: (event) => event.eventId,
  sample: (sampling) => [
    {
      eventId: 'welcome',
      userID: 'ayu',
      read: true,
      content: { title: 'Welcome to Juniper Corner', body: 'Your first audits are on your schedule.' },
      timestamp: daysBefore(sampling.now, 12),
    },
    ...issueEvents(sampling),
  ],
});
