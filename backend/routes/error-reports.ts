import { gunzipSync } from 'node:zlib';

import { HTTPException } from 'hono/http-exception';

import { type Routes } from '#backend';
import { type ErrorEvent } from '#data/error-events';
import { readBody } from '#reply';

const maxBytes = 10_000_000;
const keptEvents = 200;

/** Takes the error reports of the Sentry client and keeps the errors among them. */
export const errorReportRoutes: Routes = (app) => {
  app.post('/api/:project/envelope/', async (c) => {
    const body = await readBody(c, maxBytes);
    const isZipped = c.req.header('content-encoding') === 'gzip';
    let events: ErrorEvent[];
    try {
      events = readErrorEvents(isZipped ? gunzipSync(body, { maxOutputLength: maxBytes }) : body);
    } catch {
      throw new HTTPException(400, { message: 'The body is not an envelope of error reports' });
    }

    const { errorEvents } = c.var.backend.data;
    events.forEach((event) => errorEvents.put(event));
    // An app that fails in a circle must not fill the data file.
    for (const { eventID } of errorEvents.all().slice(0, -keptEvents)) errorEvents.remove(eventID);
    return c.json({});
  });
};

/** The parts of the client's event record that are read here. */
interface ReportedEvent {
  event_id?: string;
  message?: string;
  exception?: { values?: { type?: string; value?: string }[] };
  tags?: Record<string, unknown>;
}

/**
 * An envelope is a line of JSON about itself, then pairs of a line of JSON about an item and the item. An item with a
 * `length` may hold line breaks.
 */
function readErrorEvents(envelope: Buffer): ErrorEvent[] {
  const events: ErrorEvent[] = [];
  let position = 0;
  const readLine = (length?: number) => {
    const lineBreak = envelope.indexOf('\n', position + (length ?? 0));
    const end = lineBreak < 0 ? envelope.length : lineBreak;
    const text = envelope.toString('utf8', position, end);
    position = end + 1;
    return text;
  };
  readLine();
  while (position < envelope.length) {
    const { type, length } = JSON.parse(readLine() || '{}') as { type?: string; length?: number };
    if (!type) continue;
    const item = readLine(length);
    if (type === 'event') events.push(toErrorEvent(JSON.parse(item) as ReportedEvent));
  }
  return events;
}

function toErrorEvent({ event_id, message, exception, tags }: ReportedEvent): ErrorEvent {
  // The last exception is the one that was reported; those before it are its causes.
  const reported = exception?.values?.at(-1);
  return {
    eventID: event_id ?? crypto.randomUUID(),
    message: reported?.value ?? message ?? '',
    type: reported?.type ?? 'message',
    tags: tags ?? {},
  };
}
