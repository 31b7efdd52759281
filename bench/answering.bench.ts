import { type Page } from '@playwright/test';

import { runScript } from '../scripts/processes';
import { type Question } from '../src/domain/question';
import { button, openAuditPages } from './audit-pages';
import { click, show, slowDown, timed, typical } from './stopwatch';

const slowdown = 4;
/** The questions repeat themselves aisle after aisle. */
const aisleLength = 15;
/** At the beginning and at the end of the audit. */
const measuredQuestions = 4 * aisleLength;
const keys = 'Seen at the door';

/** How many times as long as on the plain page an action may take, and at the end of the audit as at its beginning. */
const limits = { press: 2, next: 1.5, key: 1.5 };
const growthLimit = 1.3;

type Action = keyof typeof limits;
type Times = Record<Action, number[]>;
const noTimes = (): Times => ({ press: [], next: [], key: [] });

/** Answers as a person does, from the question that is shown. */
async function answer(page: Page, questions: Question[], from: number, to: number, times: Times): Promise<void> {
  for (let index = from; index < to; index++) {
    const question = questions[index]!;
    if (question.type === 'multiple-choice') {
      const options = question.multipleChoices ?? [];
      for (const text of [...options, ...options]) {
        const option = page.getByText(text, { exact: true });
        times.press.push(await timed(page, { is: 'chosen', text }, () => click(page, option)));
      }
    }
    if (question.type === 'open') {
      await page.locator('textarea').first().focus();
      for (const key of keys) times.key.push(await timed(page, { is: 'typed' }, () => page.keyboard.press(key)));
    }
    const text = questions[index + 1]?.content;
    if (text) times.next.push(await timed(page, { is: 'shown', text }, () => click(page, button(page, 'Next'))));
  }
}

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
  const names = { press: 'a press to the marked option', next: 'the next question', key: 'a typed key' };
  const verdicts = (['press', 'next', 'key'] as const).map((action) => {
    const own = typical([...first.app[action], ...last.app[action]]);
    const other = typical([...first.plain[action], ...last.plain[action]]);
    const growth = typical(last.app[action]) / typical(first.app[action]);
    console.log(`  ${names[action].padEnd(30)}${show(own)}${show(other)}
    ${(own / other).toFixed(2)} times the plain page, the limit is ${limits[action]}
    ${growth.toFixed(2)} times as long at the end of the audit as at its beginning, the limit is ${growthLimit}`);
    return own / other <= limits[action] && growth <= growthLimit;
  });
  return verdicts.every(Boolean) ? 0 : 1;
});
