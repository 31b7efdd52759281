import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { storage } from '@/services/stores/storage';
import { UnsentWork, type UnsentWorkKind } from '@/services/stores/unsent-work';

import { lastSignedInUser } from './personal-data';

/** Work of the person who is signed in, or of the one whom the caller names. What goes wrong is reported. */
export const openUnsentWork = <Value extends object>(
  kind: UnsentWorkKind,
  getUserID: () => string | undefined = lastSignedInUser.get,
) =>
  new UnsentWork<Value>(kind, {
    storage,
    getUserID,
    onUnreadable: (name) => observabilitySentry.logError(new Error('Unsent work is unreadable'), { name }),
    onRefused: (cause, size) =>
      observabilitySentry.logError(new Error('Unsent work was refused', { cause }), { kind, size }),
  });
