import { type SecureStore } from '@/platform/contracts';

const secrets = new Map<string, string>();

/** Jest's phones have no key chain: `jest.mock('@/platform/secure-store')` puts this in its place. */
export const secureStore: SecureStore = {
  get: (key) => secrets.get(key) ?? null,
  set: jest.fn(async (key: string, text: string) => void secrets.set(key, text)),
  remove: async (key) => void secrets.delete(key),
  settled: async () => undefined,
};
