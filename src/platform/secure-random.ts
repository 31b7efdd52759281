import { getRandomValues, randomUUID } from 'expo-crypto';

/** Phones have no `crypto` of their own; libraries and the app's code expect the browser's. */
globalThis.crypto ??= {
  getRandomValues: (values: Uint8Array) => getRandomValues(values),
  randomUUID: () => randomUUID(),
} as unknown as Crypto;
