/*
 * Measures how long the app takes to submit an audit with 20 photos over a line of limited speed,
 * and compares it with the time the bytes alone need. The audit is created at the back end with
 * its answer and the paths of its photos, and the files are then written into the browser's own
 * storage under the same paths. The line is slowed just before the last press, so that signing in
 * and finding the audit cost no measured time.
 */
import { chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';

const title = 'Audit with Photos';
const photoBytes = 400_000;
/**
 * Each path has exactly three parts, folder, folder and file name, which storePhotos relies on.
 */
const photos = Array.from({ length: 20 }, (_, at) => `jakarta-sudirman/files/${at}.jpg`);
/** 10 Mbit/s. */
const bytesPerSecond = 1_250_000;

/** How many times as long as the line needs for the photos alone: no script could send them sooner. */
const limit = 1.3;

/** Puts photos on the phone as the camera does. */
const storePhotos = async ([paths, size]: [string[], number]) => {
  for (const path of paths) {
    const [site, report, name] = path.split('/') as [string, string, string];
    // The first photo creates the folders, and the others find them there.
    const ofSite = await (await navigator.storage.getDirectory()).getDirectoryHandle(site, { create: true });
    const folder = await ofSite.getDirectoryHandle(report, { create: true });
    const file = await (await folder.getFileHandle(name, { create: true })).createWritable();
    // Each photo is filled with its own place in the list, 0 to 19, so no two files are equal.
    await file.write(new Uint8Array(size).fill(paths.indexOf(path)));
    // What was written reaches the file only when the stream is closed.
    await file.close();
  }
};

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const questions = [{ type: 'binary', answer: 'green-flag', content: 'Is the door closed?', photos }];
  const questionnaire = { questionnaireID: 'photos-1', questionnaireIndexID: 'photos', title, questions };
  await fetch(`${backend.address}/_dev/audits`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ questionnaire, siteID: 'jakarta-sudirman' }),
  });

  const browser = await chromium.launch({ executablePath, args: quietly });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation: { latitude: -6.2146, longitude: 106.8183 },
  });
  const page = await context.newPage();
  await sendSignIn(page, undefined, backend.address);
  // The storage belongs to the address of the app, so the page has to be there before the photos
  // are stored.
  await page.waitForURL('**/home/**');
  await page.evaluate(storePhotos, [photos, photoBytes] as [string[], number]);
  await page.goto(`${backend.address}/home/schedule`);
  await page.getByPlaceholder('Search by questionnaire or location').fill(title);
  await page.getByRole('button', { name: title }).first().click();
  await press(page, 'Check In');
  await press(page, 'Review');
  await press(page, 'Submit');

  const session = await context.newCDPSession(page);
  // The latency is in milliseconds, the throughput in bytes per second.
  const line = { offline: false, latency: 20, downloadThroughput: bytesPerSecond, uploadThroughput: bytesPerSecond };
  await session.send('Network.emulateNetworkConditions', line);
  const begin = performance.now();
  await press(page, 'Yes');
  await page.getByText('Report Submitted!').waitFor();
  const seconds = (performance.now() - begin) / 1000;
  await Promise.all([browser.close(), backend.stop()]);

  // 20 photos of 400,000 bytes are 8,000,000 bytes, which take 6.4 s. With the limit of 1.3, the
  // whole may take 8.32 s.
  const alone = (photos.length * photoBytes) / bytesPerSecond;
  const ratio = seconds / alone;
  console.log(`
Submitting an audit with ${photos.length} photos at 10 Mbit/s
  from the press to the end   ${seconds.toFixed(1)} s
  the photos alone            ${alone.toFixed(1)} s
  ratio                       ${ratio.toFixed(2)} (at most ${limit})`);
  return ratio <= limit ? 0 : 1;
});
