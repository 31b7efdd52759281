import { statSync } from 'node:fs';
import { get } from 'node:http';

import { type Browser, chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { builtApp, builtYardstick } from '../scripts/web-build';
import { button, openAudit, resetTo } from './audit-pages';
import { auditScripts, loginScripts } from './login-scripts';
import { measurePackages } from './script-packages';

const rounds = 5;
const aim = 1.8;
/** Bytes, packed. */
const auditAim = 450_000;
const growthLimit = 1.02;
const shownPackages = 15;

interface File {
  path: string;
  packed: number;
  size: number;
}

interface Load {
  milliseconds: number;
  files: File[];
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

const loadedFiles = (page: Page): Promise<File[]> =>
  page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map((entry) => ({
      path: new URL(entry.name).pathname,
      packed: entry.encodedBodySize,
      size: entry.decodedBodySize,
    })),
  );

/** Opens the page in a browser that has nothing of it yet, until it can be used. */
async function load(browser: Browser, { address, hasForm }: { address: string; hasForm: boolean }): Promise<Load> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.addInitScript(watchForUse, hasForm);
  await page.goto(address, { waitUntil: 'commit' });
  const usable = await page.waitForFunction(() => (window as { usableAfter?: number }).usableAfter);
  const milliseconds = Number(await usable.jsonValue());
  const files = await loadedFiles(page);
  await context.close();
  return { milliseconds, files };
}

/** What an audit loads until it shows its question, when its address is opened anew. */
async function loadAudit(browser: Browser, address: string): Promise<File[][]> {
  await resetTo(address, 'large');
  const page = await openAudit(browser, address);
  const context = page.context();
  const audit = page.url();
  // The app works in one tab at a time.
  await page.close();
  const loads: File[][] = [];
  for (let round = 0; round < rounds; round++) {
    const tab = await context.newPage();
    await tab.goto(audit, { waitUntil: 'commit' });
    await button(tab, 'Next').waitFor();
    loads.push(await loadedFiles(tab));
    await tab.close();
  }
  await context.close();
  return loads;
}

function median(loads: Load[]) {
  const sorted = loads.map(({ milliseconds }) => milliseconds).sort((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? NaN;
}

/** What every load had to fetch: some also see a script that the page asks for only afterwards. */
function neededScripts([first = [], ...others]: File[][]) {
  const paths = new Set(first.map(({ path }) => path).filter((path) => path.endsWith('.js')));
  return [...paths].filter((path) => others.every((files) => files.some((file) => file.path === path)));
}

/** How many the back end sends a browser that has nothing yet. */
const sentBytes = (address: string) =>
  new Promise<number>((resolve, reject) => {
    const request = get(address, { headers: { 'Accept-Encoding': 'gzip, deflate, br' } }, (answer) => {
      let bytes = 0;
      answer.on('data', (part: Buffer) => (bytes += part.length));
      answer.on('end', () => resolve(bytes));
    });
    request.on('error', reject);
  });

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
  const auditLoads = await loadAudit(browser, app.address);
  const pages = [
    { title: 'the sign-in', needed: neededScripts(appLoads.map(({ files }) => files)), noted: loginScripts },
    { title: 'an audit', needed: neededScripts(auditLoads), noted: auditScripts },
  ];
  const sent = await Promise.all(
    pages.map(({ needed }) => Promise.all(needed.map((path) => sentBytes(app.address + path)))),
  );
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

  let isTooLarge = false;
  for (const [index, { title, needed, noted }] of pages.entries()) {
    const scripts = needed.map((path) => web + path);
    const sum = (sizes: number[] = []) => sizes.reduce((total, size) => total + size, 0);
    const packed = sum(sent[index]);
    const size = sum(scripts.map((script) => statSync(script).size));
    console.log(`
Scripts that ${title} needs: ${packed} bytes packed, ${size} unpacked; noted ${noted.packed} and ${noted.size}`);
    for (const [name, bytes] of measurePackages(scripts).slice(0, shownPackages)) {
      console.log(`${kilobytes(bytes)}  ${name}`);
    }
    if (Math.max(packed / noted.packed, size / noted.size) > growthLimit) {
      console.log('They have become more than 2 % larger: bench/login-scripts.ts says what to do.');
      isTooLarge = true;
    }
  }
  console.log(`\nThe aim for an audit is ${auditAim} bytes, packed.`);
  return isTooLarge ? 1 : 0;
});
