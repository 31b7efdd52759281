import { getRandomValues, randomUUID } from 'expo-crypto';

/** Phones have no `crypto` of their own; libraries and the app's code expect the browser's. */
globalThis.crypto ??= { getRandomValues, randomUUID } as unknown as Crypto;
