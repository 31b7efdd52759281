/*
 * Compares how quickly the app and a plain page react while the same questions are answered, at
 * the start and at the end of the audit. Both pages keep their place between the phases: the first
 * `measure` leaves them after the opening questions, `skip` moves them on, and the second starts
 * where that ends. Typical times, slow times, growth and memory are then printed, and their limits
 * decide the result.
 */
import { type Page } from '@playwright/test';

import { runScript } from '../scripts/processes';
import { actions, answer, noTimes } from './answer';
import { button, openAuditPages } from './audit-pages';
import { getMemory, show, slowDown, slowestInTwenty, typical } from './stopwatch';

const slowdown = 4;
/** The questions repeat themselves aisle after aisle. */
const aisleLength = 15;
/** At the beginning and at the end of the audit. */
const measuredQuestions = 4 * aisleLength;

/** How many times as long as on the plain page an action may take, and what it should come to. */
const limits = {
  press: { typical: [2.1, 1.2], slowest: [2.3, 1.2] },
  next: { typical: [1.7, 1.2], slowest: [1.7, 1.2] },
  key: { typical: [1.4, 1.2], slowest: [2, 1.2] },
} as const;
/** How many times as long it may take at the end of the audit as at its beginning. */
const growthLimit = 1.3;
const memoryLimit = 6;
const memoryAim = 4.5;

/**
 * Clicks inside the page, with no stopwatch and no pause, since these questions are passed over
 * and not measured.
 */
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
        // Lifts the slowdown before the other page's turn, so that only the page being measured is
        // slowed.
        await slowDown(pages[name], 1);
      }
    }
    return times;
  };
  const first = await measure(0);
  const lastQuestions = questions.length - measuredQuestions;
  for (const page of [app, plain]) {
    await page.bringToFront();
    // `measure(0)` ended on index 60. With 300 questions `lastQuestions` is 240, so 180 steps
    // bring each page to the index where the second measurement begins.
    await skip(page, lastQuestions - measuredQuestions);
  }
  const last = await measure(lastQuestions);
  const memory = { app: await getMemory(app), plain: await getMemory(plain) };
  await close();

  console.log(`
Answering an audit of ${questions.length} questions, the processor slowed ${slowdown} times (taking turns)
                                   Tavelo  plain page   times    limit      aim`);
  const row = (name: string, own: string, other: string, ratio: number, limit: number, aim: number) =>
    console.log(
      `  ${name.padEnd(30)}${own}  ${other}${ratio.toFixed(2).padStart(8)}${String(limit).padStart(9)}${String(aim).padStart(9)}`,
    );
  const verdicts = actions.flatMap(({ action, name }) => {
    const own = [...first.app[action], ...last.app[action]];
    const other = [...first.plain[action], ...last.plain[action]];
    const compare = (what: string, measureOf: typeof typical, [limit, aim]: readonly [number, number]) => {
      // 30 ms in the app against 20 ms on the plain page is 1.5: within the 2.1 allowed for a
      // typical press, though short of the aim of 1.2, which is printed but doesn't fail the run.
      const ratio = measureOf(own) / measureOf(other);
      row(what, show(measureOf(own)), show(measureOf(other)), ratio, limit, aim);
      return ratio <= limit;
    };
    // Compares the app only with itself, so a cost that builds up with the answers shows even when
    // both ratios pass.
    const growth = typical(last.app[action]) / typical(first.app[action]);
    const isQuick = compare(name, typical, limits[action].typical);
    const isSteady = compare('  slowest in twenty', slowestInTwenty, limits[action].slowest);
    console.log(
      `    at the end of the audit ${growth.toFixed(2)} times as long as at its beginning, the limit is ${growthLimit}`,
    );
    return [isQuick, isSteady, growth <= growthLimit];
  });
  const megabytes = (size: number) => `${size.toFixed(1).padStart(7)} MB`;
  const share = memory.app / memory.plain;
  row('memory after that', megabytes(memory.app), megabytes(memory.plain), share, memoryLimit, memoryAim);
  return verdicts.every(Boolean) && share <= memoryLimit ? 0 : 1;
});
