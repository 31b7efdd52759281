// Must be the first import: it prepares the page for everything after it.
import '@expo/metro-runtime';
// Brings what `import()` needs to fetch a script.
import 'expo';

// Lets a changed layout be replaced in the page while the app is being developed.
import 'expo-router/build/fast-refresh';
import './ui/use-kit-fonts.web';

import { hearBackFirst } from './platform/browser-back.web';
import { openDatabase } from './platform/browser-database';
import { hearEscapeInFields } from './platform/escape-key.web';
import { serveFiles } from './platform/files.web';
import { loadKeyValueStore } from './platform/key-value-store.web';
import { getKeptLanguage } from './platform/page-language.web';
import { askForScreen, fetchScreen, routeModulesInTime } from './platform/screen-scripts.web';
import { loadSecureStore } from './platform/secure-store.web';
import { takeTurn } from './platform/tab-turn.web';

const scope = globalThis as unknown as { __loadBundleAsync: (scripts: string | string[]) => Promise<void> };
const loadScript = scope.__loadBundleAsync;
let isFetchingAhead = false;

function fetchAhead(script: string) {
  if (document.querySelector(`link[href="${script}"]`)) return;
  document.head.append(Object.assign(document.createElement('link'), { rel: 'preload', as: 'script', href: script }));
}

/**
 * What `import()` calls. The build gives it a list where a page shares scripts with others (scripts/page-scripts.js).
 * The page's own comes last: as soon as it is there, the next `import()` runs it.
 */
scope.__loadBundleAsync = async (scripts) => {
  const [own, ...shared] = [scripts].flat() as [string, ...string[]];
  if (isFetchingAhead) {
    [own, ...shared].forEach(fetchAhead);
    // Nothing of it may run yet.
    return new Promise(() => {});
  }
  if (shared.length > 0) fetchAhead(own);
  try {
    await Promise.all(shared.map(loadScript));
    await loadScript(own);
  } catch (error) {
    const answer = await fetch(own, { cache: 'no-store' }).catch(() => undefined);
    if (answer?.status !== 404) throw error;
    // A new app has taken the place of this one, and only its own page knows its scripts.
    location.reload();
    await new Promise(() => {});
  }
};

/** The start page of public/index.html. It covers the app until that has drawn something. */
const startPage = document.getElementById('start')!;
const notice = startPage.cloneNode(true) as HTMLElement;
let hasTurn = false;

/** Needs nothing of the app but its texts. Resolves when the person wants the app in this tab. */
async function tellElsewhere(): Promise<void> {
  const { baseLocale, isLocale, loadedLocales, loadLocaleAsync } = await import('./i18n/locales');
  const kept = getKeptLanguage();
  const language = isLocale(kept) ? kept : baseLocale;
  await loadLocaleAsync(language);
  if (hasTurn) return;

  const { openElsewhere, useHere } = loadedLocales[language]!.common;
  const button = notice.querySelector('button')!;
  document.documentElement.lang = language;
  notice.className = 'elsewhere';
  notice.querySelector('p')!.textContent = openElsewhere;
  button.textContent = useHere;
  startPage.replaceWith(notice);
  await new Promise((resolve) => (button.onclick = resolve));
  button.disabled = true;
}

/** Below it, the app stores what it still holds. */
function coverApp() {
  const cover = document.createElement('dialog');
  cover.append(startPage);
  document.body.append(cover);
  cover.showModal();
}

async function openStores() {
  // The lock takes no longer than this.
  await Promise.all([takeTurn({ tellElsewhere, cover: coverApp }), openDatabase()]);
  hasTurn = true;
  notice.replaceWith(startPage);
  const keyValueStoreLoaded = loadKeyValueStore();
  await Promise.all([keyValueStoreLoaded, loadSecureStore(keyValueStoreLoaded)]);
}

/**
 * The app reads its stores synchronously from its first module on, and a browser's are asynchronous: so they are
 * brought into memory first. On phones both are there at once, and an app that registers late doesn't start.
 */
async function start() {
  hearBackFirst();
  hearEscapeInFields();
  // On their way while the stores are opened and the router runs.
  isFetchingAhead = true;
  askForScreen(location.pathname);
  isFetchingAhead = false;
  const stores = openStores();
  // The browser reads them meanwhile. What the router is made of needs none.
  const router = Promise.all([
    import('react'),
    import('expo-router/build/ExpoRoot'),
    import('expo-router/build/renderRootComponent'),
  ]);
  try {
    await stores;
  } catch (error) {
    document.querySelector('#start p')!.textContent =
      "Tavelo can't open its storage in this browser. Close other tabs with Tavelo, leave private browsing, make sure " +
      'that the device has room left, and try again.';
    throw error;
  }
  // What is there when the router starts is drawn at once. What it has to wait for is fetched one after the other, and
  // React holds each of them back for 300 ms. If something can't be fetched, the app tells the person itself.
  const firstPage = [fetchScreen(location.pathname), import('./i18n/en')];
  await Promise.allSettled(firstPage);
  const [{ createElement }, { ExpoRoot }, { renderRootComponent }] = await router;
  renderRootComponent(() => createElement(ExpoRoot, { context: routeModulesInTime }));
}

// The start page in public/index.html shows errors until the app has drawn something.
start().catch(reportError);

// Nothing waits for it: without it the pictures that are stored here stay empty, and the page opens only with a network.
serveFiles().catch((error: unknown) => console.warn('Stored files have no address:', error));
