/*
 * Measures in a real browser how quickly stock can be counted in a small and a large audit, beside
 * a plain page, and yields 1 when a limit is passed. The two audits and the plain page take turns
 * in each round, so that other work of the machine is spread over them. Then 500 more products get
 * a count, the memory is read before and after, and presses and keys are timed again. Times are
 * gathered by case, and ratios of their lower quartiles are held against the limits. A page has to
 * be in front while it is timed, because the stopwatch waits for an animation frame.
 */
import { chromium, type Page } from '@playwright/test';
import type * as React from 'react';
import type * as ReactDOM from 'react-dom/client';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { button, openPage, openPlainPage, resetTo } from './audit-pages';
import { click, getMemory, show, slowDown, timed, typical } from './stopwatch';

const slowdown = 4;
/**
 * One more round runs first and its times are dropped. Four rounds of four products give 16
 * presses and, with four keys each, 64 typed keys for each case.
 */
const rounds = 4;
/** In each round. */
const countedProducts = 4;
/**
 * They go to the products 50 to 549, so the rounds after them begin at 550.
 */
const manyCounts = 500;

/** How many times as long as on the plain page, as with fifty products, and as before the many counts. */
const limits = { press: 2, key: 1.5, searchKey: 1.7, growth: 1.3, opening: 2 };
/** What the counts themselves take, and what the engine keeps for later. */
const mostMemory = 5;

/** Twenty products in react-dom alone, one of them open. Each count goes to the browser's store. */
const countPlainly = ({ createElement, useState }: typeof React, { createRoot }: typeof ReactDOM, names: string[]) => {
  const App = () => {
    // Holds one name, so opening a product closes the one before. An empty text means that none is
    // open.
    const [open, setOpen] = useState('');
    const [counts, setCounts] = useState<Record<string, string>>({});
    // The store is written within the event handler, so its cost is part of the measured key. The
    // new object makes React render the whole page again.
    const enter = (name: string, count: string) => {
      localStorage.setItem(name, count);
      setCounts({ ...counts, [name]: count });
    };
    const stock = (title: string, subtitle: string, amount: string) =>
      createElement(
        'div',
        null,
        createElement('span', null, title),
        createElement('small', null, subtitle),
        createElement('b', null, amount),
        createElement('small', null, 'carton'),
      );
    // The text "Stock On Hand" is what a timed press waits for, and the label of the input is how
    // the field is found. An emptied count shows "-" just as a missing one does.
    const content = (name: string) =>
      createElement(
        'div',
        null,
        stock('Before Audit', 'Current number of stocks', '31'),
        stock('After Audit', 'Stock count after adjustments', counts[name] || '-'),
        createElement('input', {
          'aria-label': `Stock On Hand: ${name}`,
          value: counts[name] ?? '',
          onChange: (event: { target: { value: string } }) => enter(name, event.target.value),
        }),
        createElement('span', null, 'Stock On Hand'),
        ...['Photo', 'Gallery', 'Video', 'Note'].map((what) => createElement('button', { key: what }, what)),
      );
    const cards = names.map((name, index) =>
      createElement(
        'section',
        { key: name },
        createElement(
          'button',
          { 'aria-expanded': open === name, onClick: () => setOpen(open === name ? '' : name) },
          createElement('span', null, `${index + 1}.`),
          createElement('b', null, name),
          createElement('small', null, `WH-000${index}`),
        ),
        open === name && content(name),
      ),
    );
    return createElement('main', null, ...cards);
  };
  createRoot(document.getElementById('root')!).render(createElement(App));
};

/** Notes how long the app takes to store a count, from the end of its half second. Runs before anything else of the page. */
const watchStore = () => {
  const page = window as { keptIn?: number };
  let begin = 0;
  // Taken before the replacement below. Otherwise withBegin would call itself without end.
  const { setTimeout } = window;
  // Passes on each timer as it is, except those of exactly 500 ms: these note the moment their
  // work starts.
  const withBegin = (work: () => void, wait?: number, ...rest: never[]) =>
    setTimeout(
      wait === 500
        ? () => {
            begin = performance.now();
            work();
          }
        : work,
      wait,
      ...rest,
    );
  window.setTimeout = withBegin as typeof setTimeout;
  const { transaction } = IDBDatabase.prototype;
  // A function of its own rather than an arrow, because the database arrives as "this". Reading
  // transactions pass through unnoted.
  IDBDatabase.prototype.transaction = function open(...settings) {
    const opened = transaction.apply(this, settings);
    if (settings[1] === 'readwrite') {
      // The time runs until the transaction is complete, not until the request is made. A later
      // write overwrites the number, so it has to be removed before the next one is awaited.
      opened.addEventListener('complete', () => (page.keptIn = performance.now() - begin));
    }
    return opened;
  };
};

/**
 * All in milliseconds. A list stays empty where a case lacks the action, as with the search on the
 * plain page, and its typical time is then NaN.
 */
interface Times {
  opening: number[];
  press: number[];
  key: number[];
  searchKey: number[];
  keeping: number[];
}
const noTimes = (): Times => ({ opening: [], press: [], key: [], searchKey: [], keeping: [] });

