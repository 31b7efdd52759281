import { type Page } from '@playwright/test';

import { runScript } from '../scripts/processes';
import { openAuditPages } from './audit-pages';
import { addStopwatch, show, typical } from './stopwatch';

const rounds = 9;
/** How many times as long as the plain page the audit should take at most. */
const aim = 3;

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

/** Opens the address of a page once more, in a tab of its own, until it has taken an answer. */
async function reopen(page: Page): Promise<number> {
  const tab = await page.context().newPage();
  await addStopwatch(tab);
  await tab.addInitScript(answerAtOnce);
  await tab.goto(page.url(), { waitUntil: 'commit' });
  const answered = await tab.waitForFunction(() => (window as { answeredAfter?: number }).answeredAfter);
  const milliseconds = Number(await answered.jsonValue());
  await tab.close();
  return milliseconds;
}

runScript(async () => {
  const { app, plain, questions, close } = await openAuditPages();

  // The first one of each fills the browser's caches and doesn't count.
  for (const page of [app, plain]) await reopen(page);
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
  ${ratio.toFixed(1)} times the plain page, the aim is ${aim}`);
});
