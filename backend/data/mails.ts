import { table } from '#store';

/** A mail that a real back end would have sent. */
export interface Mail {
  mailID: string;
  to: string;
  subject: string;
  text: string;
}

export const mails = table<Mail>({
  id: (mail) => mail.mailID,
  sample: () => [],
  inState: ({ to, subject, text }) => ({ to, subject, text }),
});
