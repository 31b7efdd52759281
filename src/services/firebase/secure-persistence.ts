import { type Persistence } from 'firebase/auth';

import { secureStore } from '@/platform/secure-store';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

/** The store takes only letters, digits, ".", "-" and "_". */
const asKey = (name: string) => name.replace(/[^\w.-]/g, '_');

/**
 * Where Firebase keeps the signed-in user, whose record holds tokens. The client makes its own instance of the class;
 * it doesn't declare the members that it calls, and those for other tabs may stay empty.
 */
class SecurePersistence implements Persistence {
  readonly type = 'LOCAL';

  async _isAvailable() {
    return true;
  }

  async _get(name: string): Promise<unknown> {
    return JSON.parse(secureStore.get(asKey(name)) ?? 'null');
  }

  async _set(name: string, value: unknown) {
    try {
      await secureStore.set(asKey(name), JSON.stringify(value));
    } catch (error) {
      // The person is signed in all the same, and the app's next start signs in anew.
      observabilitySentry.logError(error);
    }
  }

  async _remove(name: string) {
    await secureStore.remove(asKey(name));
  }

  _addListener() {}

  _removeListener() {}
}

export const securePersistence = SecurePersistence as unknown as Persistence;
