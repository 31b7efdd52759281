import { type CDPSession, type Locator, type Page } from '@playwright/test';

/**
 * When an action counts as done: the page shows a text, or an option as chosen, or has an element, or has dealt with a
 * key.
 */
export type Wanted = { is: 'shown' | 'chosen'; text: string } | { is: 'there'; selector: string } | { is: 'typed' };

/** Runs in the page before anything else of it. */
const installStopwatch = () => {
  let begin = 0;
  for (const type of ['pointerup', 'keydown']) addEventListener(type, (event) => (begin = event.timeStamp), true);

  const chosen = '[aria-pressed="true"], [aria-checked="true"], [aria-selected="true"]';
  /** Looks only at what has changed: reading the whole page would be measured too. */
  const isThere = (wanted: Wanted, changes: MutationRecord[]) => {
    if (wanted.is === 'typed') return false;
    if (wanted.is === 'there') return document.querySelector(wanted.selector) !== null;
    if (wanted.is === 'shown') {
      const nodes = changes.flatMap(({ target, addedNodes }) => (addedNodes.length ? [...addedNodes] : [target]));
      return nodes.some((node) => node.textContent?.includes(wanted.text));
    }
    return [...document.querySelectorAll(chosen)].some((option) => option.textContent?.includes(wanted.text));
  };
  const time = (wanted: Wanted) =>
    new Promise<number>((resolve) => {
      /** When the browser has drawn it. */
      const end = () =>
        requestAnimationFrame(() => {
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => resolve(performance.now() - begin);
          port2.postMessage(0);
        });
      if (wanted.is === 'typed') {
        addEventListener('input', end, { once: true });
        return;
      }
      const observer = new MutationObserver((changes) => {
        if (!isThere(wanted, changes)) return;
        observer.disconnect();
        end();
      });
      observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    });
  Object.assign(window, { startStopwatch: (wanted: Wanted) => Object.assign(window, { time: time(wanted) }) });
};

export async function addStopwatch(page: Page): Promise<void> {
  // The compiler of this file names functions by a helper that pages don't have.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(installStopwatch);
}

/** The test driver's own click asks the page where it hits, and that would be measured too. */
export async function click(page: Page, target: Locator): Promise<void> {
  await target.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await target.boundingBox())!;
  await page.mouse.click(x + width / 2, y + height / 2, { delay: 60 });
}

export async function timed(page: Page, wanted: Wanted, act: () => Promise<void>): Promise<number> {
  await page.evaluate(
    (asked) => void (window as never as { startStopwatch: (w: Wanted) => void }).startStopwatch(asked),
    wanted,
  );
  await act();
  return page.evaluate(() => (window as never as { time: Promise<number> }).time);
}

const sessions = new WeakMap<Page, Promise<CDPSession>>();

/** Each page has one session for it: with several, a new address brings back what an older one had set. */
export async function slowDown(page: Page, rate: number): Promise<void> {
  const session = sessions.get(page) ?? page.context().newCDPSession(page);
  sessions.set(page, session);
  await (await session).send('Emulation.setCPUThrottlingRate', { rate });
}

/** In MB, without what nobody needs any more. */
export async function getMemory(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1_000_000;
}

const atPart = (part: number) => (times: number[]) =>
  [...times].sort((a, b) => a - b)[Math.floor(times.length * part)] ?? NaN;
/** The lower quartile: whatever else this machine does only adds to a time. */
export const typical = atPart(1 / 4);
/** What people remember. It takes a hundred times and more to be the same in each run. */
export const slowestInTwenty = atPart(19 / 20);
export const show = (time: number) => `${time.toFixed(1).padStart(7)} ms`;
