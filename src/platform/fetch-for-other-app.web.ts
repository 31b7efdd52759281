import { type FetchForOtherApp } from './contracts';
import { fetchAnswer } from './fetch-answer.web';

/** Milliseconds. Five seconds after the press, browsers open no tab any more. */
const PATIENCE = 3_000;

/** Safari, and so every browser of an iPhone, opens a tab only during the press. */
const needsTabAtOnce = navigator.vendor.startsWith('Apple');

/** Tabs that wait for their file, by the signal of the press: a file may have a second address to try. */
const waitingTabs = new WeakMap<AbortSignal, Window>();

/** It is in front of the app, so it says itself what it waits for. */
function openWaitingTab(press: AbortSignal, name: string): void {
  const tab = window.open();
  if (!tab) return;
  tab.opener = null;
  const { document } = tab;
  document.title = name;
  document.head.insertAdjacentHTML('beforeend', '<meta name="viewport" content="width=device-width">');
  document.body.style.cssText = 'padding: 35vh 24px; font: 18px system-ui; text-align: center; overflow-wrap: anywhere';
  const bar = document.createElement('progress');
  bar.style.cssText = 'display: block; margin: 24px auto';
  bar.ariaLabel = name;
  document.body.append(name, bar);
  waitingTabs.set(press, tab);
  press.addEventListener('abort', () => waitingTabs.get(press)?.close());
}

/** A file that doesn't come leaves its tab for another try, until the signal says that nobody waits any more. */
export const fetchForOtherApp: FetchForOtherApp = async ({ address, name, signal: press }) => {
  if (needsTabAtOnce && press && !waitingTabs.has(press)) openWaitingTab(press, name);
  const signal = AbortSignal.timeout(PATIENCE);
  try {
    // The tab couldn't tell the app that the address has ended.
    const answer = await fetchAnswer({ address, signal });
    await answer.body?.cancel();
  } catch (error) {
    // On a slow line the tab waits by itself.
    if (!signal.aborted) throw error;
  }
  return async () => {
    const waitingTab = press && waitingTabs.get(press);
    if (waitingTab) {
      waitingTabs.delete(press);
      // Whoever closes it has given the file up.
      if (waitingTab.closed) return;
      // A file that the browser saves instead of showing it leaves the page as it is.
      const bar = waitingTab.document.querySelector('progress');
      setTimeout(() => bar?.remove(), 10_000);
      waitingTab.location.replace(address);
      return;
    }
    const tab = window.open(address);
    if (!tab) throw new Error('The browser opens no tab');
    tab.opener = null;
  };
};
