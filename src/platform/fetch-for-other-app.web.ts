import { type FetchForOtherApp } from './contracts';
import { fetchAnswer } from './fetch-answer.web';

/** Milliseconds. Five seconds after the press, browsers open no tab any more. */
const PATIENCE = 3_000;

export const fetchForOtherApp: FetchForOtherApp = async ({ address }) => {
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
    const tab = window.open(address);
    if (!tab) throw new Error('The browser opens no tab');
    tab.opener = null;
  };
};
