/*
 * Opens the kit page of the built app, presses its measuring button for four kinds of rows, and
 * reads from the page how long they took beside plain views. The result is 0 when each share is
 * below the aim, otherwise 1.
 */
import { chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { builtApp } from '../scripts/web-build';

const aim = 1.5;

/** The page of the kit measures itself: 75 mounts each, taking turns. */
runScript(async () => {
  const executablePath = await provideChromium();
  const app = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const browser = await chromium.launch({ executablePath, args: quietly });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${app.address}/kit`);
  const shares = [];
  for (const name of ['200 list rows', '200 issue cards', '200 report rows', '200 schedule rows']) {
    await page.getByRole('button', { name: `Measure ${name}` }).click();
    const result = page.getByTestId('speed').filter({ hasText: name });
    await result.waitFor({ timeout: 120_000 });
    // The first time in the text has to be the app's, the second the plain one: "12.0 ms" and
    // "10.0 ms" give 1.2. A missing time becomes NaN, which is never below the aim, so the run
    // fails.
    const [own = NaN, plain = NaN] = [...(await result.innerText()).matchAll(/([\d.]+) ms/g)].map(([, time]) => +time!);
    shares.push(own / plain);
    console.log(`
Mounting ${name}, with layout (median of 75, taking turns)
  as the app has them      ${own.toFixed(1).padStart(6)} ms
  plain views and texts    ${plain.toFixed(1).padStart(6)} ms
  ${(own / plain).toFixed(1)} times the yardstick; the aim is below ${aim}`);
  }
  await Promise.all([browser.close(), app.stop()]);
  return shares.every((share) => share < aim) ? 0 : 1;
});
