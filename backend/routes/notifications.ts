/*
 * Lists a user's notifications of the last 30 days page by page, counts the unread ones and marks
 * one as read. The list and the count both start from latestEvents, so they agree on which events
 * exist; marking looks an event up by its ID and therefore also reaches older ones. The read mark
 * is stored in the event itself, where the next list or count finds it.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { daysBefore } from '#data/sampling';
import { type User } from '#data/users';
import { signedIn } from '#identity';
import { count } from '#query-fields';
import { nothing, readJson, readQuery, reply } from '#reply';
import { takePage } from '#take-page';

const path = '/v1.0/app-engine/notification-events';

const querySchema = z.strictObject({
  page: count(1),
  limit: count(10, 100),
  readStatus: z.enum(['all', 'read', 'unread']).default('all'),
});

/** What the bell leads to. */
export const notificationRoutes: Routes = (app) => {
  app.get(path, signedIn, (c) => {
    const { page, limit, readStatus } = readQuery(c, querySchema);
    // For "unread" the right side is false, so events with read false stay; for "read" it is true.
    // Filtering comes before takePage, so that totalPages counts the matching events alone.
    const events = latestEvents(c.var.backend, c.var.user).filter(
      ({ read }) => readStatus === 'all' || read === (readStatus === 'read'),
    );
    const { items, totalPages } = takePage(events, page, limit);
    return reply(c, { docs: items.map(({ userID: _, ...event }) => event), page, totalPages });
  });

  app.get(`${path}/count/unread`, signedIn, (c) =>
    reply(c, latestEvents(c.var.backend, c.var.user).filter(({ read }) => !read).length),
  );

  app.put(`${path}/:eventID/read`, signedIn, async (c) => {
    const { backend, user } = c.var;
    await readJson(c, nothing);
    const event = backend.data.notificationEvents.get(c.req.param('eventID'));
    // An unknown ID gives undefined here, which differs from the userID too. So a missing event
    // and another person's get the same answer, and no one learns which IDs exist.
    if (event?.userID !== user.userID) throw new HTTPException(404, { message: 'Notification not found' });
    // Puts a changed copy, and only the first time: a repeated request succeeds without another
    // write.
    if (!event.read) backend.data.notificationEvents.put({ ...event, read: true });
    return reply(c, {});
  });
};

/** Those of 30 days, the newest first. */
function latestEvents(backend: Backend, { userID }: User) {
  const start = daysBefore(backend.now(), 30);
  // The filter makes a new array, so sorting it in place leaves the result of all() as it was.
  return backend.data.notificationEvents
    .all()
    .filter((event) => event.userID === userID && event.timestamp >= start)
    .sort((one, other) => (one.timestamp < other.timestamp ? 1 : one.timestamp > other.timestamp ? -1 : 0));
}
