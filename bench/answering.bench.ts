import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

import { type Browser, chromium, type Page } from '@playwright/test';
import type * as React from 'react';
import type * as ReactDOM from 'react-dom/client';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { type Question } from '../src/domain/question';
import { addStopwatch, click, show, slowDown, timed, typical } from './stopwatch';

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

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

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

/** The same questions in react-dom alone, one at a time. Each answer goes to the browser's store. */
const answerPlainly = (
  { createElement, useState }: typeof React,
  { createRoot }: typeof ReactDOM,
  questions: Question[],
) => {
  const optionsOf = ({ type, multipleChoices, checklistsV2, multipleChoiceScore }: Question) => {
    if (type === 'binary') return ['Green Flag', 'Red Flag'];
    if (type === 'binary-with-red-flag') return ['Green Flag', 'Yellow Flag', 'Red Flag'];
    return (
      (type === 'multiple-choice' && multipleChoices) ||
      [...(checklistsV2 ?? []), ...(multipleChoiceScore ?? [])].map(({ label }) => label)
    );
  };
  const App = () => {
    const [index, setIndex] = useState(0);
    const [answers, setAnswers] = useState<Record<string, string>>({});
    const question = questions[index]!;
    const enter = (field: string, value: string) => {
      const key = `${index}.${field}`;
      localStorage.setItem(key, value);
      setAnswers({ ...answers, [key]: value });
    };
    const options = optionsOf(question).map((option) =>
      createElement(
        'button',
        { key: option, 'aria-pressed': answers[`${index}.answer`] === option, onClick: () => enter('answer', option) },
        option,
      ),
    );
    const comment = createElement('textarea', {
      value: answers[`${index}.comment`] ?? '',
      onChange: (event: { target: { value: string } }) => enter('comment', event.target.value),
    });
    return createElement(
      'main',
      { key: index },
      createElement('p', null, question.category),
      createElement('h1', null, `${index + 1}. ${question.content}`),
      ...options,
      comment,
      createElement('button', { onClick: () => setIndex(index - 1) }, 'Previous'),
      createElement('button', { onClick: () => setIndex(index + 1) }, 'Next'),
    );
  };
  createRoot(document.getElementById('root')!).render(createElement(App));
};

const productionFiles = {
  react: 'react/cjs/react.production.js',
  scheduler: 'scheduler/cjs/scheduler.production.js',
  'react-dom': 'react-dom/cjs/react-dom.production.js',
  'react-dom/client': 'react-dom/cjs/react-dom-client.production.js',
};

function plainPage(questions: Question[]): string {
  const folder = createRequire(__filename).resolve('react/package.json').replace('react/package.json', '');
  const modules = Object.entries(productionFiles).map(
    ([name, file]) => `${JSON.stringify(name)}(exports) { ${readFileSync(folder + file, 'utf8')} }`,
  );
  const script = `
    const loaded = {}, modules = { ${modules.join(',')} };
    function require(name) {
      if (!loaded[name]) modules[name](loaded[name] = {});
      return loaded[name];
    }
    (${answerPlainly})(require('react'), require('react-dom/client'), ${JSON.stringify(questions)});`;
  return `<!doctype html><meta charset="utf-8"><div id="root"></div><script>${script.replaceAll('</script', '<\\/script')}</script>`;
}

async function openPage(browser: Browser): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation: { latitude: -6.2, longitude: 106.82 },
  });
  const page = await context.newPage();
  await addStopwatch(page);
  return page;
}

async function openPlainPage(browser: Browser, questions: Question[]): Promise<Page> {
  const page = await openPage(browser);
  const address = 'http://plain.test/';
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: plainPage(questions) }));
  await page.goto(address);
  return page;
}

/** Checks in to the audit with 300 questions, the way a person does. */
async function openAudit(browser: Browser, address: string): Promise<Page> {
  const page = await openPage(browser);
  await sendSignIn(page, undefined, address);
  await page.getByText('SCHEDULES').click();
  await page.getByPlaceholder('Search by questionnaire or location').fill('Full Store Audit');
  await page.getByText('All Schedules (1)').waitFor();
  await page.getByText('Full Store Audit').click();
  await button(page, 'Check In').click();
  await button(page, 'Next').waitFor();
  return page;
}

async function skip(page: Page, steps: number): Promise<void> {
  for (let step = 0; step < steps; step++) {
    await button(page, 'Next').evaluate((next) => (next as HTMLElement).click());
  }
}

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const control = (route: string, init?: RequestInit) =>
    fetch(`${backend.address}/_dev/${route}`, { headers: { 'Content-Type': 'application/json' }, ...init });
  await control('reset', { method: 'POST', body: JSON.stringify({ scenario: 'large' }) });
  const browser = await chromium.launch({ executablePath, args: quietly });

  const app = await openAudit(browser, backend.address);
  const { data } = await (await control('state')).json();
  const questions: Question[] = data.reports[0].questions;
  const plain = await openPlainPage(browser, questions);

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
  await Promise.all([browser.close(), backend.stop()]);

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
