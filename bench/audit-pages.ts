/*
 * Prepares the pages that the benchmarks compare: the real app, opened at a checked-in audit, and
 * a bare React page that shows the same questions. The plain page is one string of HTML, with
 * React's production files, a drawing function and its data inlined, and a route hands it to the
 * browser. `openAuditPages` ties this together: it starts the back end, checks in, reads the
 * questions from the server's state and gives them to the plain page. Its caller has to call
 * `close`, which ends both the browser and the back end.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

import { type Browser, chromium, type Page } from '@playwright/test';
import type * as React from 'react';
import type * as ReactDOM from 'react-dom/client';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { type Question } from '../src/domain/question';
import { addStopwatch } from './stopwatch';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** The same questions in react-dom alone, one at a time. Each answer goes to the browser's store. */
const answerPlainly = (
  { createElement, useState }: typeof React,
  { createRoot }: typeof ReactDOM,
  questions: Question[],
) => {
  const optionsOf = ({ type, multipleChoices, checklistsV2, multipleChoiceScore }: Question) => {
    if (type === 'binary') return ['Green Flag', 'Red Flag'];
    if (type === 'binary-with-red-flag') return ['Green Flag', 'Yellow Flag', 'Red Flag'];
    // Takes `multipleChoices` for a multiple-choice question, even when the list is empty; only a
    // missing one falls through. Other types get the labels of both lists, and a question with
    // neither gets no option buttons.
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
    // The key changes with the question, so React builds a new `main` each time and no button or
    // text field carries over from the one before.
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

/** Draws something with react-dom alone. It runs in the page, which knows nothing of the file around it. */
type DrawPlainly<Data> = (react: typeof React, dom: typeof ReactDOM, data: Data) => void;

/**
 * `draw` is turned into its source text, so it may use nothing but its parameters and what the
 * browser provides; an import or a constant from outside wouldn't exist there. `data` has to
 * survive JSON.
 */
export function plainPage<Data>(draw: DrawPlainly<Data>, data: Data): string {
  const folder = createRequire(__filename).resolve('react/package.json').replace('react/package.json', '');
  // Each file becomes a method named after its package, which gives it the `exports` it fills; its
  // calls to `require` reach the function in the script below.
  const modules = Object.entries(productionFiles).map(
    ([name, file]) => `${JSON.stringify(name)}(exports) { ${readFileSync(folder + file, 'utf8')} }`,
  );
  // A module runs on its first `require`. Its exports object is stored before that, so a repeated
  // call gets the same object and all modules share one React.
  const script = `
    const loaded = {}, modules = { ${modules.join(',')} };
    function require(name) {
      if (!loaded[name]) modules[name](loaded[name] = {});
      return loaded[name];
    }
    (${draw})(require('react'), require('react-dom/client'), ${JSON.stringify(data)});`;
  // A closing script tag inside the inlined code or data would end the element early. With the
  // backslash it stays the same text in a JavaScript string, but the HTML parser no longer sees a
  // tag.
  return `<!doctype html><meta charset="utf-8"><div id="root"></div><script>${script.replaceAll('</script', '<\\/script')}</script>`;
}

export async function openPage(browser: Browser, geolocation = { latitude: -6.2, longitude: 106.82 }): Promise<Page> {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation,
  });
  const page = await context.newPage();
  await addStopwatch(page);
  return page;
}

export async function openPlainPage<Data>(browser: Browser, draw: DrawPlainly<Data>, data: Data): Promise<Page> {
  const page = await openPage(browser);
  // No server answers here: the route below does. An ordinary address, unlike about:blank, gives
  // the page an origin, which `localStorage` needs.
  const address = 'http://plain.test/';
  await page
    .context()
    .route(address, (route) => route.fulfill({ contentType: 'text/html', body: plainPage(draw, data) }));
  await page.goto(address);
  return page;
}

/** Checks in to the audit with 300 questions, the way a person does. */
export async function openAudit(browser: Browser, address: string): Promise<Page> {
  const page = await openPage(browser);
  await sendSignIn(page, undefined, address);
  await page.getByText('SCHEDULES').click();
  await page.getByPlaceholder('Search by questionnaire or location').fill('Full Store Audit');
  // Waits until the search has narrowed the list to one, or the next click could meet the
  // unfiltered list.
  await page.getByText('All Schedules (1)').waitFor();
  await page.getByText('Full Store Audit').click();
  await button(page, 'Check In').click();
  await button(page, 'Next').waitFor();
  return page;
}

export async function resetTo(address: string, scenario: string): Promise<void> {
  const body = JSON.stringify({ scenario });
  await fetch(`${address}/_dev/reset`, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body });
}

/** The audit with 300 questions in the app, and the same questions on the plain page. */
export async function openAuditPages() {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  await resetTo(backend.address, 'large');
  const browser = await chromium.launch({ executablePath, args: quietly });

  const app = await openAudit(browser, backend.address);
  const { data } = await (await fetch(`${backend.address}/_dev/state`)).json();
  const questions: Question[] = data.reports[0].questions;
  const plain = await openPlainPage(browser, answerPlainly, questions);
  return { app, plain, questions, close: () => Promise.all([browser.close(), backend.stop()]) };
}
