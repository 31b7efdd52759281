import { table } from '#store';

import { daysBefore } from './sampling';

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

export const notificationEvents = table<NotificationEvent>({
  id: (event) => event.eventId,
  sample: ({ now }) => [
    {
      eventId: 'welcome',
      userID: 'ayu',
      read: true,
      content: { title: 'Welcome to Juniper Corner', body: 'Your first audits are on your schedule.' },
      timestamp: daysBefore(now, 12),
    },
    {
      eventId: 'new-standards',
      userID: 'ayu',
      read: false,
      content: { title: 'New store standards', body: 'The Store Standards Audit now asks about the till, too.' },
      timestamp: daysBefore(now, 1),
    },
  ],
});
