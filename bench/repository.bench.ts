import { type Browser, chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { button, openPage, resetTo } from './audit-pages';
import { addStopwatch, click, show, timed, typical } from './stopwatch';

const limit = 1.3;
const turns = 12;
/** Of the folder with many files. */
const rows = 3_000;

async function openRepository(browser: Browser, web: string, scenario: string) {
  const backend = await startBackend({ web, data: `.data/bench-${scenario}.json`, fresh: true });
  await resetTo(backend.address, scenario);
  const page = await openPage(browser);
  await addStopwatch(page);
  await sendSignIn(page, undefined, backend.address);
  await page.waitForURL(/home-page/);
  await page.getByText('Repository', { exact: true }).click();
  await button(page, 'More: Receipts').waitFor();
  return { page, backend };
}

const shown = (text: string) => ({ is: 'shown', text }) as const;
const folder = (page: Page) => page.getByRole('button', { name: /^Receipts/ });

/** Each leaves the page as it was. */
const actions: Record<string, (page: Page, turn: number) => Promise<number>> = {
  async 'Open a folder'(page) {
    const time = await timed(page, shown('Receipt 1.pdf'), () => click(page, folder(page)));
    await click(page, button(page, 'My Files').last());
    await button(page, 'More: Receipts').waitFor();
    return time;
  },
  async 'Open the sheet of a file'(page) {
    const time = await timed(page, shown('Add to Starred'), () => click(page, button(page, 'More: Receipts')));
    await button(page, 'Close').click();
    await button(page, 'Close').waitFor({ state: 'detached' });
    return time;
  },
  async Search(page, turn) {
    const name = `Receipt ${60 + turn}.pdf`;
    const field = page.getByPlaceholder('Search in Repository');
    const time = await timed(page, shown(name), () => field.fill(name).then(() => field.press('End')));
    await field.fill('');
    await button(page, 'More: Receipts').waitFor();
    return time;
  },
};

/** Ticks one more row of the folder after all of it has been loaded. */
async function tickRows(page: Page, count: number) {
  await folder(page).click();
  await button(page, 'More: Receipt 1.pdf').waitFor();
  await page.mouse.move(190, 450);
  while (!(await button(page, `More: Receipt ${count}.pdf`).isVisible())) {
    await page.mouse.wheel(0, 3_000);
    await page.waitForTimeout(30);
  }
  const row = (number: number) => page.getByRole('button', { name: new RegExp(`^Receipt ${number}\\.pdf`) });
  await row(count - 1).hover();
  await page.mouse.down();
  await page.getByText('1 Items').waitFor();
  await page.mouse.up();
  const times: number[] = [];
  for (let turn = 0; turn < turns; turn++) {
    times.push(await timed(page, shown('2 Items'), () => click(page, row(count - 2))));
    await timed(page, shown('1 Items'), () => click(page, row(count - 2)));
  }
  return times;
}

runScript(async () => {
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });
  const web = await builtApp();
  const many = await openRepository(browser, web, 'files');
  const few = await openRepository(browser, web, 'few-files');
  let isFast = true;
  const judge = (what: string, manyTimes: number[], fewTimes: number[]) => {
    // Nobody sees less than a frame.
    const [slow, quick] = [manyTimes, fewTimes].map((times) => Math.max(16, typical(times))) as [number, number];
    isFast &&= slow <= limit * quick;
    console.log(`  ${what.padEnd(28)}${show(slow)}${show(quick)}   factor ${(slow / quick).toFixed(2)}`);
  };

  console.log(`\n${' '.repeat(27)}10,000 files  100 files   the limit is ${limit}`);
  for (const [what, act] of Object.entries(actions)) {
    const times = { many: [] as number[], few: [] as number[] };
    for (let turn = 0; turn < turns; turn++) {
      for (const [name, { page }] of [['many', many] as const, ['few', few] as const]) {
        await page.bringToFront();
        times[name].push(await act(page, turn));
      }
    }
    judge(what, times.many, times.few);
  }
  await many.page.bringToFront();
  const longList = await tickRows(many.page, rows);
  await few.page.bringToFront();
  judge(`Tick one of ${rows} rows`, longList, await tickRows(few.page, 30));

  await Promise.all([browser.close(), many.backend.stop(), few.backend.stop()]);
  return isFast ? 0 : 1;
});
