import { type Page } from '@playwright/test';

import { runScript } from '../scripts/processes';
import { actions, answer, noTimes } from './answer';
import { button, openAuditPages } from './audit-pages';
import { show, slowDown, typical } from './stopwatch';

const slowdown = 4;
/** The questions repeat themselves aisle after aisle. */
const aisleLength = 15;
/** At the beginning and at the end of the audit. */
const measuredQuestions = 4 * aisleLength;

/** How many times as long as on the plain page an action may take, and at the end of the audit as at its beginning. */
const limits = { press: 2, next: 1.5, key: 1.5 };
const growthLimit = 1.3;

async function skip(page: Page, steps: number): Promise<void> {
  for (let step = 0; step < steps; step++) {
    await button(page, 'Next').evaluate((next) => (next as HTMLElement).click());
  }
}

runScript(async () => {
  const { app, plain, questions, close } = await openAuditPages();

  const pages = { app, plain };
  /** Taking turns, aisle by aisle: whatever else this machine does strikes both. */
  const measure = async (from: number) => {
    const times = { app: noTimes(), plain: noTimes() };
    for (let aisle = from; aisle < from + measuredQuestions; aisle += aisleLength) {
      for (const name of ['app', 'plain'] as const) {
        await pages[name].bringToFront();
        await slowDown(pages[name], slowdown);
        await answer(pages[name], questions, aisle, aisle + aisleLength, times[name]);
        await slowDown(pages[name], 1);
      }
    }
    return times;
  };
  const first = await measure(0);
  const lastQuestions = questions.length - measuredQuestions;
  for (const page of [app, plain]) {
    await page.bringToFront();
    await skip(page, lastQuestions - measuredQuestions);
  }
  const last = await measure(lastQuestions);
  await close();

  console.log(`
Answering an audit of ${questions.length} questions, the processor slowed ${slowdown} times (lower quartiles, taking turns)
                                   Tavelo  plain page`);
  const verdicts = actions.map(({ action, name }) => {
    const own = typical([...first.app[action], ...last.app[action]]);
    const other = typical([...first.plain[action], ...last.plain[action]]);
    const growth = typical(last.app[action]) / typical(first.app[action]);
    console.log(`  ${name.padEnd(30)}${show(own)}${show(other)}
    ${(own / other).toFixed(2)} times the plain page, the limit is ${limits[action]}
    ${growth.toFixed(2)} times as long at the end of the audit as at its beginning, the limit is ${growthLimit}`);
    return own / other <= limits[action] && growth <= growthLimit;
  });
  return verdicts.every(Boolean) ? 0 : 1;
});
