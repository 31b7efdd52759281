import { type Browser, chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { builtApp, builtYardstick } from '../scripts/web-build';
import { loginScripts } from './login-scripts';
import { measurePackages } from './script-packages';

const rounds = 5;
const aim = 2;
const growthLimit = 1.02;
const shownPackages = 15;

interface Load {
  milliseconds: number;
  files: { path: string; packed: number; size: number }[];
}

/**
 * Types a letter into the first field as soon as there is one, or waits for a text where there is no field. It runs in
 * the page, where functions that have a name here miss the helper that names them.
 */
const watchForUse = (hasForm: boolean) => {
  const timer = setInterval(() => {
    const field = document.querySelector<HTMLInputElement>('#root input');
    // The letter has to outlive a drawing of the form.
    const isUsable = hasForm ? field?.value === 'a' : document.getElementById('root')?.innerText;
    if (isUsable) {
      (window as { usableAfter?: number }).usableAfter = performance.now();
      clearInterval(timer);
    } else if (field && !field.value) {
      field.focus();
      document.execCommand('insertText', false, 'a');
    }
  }, 5);
};

/** Opens the page in a browser that has nothing of it yet, until it can be used. */
async function load(browser: Browser, { address, hasForm }: { address: string; hasForm: boolean }): Promise<Load> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.addInitScript(watchForUse, hasForm);
  await page.goto(address, { waitUntil: 'commit' });
  const usable = await page.waitForFunction(() => (window as { usableAfter?: number }).usableAfter);
  const milliseconds = Number(await usable.jsonValue());
  const files = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map((entry) => ({
      path: new URL(entry.name).pathname,
      packed: entry.encodedBodySize,
      size: entry.decodedBodySize,
    })),
  );
  await context.close();
  return { milliseconds, files };
}

function median(loads: Load[]) {
  const sorted = loads.map(({ milliseconds }) => milliseconds).sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? NaN;
}

/** What every load had to fetch: some also see a script that the page asks for only afterwards. */
function neededScripts(loads: Load[]) {
  const [first, ...others] = loads.map(({ files }) => files.filter(({ path }) => path.endsWith('.js')));
  return first!.filter(({ path }) => others.every((scripts) => scripts.some((script) => script.path === path)));
}

const kilobytes = (bytes: number) => `${Math.round(bytes / 1000)} kB`.padStart(8);

runScript(async () => {
  const executablePath = await provideChromium();
  const web = await builtApp();
  const app = await startBackend({ web, data: '.data/bench.json', fresh: true });
  const yardstick = await startBackend({ web: await builtYardstick(), data: '.data/yardstick.json', fresh: true });
  const signIn = { address: `${app.address}/login`, hasForm: true };
  const emptyPage = { address: yardstick.address, hasForm: false };
  const browser = await chromium.launch({ executablePath, args: quietly });

  // The first load of each packs the files on the server and doesn't count.
  for (const page of [signIn, emptyPage]) await load(browser, page);
  const appLoads: Load[] = [];
  const yardstickLoads: Load[] = [];
  for (let round = 0; round < rounds; round++) {
    appLoads.push(await load(browser, signIn));
    yardstickLoads.push(await load(browser, emptyPage));
  }
  await Promise.all([browser.close(), app.stop(), yardstick.stop()]);

  const times = median(appLoads) / median(yardstickLoads);
  console.log(`
Cold load of /login until the form takes a letter (median of ${rounds}, taking turns)
  Tavelo                             ${median(appLoads).toFixed(0).padStart(6)} ms
  the router with one empty screen   ${median(yardstickLoads).toFixed(0).padStart(6)} ms
  ${times.toFixed(1)} times the yardstick; the aim is ${aim}

What Tavelo loaded for it (packed, unpacked)`);
  const files = [...(appLoads[0]?.files ?? [])].sort((a, b) => b.packed - a.packed);
  for (const { path, packed, size } of files) {
    const name = path
      .split('/')
      .at(-1)
      ?.replace(/[.-][0-9a-f]{32}/, '');
    console.log(`${kilobytes(packed)} ${kilobytes(size)}  ${name}`);
  }

  const scripts = neededScripts(appLoads);
  const growth = (['packed', 'size'] as const).map((kind) => {
    const bytes = scripts.reduce((sum, script) => sum + script[kind], 0);
    console.log(
      `${kilobytes(bytes)}  ${kind === 'packed' ? 'packed' : 'unpacked'} scripts: ${bytes} bytes, noted ${loginScripts[kind]}`,
    );
    return bytes / loginScripts[kind];
  });
  const isTooLarge = Math.max(...growth) > growthLimit;
  if (isTooLarge)
    console.log('The login page has become more than 2 % larger: bench/login-scripts.ts says what to do.');

  console.log('\nThe largest packages in its scripts (unpacked)');
  for (const [name, size] of measurePackages(scripts.map(({ path }) => web + path)).slice(0, shownPackages)) {
    console.log(`${kilobytes(size)}  ${name}`);
  }
  return isTooLarge ? 1 : 0;
});