/**
 * Index 7 gives "Carton Syrup 7", because 7 % 5 is 2.
 */
const nameOf = (index: number) => `Carton ${['Beans', 'Cups', 'Syrup', 'Tea', 'Sugar'][index % 5]} ${index}`;
/**
 * Playwright refuses to act on several matches, so this relies on one product being open at a
 * time.
 */
const field = (page: Page) => page.getByLabel(/^Stock On Hand/);

/**
 * Gives four times, one for each character. Each key has to cause an input event, or the stopwatch
 * would not end.
 */
async function typeCount(page: Page, times: number[]): Promise<void> {
  for (const key of '12.5') times.push(await timed(page, { is: 'typed' }, () => page.keyboard.press(key)));
}

/** Counts products that follow each other, as a person does. */
async function count(page: Page, times: Times, from: number): Promise<void> {
  for (let index = from; index < from + countedProducts; index++) {
    // Names match by part: "Carton Cups 1" is also found in "Carton Cups 11", and the first one is
    // the lower index.
    const product = page.getByRole('button', { name: nameOf(index) }).first();
    // The app's button that leads to the review lies over the end of the list.
    await product.evaluate((row) => row.scrollIntoView({ block: 'center' }));
    // The product has to be closed before this press. On an open one the press would close it, and
    // the awaited text would not appear.
    times.press.push(await timed(page, { is: 'shown', text: 'Stock On Hand' }, () => click(page, product)));
    // The rounds come back to the same products, whose fields may hold the count of an earlier
    // round. Emptying is not timed.
    await field(page).fill('');
    await field(page).focus();
    await typeCount(page, times.key);
  }
}

const waitUntilKept = (page: Page) =>
  page
    .waitForFunction(() => (window as { keptIn?: number }).keptIn)
    .then((kept) => kept.jsonValue() as Promise<number>);

/**
 * Times typing first, then storing, then typing during a search. The order matters: the later
 * parts type into the field that the last counted product left open.
 */
async function countInApp(page: Page, times: Times, from = 0): Promise<void> {
  await count(page, times, from);
  // Lets the half second after the last key pass and its write finish. A late write would
  // otherwise be taken for that of the first key below.
  await page.waitForTimeout(1_000);
  for (const key of '375125375125') {
    // Without this the number of the key before would still be there, and the wait would end at
    // once.
    await page.evaluate(() => delete (window as { keptIn?: number }).keptIn);
    await page.keyboard.press(key);
    times.keeping.push(await waitUntilKept(page));
  }
  // A search begins at the top of the list: products further down would leave the page.
  if (from > 0) return;
  // Each text begins a search a little later: the keys of a count fall into it. One with a slip takes the longest.
  const search = page.getByPlaceholder('Search by SKU name');
  for (const text of ['Crto', 'Crton', 'Caron']) {
    await search.fill(text);
    await field(page).focus();
    // Long enough for the search to be under way or about to begin when the keys come.
    await page.waitForTimeout(300);
    await typeCount(page, times.searchKey);
  }
  await search.fill('');
}

/** From the sheet of the schedule to the first product. */
async function openAudit(page: Page, audit: string): Promise<number> {
  await page.getByRole('button', { name: audit }).click();
  // An audit that is not checked in yet offers "Check In", and a later visit "Continue". Waiting
  // before the slowdown keeps the sheet itself at full speed.
  await button(page, 'Continue').or(button(page, 'Check In')).waitFor();
  await slowDown(page, slowdown);
  const press = button(page, 'Continue').or(button(page, 'Check In'));
  return timed(page, { is: 'shown', text: nameOf(0) }, () => click(page, press));
}

async function leaveAudit(page: Page): Promise<void> {
  // Nothing on the way back is timed, so it may run at full speed.
  await slowDown(page, 1);
  await page.getByTestId('inventory-audit-back-btn').click();
  await page.getByPlaceholder('Search by Schedule Name').waitFor();
  // The save goes on behind it.
  await page.waitForLoadState('networkidle');
}

