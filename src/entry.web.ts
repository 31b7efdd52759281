// Must be the first import: it prepares the page for everything after it.
import '@expo/metro-runtime';
// Brings what `import()` needs to fetch a script.
import 'expo';

import { serveFiles } from './platform/files.web';
import { loadKeyValueStore } from './platform/key-value-store.web';
import { loadSecureStore } from './platform/secure-store.web';

/**
 * The app reads its stores synchronously from its first module on, and a browser's are asynchronous: so they are
 * brought into memory first. On phones both are there at once, and an app that registers late doesn't start.
 */
async function start() {
  try {
    await Promise.all([loadKeyValueStore(), loadSecureStore()]);
  } catch (error) {
    document.querySelector('#start p')!.textContent =
      "Tavelo can't open its storage in this browser. Close other tabs with Tavelo, leave private browsing, make sure " +
      'that the device has room left, and try again.';
    throw error;
  }
  await import('expo-router/entry');
}

// The start page in public/index.html shows errors until the app has drawn something.
start().catch(reportError);

// Nothing waits for it: without it only the pictures that are stored here stay empty.
serveFiles().catch((error: unknown) => console.warn('Stored files have no address:', error));
