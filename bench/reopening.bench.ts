import { type BrowserContext, type Page } from '@playwright/test';

import { runScript } from '../scripts/processes';
import { openAuditPages } from './audit-pages';
import { addStopwatch, show, typical } from './stopwatch';

const rounds = 9;
/** How many times as long as the plain page the audit may take, and what it should come to. */
const limit = 2.5;
const aim = 2;

/** Presses an option that isn't chosen as soon as there is one, until the page shows it as chosen. */
const answerAtOnce = () => {
  let option: Element | null = null;
  const timer = setInterval(() => {
    if (option?.isConnected && option.getAttribute('aria-pressed') === 'true') {
      (window as { answeredAfter?: number }).answeredAfter = performance.now();
      clearInterval(timer);
    } else if (!option?.isConnected) {
      option = document.querySelector('#root [aria-pressed="false"]');
      (option as HTMLElement | null)?.click();
    }
  }, 5);
};

interface Place {
  context: BrowserContext;
  address: string;
}

/** The app works in one tab at a time. */
async function leave(page: Page): Promise<Place> {
  const place = { context: page.context(), address: page.url() };
  await page.close();
  return place;
}

/** Opens a page anew, until it has taken an answer. */
async function reopen({ context, address }: Place): Promise<number> {
  const tab = await context.newPage();
  await addStopwatch(tab);
  await tab.addInitScript(answerAtOnce);
  await tab.goto(address, { waitUntil: 'commit' });
  const answered = await tab.waitForFunction(() => (window as { answeredAfter?: number }).answeredAfter);
  const milliseconds = Number(await answered.jsonValue());
  await tab.close();
  return milliseconds;
}

runScript(async () => {
  const { questions, close, ...pages } = await openAuditPages();
  // Soon after the sign-in the browser keeps the app, for times without a network.
  await pages.app.waitForFunction(() => caches.match('/index.html'));
  const app = await leave(pages.app);
  const plain = await leave(pages.plain);

  // The first one of each fills the browser's caches and doesn't count.
  for (const place of [app, plain]) await reopen(place);
  const times = { app: [] as number[], plain: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    times.app.push(await reopen(app));
    times.plain.push(await reopen(plain));
  }
  await close();

  const ratio = typical(times.app) / typical(times.plain);
  console.log(`
An audit of ${questions.length} questions, opened anew until it takes an answer (lower quartiles, taking turns)
  Tavelo      ${show(typical(times.app))}
  plain page  ${show(typical(times.plain))}
  ${ratio.toFixed(1)} times the plain page, the limit is ${limit}, the aim ${aim}`);
  return ratio <= limit ? 0 : 1;
});
