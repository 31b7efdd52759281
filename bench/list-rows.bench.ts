import { chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { builtApp } from '../scripts/web-build';

const aim = 3;

/** The page of the kit measures itself: 25 mounts each, taking turns. */
runScript(async () => {
  const executablePath = await provideChromium();
  const app = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const browser = await chromium.launch({ executablePath, args: quietly });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await page.goto(`${app.address}/kit`);
  await page.getByRole('button', { name: 'Measure' }).click();
  const result = page.getByTestId('speed').filter({ hasText: 'ms' });
  await result.waitFor({ timeout: 120_000 });
  const [kit = NaN, plain = NaN] = [...(await result.innerText()).matchAll(/([\d.]+) ms/g)].map(([, time]) => +time!);
  await Promise.all([browser.close(), app.stop()]);

  console.log(`
Mounting 200 list rows, with layout (median of 25, taking turns)
  rows of the kit          ${kit.toFixed(1).padStart(6)} ms
  plain views and texts    ${plain.toFixed(1).padStart(6)} ms
  ${(kit / plain).toFixed(1)} times the yardstick; the aim is below ${aim}`);
});
