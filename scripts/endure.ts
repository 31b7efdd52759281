import { setTimeout as wait } from 'node:timers/promises';

import { type CDPSession, chromium } from '@playwright/test';

import { findAudit, finishDownload, JourneyBackend, openAudit, signIn } from '../e2e/journey';
import { returnToSchedules, submitPatiently } from '../e2e/last-steps';
import { findLosses, type MadeAudit, makePhotoAudit, photoQuestionnaire } from '../e2e/photo-audit';
import { makePhoto } from '../e2e/photos';
import { getFilesOnPhone } from '../e2e/report-files';
import { startBackend } from './backend';
import { provideChromium, quietly } from './chromium';
import { runScript } from './processes';
import { asCount, readSettings } from './settings';
import { builtApp } from './web-build';

/** The longest that a person waits for something to press, in milliseconds. */
const patience = 300_000;

interface Line {
  /** In both directions. */
  kbit: number;
  latency: number;
  /** Seconds from one break to the next, and how long each lasts. */
  every: number;
  gone: number;
}

/**
 * Slows the page's line down and breaks it again and again. The browser notices every second break; in the others the
 * line is there, but nothing moves. Gives the number of breaks when it is asked to end.
 */
function makeBadLine(session: CDPSession, { kbit, latency, every, gone }: Line): () => number {
  const setLine = (offline: boolean, bytesPerSecond: number) =>
    session.send('Network.emulateNetworkConditions', {
      offline,
      latency,
      downloadThroughput: bytesPerSecond,
      uploadThroughput: bytesPerSecond,
    });
  let breaks = 0;
  let isOver = false;
  const run = async () => {
    while (!isOver) {
      await setLine(false, (kbit * 1000) / 8);
      await wait((every - gone) * 1000);
      if (isOver) return;
      breaks += 1;
      await setLine(breaks % 2 === 0, 1);
      await wait(gone * 1000);
    }
  };
  // It ends with the browser.
  run().catch(() => undefined);
  return () => {
    isOver = true;
    return breaks;
  };
}

const minutes = (since: number) => `${((Date.now() - since) / 60_000).toFixed(1)} min`;

/** Makes many audits without a network, and brings them to the server on a line that hardly works. */
runScript(async () => {
  const settings = readSettings({
    reports: { type: 'string', default: '30' },
    photos: { type: 'string', default: '10' },
    kbit: { type: 'string', default: '1000' },
    latency: { type: 'string', default: '300' },
    every: { type: 'string', default: '60' },
    gone: { type: 'string', default: '8' },
  });
  const count = (name: keyof typeof settings) => asCount(settings[name], `--${name}`);
  const [reports, photos] = [count('reports'), count('photos')];
  const line = { kbit: count('kbit'), latency: count('latency'), every: count('every'), gone: count('gone') };

  const executablePath = await provideChromium();
  const server = await startBackend({ web: await builtApp(), data: '.data/endure.json', fresh: true });
  const backend = new JourneyBackend(server.address);
  const titles = Array.from({ length: reports }, (_, at) => `Round ${String(at + 1).padStart(3, '0')}`);
  for (const title of titles) await backend.audits({ questionnaire: photoQuestionnaire(title, photos) });

  const browser = await chromium.launch({ executablePath, args: quietly });
  const context = await browser.newContext({
    baseURL: server.address,
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation: { latitude: -6.2146, longitude: 106.8183 },
  });
  // The compiler of this file names functions by a helper that pages don't have.
  await context.addInitScript('globalThis.__name = (named) => named');
  const page = await context.newPage();
  await signIn(page);
  await finishDownload(page);

  const begin = Date.now();
  await context.setOffline(true);
  const audits: MadeAudit[] = [];
  for (const title of titles) {
    const files = await Promise.all(Array.from({ length: photos }, () => makePhoto(1600, 1200)));
    await openAudit(page, title);
    audits.push(await makePhotoAudit(page, title, files));
  }
  const taken = await getFilesOnPhone(page);
  console.log(`${reports} audits with ${taken.length} photos made without a network in ${minutes(begin)}`);

  await context.setOffline(false);
  const endBadLine = makeBadLine(await context.newCDPSession(page), line);
  const beginOnline = Date.now();
  let presses = 0;
  for (const [index, title] of titles.entries()) {
    await findAudit(page, title, 'Pending Upload');
    presses += await submitPatiently(page, patience);
    await returnToSchedules(page);
    if ((index + 1) % 5 === 0) console.log(`  ${index + 1} submitted after ${minutes(beginOnline)}`);
  }
  const breaks = endBadLine();
  const duration = minutes(beginOnline);
  const losses = findLosses(audits, taken, await backend.state());
  await Promise.all([browser.close(), server.stop()]);

  console.log(`
${reports} reports with ${photos} photos each at ${line.kbit} kbit/s and ${line.latency} ms, the line gone ${breaks} times for ${line.gone} s
  submitted in ${duration} with ${presses} presses
  ${losses.length ? `missing, double or changed:\n    ${losses.join('\n    ')}` : 'nothing missing, nothing double'}`);
  return losses.length ? 1 : 0;
});
