/*
 * Checks that the file repository stays about as quick with many files as with few, and that
 * coming back to a long list keeps its place. Two back ends with different scenarios serve one
 * page each, and the same actions run on both by turns after a reload. Then the page with many
 * files goes on alone: ticking rows and returning from another screen are tried on a short list
 * first, then after scrolling far down. Each comparison adds a verdict, and a single false one
 * makes the result 1.
 */
import { type Browser, chromium, type Locator, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { button, openPage, resetTo } from './audit-pages';
import { click, show, timed, typical } from './stopwatch';

const limit = 1.3;
const turns = 12;
const pageSize = 50;
const manyPages = 40;
/** The number of files in the largest folder. */
const manyRows = 3_000;

/**
 * Every fifth file is a video: 4 gives "Receipt 4.pdf" and 5 gives "Receipt 5.webm". The way over
 * a video relies on this to find one near any place.
 */
const fileName = (number: number) => `Receipt ${number}.${number % 5 ? 'pdf' : 'webm'}`;
/**
 * Matches from the start of the name, so the "More: …" button of the same file isn't taken for its
 * row. The name goes into the pattern unescaped.
 */
const row = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });
const shown = (text: string) => ({ is: 'shown', text }) as const;

/**
 * Each scenario has a data file and a back end of its own, so that renaming in one leaves the
 * other as it was.
 */
async function openRepository(browser: Browser, web: string, scenario: string) {
  const backend = await startBackend({ web, data: `.data/bench-${scenario}.json`, fresh: true });
  await resetTo(backend.address, scenario);
  const page = await openPage(browser);
  await sendSignIn(page, undefined, backend.address);
  await page.waitForURL(/home-page/);
  await page.getByText('Repository', { exact: true }).click();
  await button(page, 'More: Receipts').waitFor();
  return { page, backend };
}

async function returnToTop(page: Page) {
  await click(page, button(page, 'My Files').last());
  await button(page, 'More: Receipts').waitFor();
}

/** In this order, on a page that was just loaded: nothing is known from the turn before. Each returns to the top. */
const actions: Record<string, (page: Page, turn: number) => Promise<number>> = {
  async 'Open a folder'(page) {
    const time = await timed(page, shown(fileName(1)), () => click(page, row(page, 'Receipts')));
    await returnToTop(page);
    return time;
  },
  async 'Open a tab'(page) {
    await button(page, 'More: File Repository').click();
    const time = await timed(page, shown(fileName(1)), () => click(page, button(page, 'Recent')));
    await returnToTop(page);
    return time;
  },
  async 'Open a file'(page) {
    await page
      .getByRole('button', { name: /^Receipt \d+\.webm/ })
      .first()
      .click();
    // Waits for the video element instead of a text.
    const time = await timed(page, { is: 'there', selector: 'video' }, () => click(page, button(page, 'Open')));
    await button(page, 'Back').click();
    await button(page, 'More: Receipts').waitFor();
    return time;
  },
  async Rename(page, turn) {
    const name = `Turn ${turn}.pdf`;
    // The digit after "Receipt " keeps the folder "Receipts" out. "Turn " lets a file that an
    // earlier turn renamed be taken again.
    await page
      .getByRole('button', { name: /^More: (Receipt \d|Turn )/ })
      .first()
      .click();
    await button(page, 'Rename').click();
    await page.getByRole('textbox', { name: 'New Name' }).fill(name);
    return timed(page, shown(`successfully renamed to ${name}`), () => click(page, button(page, 'Save')));
  },
  async Search(page, turn) {
    // Another file each turn, from 60 in the first to 71 in the last.
    const name = fileName(60 + turn);
    const field = page.getByPlaceholder('Search in Repository');
    const time = await timed(page, shown(name), () => field.fill(name).then(() => field.press('End')));
    await field.fill('');
    await button(page, 'More: Receipts').waitFor();
    return time;
  },
};

/** The number of the file in the middle of the list. */
const findPlace = (page: Page) =>
  page.evaluate(() => {
    const text = document.elementFromPoint(150, 500)?.closest('[role="button"], button')?.textContent ?? '';
    return Number(/^Receipt (\d+)/.exec(text)?.[1] ?? 0);
  });

async function scrollTo(page: Page, place: number) {
  await page.mouse.move(190, 450);
  for (let still = 0, before = -1; still < 100;) {
    const now = await findPlace(page);
    if (now >= place) return;
    // Counts readings in a row without movement. Any change sets it back to 0, so a slow page of
    // rows is waited for, and only about 3 seconds of standstill (100 times 30 ms) end in the
    // error.
    still = now === before ? still + 1 : 0;
    before = now;
    await page.mouse.wheel(0, 2_000);
    await page.waitForTimeout(30);
  }
  throw new Error(`The list doesn't reach file ${place}`);
}

