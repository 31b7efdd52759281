import { test as base, type BrowserContext, expect, type Page } from '@playwright/test';

import { type RunningBackend, startBackend } from '../scripts/backend';
import { finishDownload, sendSignIn } from '../scripts/sign-in';

export { expect, finishDownload };

export interface Fault {
  /** "*" for any. */
  method: string;
  /** "*" in it stands for any text. */
  path: string;
  /** How often it strikes; without it, until the next reset. */
  times?: number;
  every?: number;
  status?: number;
  message?: string;
  delayMs?: number;
  /** Breaks the connection off: before the request is handled, after it, so that only the reply is lost, or in the reply. */
  drop?: boolean | 'reply' | 'middle';
}

/** The back end as a journey sees it: its control routes. It is reset before each journey. */
export class JourneyBackend {
  /** What the browser says of the faults that the journey has ordered. */
  readonly orderedErrors: RegExp[] = [];

  constructor(readonly address: string) {}

  reset(start: { scenario?: string; now?: string } = {}) {
    return this.call('POST', 'reset', start);
  }

  /** Moves the back end's clock; everything else stays. */
  setClock(now: string) {
    return this.call('POST', 'clock', { now });
  }

  /** Makes matching requests fail, wait or break off. */
  faults(fault: Fault) {
    // The app may ask once more than the journey thinks, above all on a slow machine.
    if (fault.status) this.orderedErrors.push(new RegExp(`status of ${fault.status}`));
    return this.call('POST', 'faults', fault);
  }

  /** Tells how many were `left`: those that haven't struck as often as they should. */
  endFaults() {
    return this.call('DELETE', 'faults');
  }

  /** Puts an audit on today's list, or publishes another version of a known questionnaire. */
  audits(audit: { questionnaire: object; siteID?: string; userID?: string; members?: string[] }) {
    return this.call('POST', 'audits', audit);
  }

  /** Lets a person be asked how satisfied they are. */
  survey(userID: string) {
    return this.call('POST', 'survey', { userID });
  }

  /** Offers everybody another version of the app. Its own one ends the offer. */
  appUpdate(update: { latestVersion: string; isForced?: boolean }) {
    return this.call('POST', 'app-update', update);
  }

  push(userID: string, message: Record<string, unknown>) {
    return this.call('POST', 'push', { userID, message });
  }

  /** All that the back end holds. */
  state() {
    return this.call('GET', 'state');
  }

  private async call(method: string, route: string, body?: object) {
    const reply = await fetch(`${this.address}/_dev/${route}`, {
      method,
      headers: { 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    });
    const { data, message } = await reply.json();
    if (!reply.ok) throw new Error(`/_dev/${route}: ${message}`);
    return data;
  }
}

/** Collects what goes wrong in all pages of a browser context, beside what the journey looks at. */
export function collectErrors(context: BrowserContext): string[] {
  const errors: string[] = [];
  context.on('weberror', (event) => errors.push(`${event.page()?.url()}: uncaught ${event.error().stack}`));
  context.on('console', (message) => {
    if (message.type() !== 'error') return;
    errors.push(`${message.page()?.url()}: ${message.text()} (${message.location().url})`);
  });
  return errors;
}

/** Waits until the app shows any text: a blank page fails here. */
export async function expectSomeText(page: Page) {
  await expect(page.locator('#root'), `text at ${page.url()}`).toHaveText(/\S/);
}

/** Buttons that are wider than their place or the window. */
export const findCutOff = (page: Page) =>
  page.getByRole('button').evaluateAll((buttons) =>
    buttons
      .filter((one) => {
        const { left, right } = one.getBoundingClientRect();
        return left < 0 || right > innerWidth || (one.textContent && one.scrollWidth > one.clientWidth);
      })
      .map((one) => one.textContent || one.ariaLabel),
  );

export async function signIn(page: Page, email?: string) {
  await sendSignIn(page, email);
  await expect(page).toHaveURL(/home-page/);
}

/** From the home page or the schedules: presses today's audit. `text`, as the name of its site, tells it from others. */
export async function findAudit(page: Page, title: string, text = '') {
  // The tab empties the search of a list that is open already.
  if (!page.url().includes('/home/schedule')) await page.getByText('Schedules', { exact: true }).click();
  await page.getByPlaceholder('Search by questionnaire or location').fill(title);
  // Until then, rows still move under the press.
  await page.waitForURL((url) => url.searchParams.get('search') === title);
  await page.getByRole('button', { name: title }).filter({ hasText: text }).first().click();
}

/** Begins or continues the audit. */
export async function openAudit(page: Page, title: string, press: 'Check In' | 'Continue' = 'Check In', site = '') {
  await findAudit(page, title, site);
  await page.getByRole('button', { name: press, exact: true }).click();
  await expect(page).toHaveURL(/\/questionnaire\?/);
}

/** Runs in the page. Some browsers, when they open one without a network, call it online although nothing passes. */
function tellNetwork(isOffline: boolean) {
  const wasOnline = navigator.onLine;
  Object.defineProperty(navigator, 'onLine', { value: !isOffline, configurable: true });
  if (wasOnline === isOffline) dispatchEvent(new Event(isOffline ? 'offline' : 'online'));
}

interface JourneyFixtures {
  backend: JourneyBackend;
  /** A journey that provokes errors adds patterns for them; all others fail it. */
  expectedErrors: RegExp[];
  failOnErrors: void;
}

export const test = base.extend<JourneyFixtures, { server: RunningBackend }>({
  server: [
    async ({}, provide, { workerIndex }) => {
      const data = `test-results/backend-${workerIndex}.json`;
      const server = await startBackend({ web: 'dist/web', data, fresh: true });
      await provide(server);
      await server.stop();
    },
    { scope: 'worker' },
  ],
  baseURL: ({ server }, provide) => provide(server.address),
  backend: [
    async ({ server }, provide) => {
      const backend = new JourneyBackend(server.address);
      await backend.reset();
      await provide(backend);
    },
    { auto: true },
  ],
  expectedErrors: ({}, provide) => provide([]),
  failOnErrors: [
    async ({ context, backend, expectedErrors }, provide) => {
      const errors = collectErrors(context);
      const expected: RegExp[] = [];
      const setOffline = context.setOffline.bind(context);
      context.setOffline = async (isOffline) => {
        // Whatever the app asks for then, and be it a script that nobody needed before.
        if (isOffline) expected.push(/ERR_INTERNET_DISCONNECTED|ERR_FAILED|WebSocket connection/);
        await context.addInitScript(tellNetwork, isOffline);
        await setOffline(isOffline);
        await Promise.all(context.pages().map((page) => page.evaluate(tellNetwork, isOffline)));
      };
      await provide();
      expected.push(...expectedErrors, ...backend.orderedErrors);
      const unexpected = errors.filter((error) => !expected.some((pattern) => pattern.test(error)));
      expect(unexpected, 'errors in the page').toEqual([]);
    },
    { auto: true },
  ],
});
