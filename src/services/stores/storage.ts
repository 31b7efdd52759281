import { keyValueStore } from '@/platform/key-value-store';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

/**
 * The one key-value store. Whoever deletes another copy of what is written here waits for `settled` of the key first.
 */
export const storage = keyValueStore;

storage.onWriteFailure((error) => observabilitySentry.logError(error));

export const GET_MMKV_TYPE = {
  STRING: 'string',
  NUMBER: 'number',
  BOOL: 'boolean',
  ARRAY: 'array',
  OBJECT: 'object',
} as const;

type ReadType = (typeof GET_MMKV_TYPE)[keyof typeof GET_MMKV_TYPE];

/** Typed reads and writes over `storage`; records and lists are kept as JSON texts. */
export class CacheStorageMMKV {
  setMMKVCache(key: string, value: unknown): void {
    const isPlain = typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';
    storage.set(key, isPlain ? value : JSON.stringify(value ?? null));
  }

  /** Nothing, or null for a record or list, when there is no entry. Throws when a record's text is no JSON. */
  getMMKVCache(key: string, type: 'string'): string | undefined;
  getMMKVCache(key: string, type: 'number'): number | undefined;
  getMMKVCache(key: string, type: 'boolean'): boolean | undefined;
  getMMKVCache<Value>(key: string, type: 'array' | 'object'): Value | null;
  getMMKVCache(key: string, type: ReadType): unknown {
    switch (type) {
      case 'string':
        return storage.getString(key);
      case 'number':
        return storage.getNumber(key);
      case 'boolean':
        return storage.getBoolean(key);
      default: {
        const text = storage.getString(key);
        return text ? JSON.parse(text) : null;
      }
    }
  }

  deleteMMKVCache(key: string): void {
    storage.remove(key);
  }

  /** The entry is replaced, never removed first: the old value stays when the store refuses the new one. */
  updateMMKVCache(key: string, value: unknown): void {
    this.setMMKVCache(key, value);
  }
}
