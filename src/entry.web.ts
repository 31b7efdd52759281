// Must be the first import: it prepares the page for everything after it.
import '@expo/metro-runtime';
// Brings what `import()` needs to fetch a script.
import 'expo';

import { ctx as routeModules } from 'expo-router/_ctx';

import { serveFiles } from './platform/files.web';
import { loadKeyValueStore } from './platform/key-value-store.web';
import { loadSecureStore } from './platform/secure-store.web';

/** The file of the page at an address, with the layouts around it. */
function routeFilesOf(address: string): string[] {
  const addressOf = (file: string) =>
    file
      .replace(/^\.|\.tsx$/g, '')
      .replace(/\/\([^/]+\)/g, '')
      .replace(/\/index$/, '');
  const files: string[] = routeModules.keys();
  const page = files.find((file) => addressOf(file) === address.replace(/\/$/, ''));
  const isAround = (file: string) => file.endsWith('/_layout.tsx') && page?.startsWith(file.replace('_layout.tsx', ''));
  return page ? [page, ...files.filter(isAround)] : [];
}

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
  // What is there when the router starts is drawn at once. What it has to wait for is fetched one after the other, and
  // React holds each of them back for 300 ms. If something can't be fetched, the app tells the person itself.
  const firstPage = [...routeFilesOf(location.pathname).map(routeModules), import('./i18n/en')];
  const [{ App }, { renderRootComponent }] = await Promise.all([
    import('expo-router/build/qualified-entry'),
    import('expo-router/build/renderRootComponent'),
    Promise.allSettled(firstPage),
  ]);
  renderRootComponent(App);
}

// The start page in public/index.html shows errors until the app has drawn something.
start().catch(reportError);

// Nothing waits for it: without it the pictures that are stored here stay empty, and the page opens only with a network.
serveFiles().catch((error: unknown) => console.warn('Stored files have no address:', error));
