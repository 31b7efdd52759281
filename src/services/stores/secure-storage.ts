import { secureStore } from '@/platform/secure-store';

/** Texts in the secure store, under the very keys that callers name. */
export class SecureStorage {
  set(key: string, text: string): Promise<void> {
    return secureStore.set(key, text);
  }

  get(key: string): string | null {
    return secureStore.get(key) || null;
  }

  remove(key: string): Promise<void> {
    return secureStore.remove(key);
  }
}
