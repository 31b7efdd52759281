import { type MutationMeta, MutationObserver, type MutationScope } from '@tanstack/react-query';

import { type WithoutReply } from '@/services/api/data-of';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { queryClient } from './query-client';

/**
 * Sends a change that nobody waits for. In offline mode it goes when that ends, as long as the app runs. Those of one scope
 * go one after the other.
 */
export function sendBehind<Data>(
  send: (() => Promise<Data>) & WithoutReply<Data>,
  meta?: MutationMeta,
  scope?: MutationScope,
): Promise<unknown> {
  const sending = new MutationObserver(queryClient, { mutationFn: send, meta, scope }).mutate();
  return sending.catch((error: unknown) => observabilitySentry.logError(error));
}
