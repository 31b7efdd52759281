import { table } from '#store';

/** What is kept of an error report. */
export interface ErrorEvent {
  eventID: string;
  message: string;
  type: string;
  tags: Record<string, unknown>;
}

export const errorEvents = table<ErrorEvent>({
  id: (event) => event.eventID,
  sample: () => [],
  inState: ({ message, type, tags }) => ({ message, type, tags }),
});