/** Opens another screen over the list, and tells whether the way back leads to the same place, and what it asks for. */
async function comeBack(page: Page, leave: () => Promise<void>) {
  // Requests still under way could add rows or be counted later, so the place is read only once
  // the network is quiet.
  await page.waitForLoadState('networkidle');
  const place = await findPlace(page);
  const requests: string[] = [];
  const note = (request: { url(): string }) => {
    if (/\/v1\.0\/file-repo\?/.test(request.url())) requests.push(request.url());
  };
  await leave();
  // Listens only from here on, so that what the other screen asked for while opening doesn't
  // count.
  page.on('request', note);
  await button(page, 'Back').click();
  await button(page, 'Back').waitFor({ state: 'detached' });
  // Leaves a second for requests that start only after the screen has closed.
  await page.waitForTimeout(1_000);
  page.off('request', note);
  return { isSamePlace: (await findPlace(page)) === place, requests: requests.length };
}

/** For what is in view. The driver's own click would scroll the list for a button of the bar above it. */
async function press(page: Page, target: Locator) {
  const { x, y, width, height } = (await target.boundingBox())!;
  await page.mouse.click(x + width / 2, y + height / 2);
}

const ways: Record<string, (page: Page) => Promise<void>> = {
  async 'the filters'(page) {
    await press(page, button(page, 'Filter & Sort'));
    await button(page, 'Apply').waitFor();
  },
  async 'a video'(page) {
    // The nearest multiple of five is at most two rows away and thus still near the middle: from
    // 1963 it is 1965, a video.
    const nearest = Math.round((await findPlace(page)) / 5) * 5;
    await press(page, row(page, fileName(nearest)));
    await button(page, 'Open').click();
    await page.locator('video').waitFor();
  },
};

/** Ticks one row more, of those in the middle of the screen. */
async function tickRows(page: Page) {
  const place = await findPlace(page);
  await row(page, fileName(place)).hover();
  // Holding the button down starts the selection. It is released only when the first row counts as
  // ticked, since a short press would open the file.
  await page.mouse.down();
  await page.getByText('1 Items').waitFor();
  await page.mouse.up();
  const next = row(page, fileName(place + 1));
  const times: number[] = [];
  for (let turn = 0; turn < turns; turn++) {
    times.push(await timed(page, shown('2 Items'), () => click(page, next)));
    // Unticks the row again, so that each turn goes from one ticked row to two. This time isn't
    // kept.
    await timed(page, shown('1 Items'), () => click(page, next));
  }
  await button(page, 'Close').click();
  return times;
}

runScript(async () => {
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });
  const web = await builtApp();
  const many = await openRepository(browser, web, 'files');
  const few = await openRepository(browser, web, 'few-files');
  const verdicts: boolean[] = [];
  const judge = (what: string, manyTimes: number[], fewTimes: number[]) => {
    // Nobody sees less than a frame.
    const [slow, quick] = [manyTimes, fewTimes].map((times) => Math.max(16, typical(times))) as [number, number];
    verdicts.push(slow <= limit * quick);
    console.log(`  ${what.padEnd(24)}${show(slow)}  ${show(quick)}   factor ${(slow / quick).toFixed(2)}`);
  };

  const times = Object.keys(actions).map((what) => ({ what, many: [] as number[], few: [] as number[] }));
  for (let turn = 0; turn < turns; turn++) {
    for (const [name, { page }] of [['many', many] as const, ['few', few] as const]) {
      await page.bringToFront();
      await page.reload();
      await button(page, 'More: Receipts').waitFor();
      // One after another in the order the actions are written, since each starts from the top
      // that the one before returned to.
      for (const each of times) each[name].push(await actions[each.what]!(page, turn));
    }
  }
  console.log(`\n                          10,000 files   100 files   the limit is ${limit}`);
  times.forEach((each) => judge(each.what, each.many, each.few));

  const { page } = many;
  await page.bringToFront();
  await row(page, 'Receipts').click();
  await button(page, `More: ${fileName(1)}`).waitFor();
  // Taken before any scrolling, as the short side of the comparison at the end.
  const shortList = await tickRows(page);
  const early = await comeBack(page, () => ways['the filters']!(page));
  // 39 times 50 plus 10 is file 1960, which lies on the fortieth page.
  await scrollTo(page, (manyPages - 1) * pageSize + 10);
  for (const [what, leave] of Object.entries(ways)) {
    const { isSamePlace, requests } = await comeBack(page, () => leave(page));
    // The way back may ask for the list no more often than it did from the first page.
    verdicts.push(isSamePlace && requests <= early.requests);
    console.log(
      `  Back from ${what} after ${manyPages} pages: ${isSamePlace ? 'the same place' : 'ANOTHER PLACE'}, ${requests} requests, after one page ${early.requests}`,
    );
  }
  // Stops ten files before the end, so that there is still a next row to tick.
  await scrollTo(page, manyRows - 10);
  console.log(`\n                            3,000 rows     50 rows`);
  judge('Tick one', await tickRows(page), shortList);

  await Promise.all([browser.close(), many.backend.stop(), few.backend.stop()]);
  return verdicts.every(Boolean) ? 0 : 1;
});