/** Goes down the list, and gives each product a count. */
const countDown = async ({ from, to }: { from: number; to: number }) => {
  const pause = () => new Promise((resolve) => requestAnimationFrame(resolve));
  // Looks again in each frame, because a row or field may appear only after scrolling or
  // rendering. It has no time limit.
  const until = async <Found>(find: () => Found | null) => {
    for (;;) {
      const found = find();
      if (found) return found;
      await pause();
    }
  };
  // React puts its own value property on each input to track changes. The prototype's setter goes
  // around it, so that the event below counts as a change.
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!;
  for (let index = from; index < to; index++) {
    const code = `WH-${String(index).padStart(4, '0')}`;
    const row = await until(() => document.querySelector<HTMLElement>(`[aria-expanded][aria-label$="${code}"]`));
    row.scrollIntoView({ block: 'center' });
    // A click on an open row would close it.
    if (row.getAttribute('aria-expanded') === 'false') row.click();
    const name = row.getAttribute('aria-label')!.replace(` ${code}`, '');
    const input = await until(() => document.querySelector(`input[aria-label="Stock On Hand: ${name}"]`));
    setValue.call(input, String(index));
    input.dispatchEvent(new Event('input', { bubbles: true }));
  }
};

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  await resetTo(backend.address, 'stock');
  const browser = await chromium.launch({ executablePath, args: quietly });
  const app = await openPage(browser);
  // Has to come before the sign-in, since an init script takes effect only with the next document.
  await app.addInitScript(watchStore);
  await sendSignIn(app, undefined, backend.address);
  await app
    .getByRole('button', { name: /^Inventory/ })
    .last()
    .click();
  await app.getByRole('button', { name: 'Cakung' }).click();
  const plain = await openPlainPage(
    browser,
    countPlainly,
    Array.from({ length: 20 }, (_, index) => nameOf(index)),
  );
  // Stays slowed to the end, while the app is switched between both speeds.
  await slowDown(plain, slowdown);

  const audits = { few: 'One Aisle', many: 'Whole Warehouse' };
  const times = { few: noTimes(), many: noTimes(), plain: noTimes(), later: noTimes(), plainLater: noTimes() };
  // The first round checks in, and fills the engine's caches.
  for (let round = 0; round <= rounds; round++) {
    // Round 0 writes into lists that nobody reads.
    const into = round === 0 ? { few: noTimes(), many: noTimes(), plain: noTimes() } : times;
    for (const name of ['few', 'many'] as const) {
      await app.bringToFront();
      into[name].opening.push(await openAudit(app, audits[name]));
      await countInApp(app, into[name]);
      await leaveAudit(app);
    }
    await plain.bringToFront();
    await count(plain, into.plain, 0);
  }

  await app.bringToFront();
  await openAudit(app, audits.many);
  await slowDown(app, 1);
  // These come before the first reading of the memory, so the growth is that of the 500 counts
  // alone.
  await app.evaluate(countDown, { from: 0, to: 50 });
  const memoryBefore = await getMemory(app);
  await app.evaluate(countDown, { from: 50, to: 50 + manyCounts });
  const memoryGrowth = (await getMemory(app)) - memoryBefore;
  await slowDown(app, slowdown);
  for (let round = 0; round < rounds; round++) {
    await app.bringToFront();
    // Rounds start at 550, 554, 558 and 562, on products without a count so far. As these are not
    // 0, the search is left out.
    await countInApp(app, times.later, 50 + manyCounts + round * countedProducts);
    await plain.bringToFront();
    await count(plain, times.plainLater, 0);
  }
  await Promise.all([browser.close(), backend.stop()]);

  console.log(`
Counting products, the processor slowed ${slowdown} times (lower quartiles, taking turns)
                                   50        5,000    after ${manyCounts}      plain page`);
  const names = {
    opening: 'Continue to the first product',
    press: 'a press to the open field',
    key: 'a typed key',
    searchKey: 'a key while a search runs',
    keeping: 'storing a count',
  };
  for (const [action, name] of Object.entries(names) as [keyof Times, string][]) {
    // The order is that of the columns in the heading above. NaN counts as false, so a missing
    // time leaves its cell blank.
    const all = [times.few, times.many, times.later, times.plain].map((one) => typical(one[action]));
    console.log(`  ${name.padEnd(30)}${all.map((time) => (time ? show(time) : '').padStart(10)).join(' ')}`);
  }
  // The last parameter names another action for the second case: a key during a search is compared
  // with an ordinary key of the plain page, which has no search.
  const ratio = (action: keyof Times, one: Times, other: Times, than = action) =>
    typical(one[action]) / typical(other[than]);
  /** What else this machine did meanwhile made the plain page slower, too. */
  const later = (action: keyof Times) =>
    ratio(action, times.later, times.few) / ratio(action, times.plainLater, times.plain);
  const verdicts: [name: string, value: number, limit: number][] = [
    ['press, beside the plain page', ratio('press', times.many, times.plain), limits.press],
    ['key, beside the plain page', ratio('key', times.many, times.plain), limits.key],
    [
      'key during a search, beside the plain page',
      ratio('searchKey', times.many, times.plain, 'key'),
      limits.searchKey,
    ],
    ...(['press', 'key', 'keeping'] as const).map((action): [string, number, number] => [
      `${action}, among 5,000 beside 50`,
      ratio(action, times.many, times.few),
      limits.growth,
    ]),
    [`press, after ${manyCounts} counts`, later('press'), limits.growth],
    [`key, after ${manyCounts} counts`, later('key'), limits.growth],
    [`keeping, after ${manyCounts} counts`, ratio('keeping', times.later, times.many), limits.growth],
    ['opening, 5,000 beside 50', ratio('opening', times.many, times.few), limits.opening],
    [`memory of ${manyCounts} counts, in MB`, memoryGrowth, mostMemory],
  ];
  for (const [name, value, limit] of verdicts) {
    console.log(`  ${name.padEnd(46)}${value.toFixed(2).padStart(6)}, the limit is ${limit}`);
  }
  // A comparison with NaN is false, so an action without times fails the run instead of passing
  // unnoticed.
  return verdicts.every(([, value, limit]) => value <= limit) ? 0 : 1;
});
