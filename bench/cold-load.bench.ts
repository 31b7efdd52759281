import { type Browser, chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { builtApp, builtYardstick } from '../scripts/web-build';
import { measurePackages } from './script-packages';

const rounds = 5;
const aim = 2;
const shownPackages = 15;

interface Load {
  milliseconds: number;
  files: { path: string; packed: number; size: number }[];
}

/** Opens the page in a browser that has nothing of it yet, until there is something to read. */
async function load(browser: Browser, address: string): Promise<Load> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto(`${address}/login`, { waitUntil: 'commit' });
  const shown = await page.waitForFunction(() => document.getElementById('root')?.innerText && performance.now());
  const milliseconds = Number(await shown.jsonValue());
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

const kilobytes = (bytes: number) => `${Math.round(bytes / 1000)} kB`.padStart(8);

runScript(async () => {
  const executablePath = await provideChromium();
  const web = await builtApp();
  const app = await startBackend({ web, data: '.data/bench.json', fresh: true });
  const yardstick = await startBackend({ web: await builtYardstick(), data: '.data/yardstick.json', fresh: true });
  const browser = await chromium.launch({ executablePath, args: quietly });

  // The first load of each packs the files on the server and doesn't count.
  for (const { address } of [app, yardstick]) await load(browser, address);
  const appLoads: Load[] = [];
  const yardstickLoads: Load[] = [];
  for (let round = 0; round < rounds; round++) {
    appLoads.push(await load(browser, app.address));
    yardstickLoads.push(await load(browser, yardstick.address));
  }
  await Promise.all([browser.close(), app.stop(), yardstick.stop()]);

  const times = median(appLoads) / median(yardstickLoads);
  console.log(`
Cold load of /login until there is something to read (median of ${rounds}, taking turns)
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

  console.log('\nThe largest packages in its scripts (unpacked)');
  const scripts = files.filter(({ path }) => path.endsWith('.js')).map(({ path }) => web + path);
  for (const [name, size] of measurePackages(scripts).slice(0, shownPackages)) {
    console.log(`${kilobytes(size)}  ${name}`);
  }
});
