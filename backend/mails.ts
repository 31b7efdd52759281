import { randomUUID } from 'node:crypto';

import { type EmailTarget } from '@/domain/email-target';

import { type Backend } from './backend';

/** Tells everybody who is to hear of a report, each address once. */
export function mailReport({ data }: Backend, targets: EmailTarget[], subject: string, text: string): void {
  const addresses = new Set(targets.filter(({ enabled }) => enabled).map(({ email }) => email));
  for (const to of addresses) data.mails.put({ mailID: randomUUID(), to, subject, text });
}
