/*
 * Measures how long the app takes to download the audits of teams when the network comes back,
 * beside a plain script that sends the same requests. Five audits are created and checked in to at
 * the back end, with the authorization picked up from the app's own requests. In each round the
 * page goes offline and online again while an observer in the page waits for the download message
 * to come and go. The requests it finds are then repeated by the script over the same slowed line,
 * and the lower quartiles of both are compared.
 */
import { chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { finishDownload, sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { openPage } from './audit-pages';
import { typical } from './stopwatch';

const audits = 5;
const sections = 8;
const questionsEach = 25;
const rounds = 5;
/** 10 Mbit/s. */
const bytesPerSecond = 1_250_000;
/** How many times as long as the same requests in a plain script. */
const limit = 1.3;
const api = '/v1.0/schedules/lite';

/**
 * Gives 200 questions in eight categories: places 0 to 24 are "Aisle 0", 25 to 49 "Aisle 1". The
 * calculated number varies the texts: place 0 of hall 1 gets 104,729 % 100,003, which is 4,726.
 */
const questionnaire = (at: number) => ({
  questionnaireID: `hall-${at}-1`,
  questionnaireIndexID: `hall-${at}`,
  title: `Hall ${at}`,
  questions: Array.from({ length: sections * questionsEach }, (_, place) => ({
    type: 'binary',
    content: `${place + 1}. Is place ${(place * 7919 + at * 104_729) % 100_003} clean, marked and free?`,
    category: `Aisle ${Math.floor(place / questionsEach)}`,
    answerRequired: true,
  })),
});

interface Measured {
  /**
   * From the start of the first of the requests until the message is gone.
   */
  milliseconds: number;
  /** What the app asked for. */
  requests: string[];
}

/** Notes how long the app says that it downloads audits of teams. It runs in the page. */
const watch = (api: string) => {
  let isSeen = false;
  // Removes the result of the round before, which would end the next wait at once.
  Object.assign(window, { measured: undefined });
  // Forgets earlier requests, so that those found at the end belong to this round.
  performance.clearResourceTimings();
  const observer = new MutationObserver(() => {
    const texts = [...document.querySelectorAll('[role="status"]')].map(({ textContent }) => textContent);
    const isRunning = texts.includes('Downloading...');
    // A missing message means the end only after it has been seen. Before that, the download has
    // not begun.
    if (isSeen && !isRunning) {
      observer.disconnect();
      const wanted = ['audit-members', 'sections-progress', 'all-report-sections'].map((name) => `${api}/${name}/`);
      const requests = performance
        .getEntriesByType('resource')
        .filter(({ name }) => wanted.some((w) => name.includes(w)));
      // The start times and performance.now() count from the same moment, so they can be
      // subtracted. Beginning with the first request leaves out the time the app needs to notice
      // the network.
      const begin = Math.min(...requests.map(({ startTime }) => startTime));
      const measured = { milliseconds: performance.now() - begin, requests: requests.map(({ name }) => name) };
      Object.assign(window, { measured });
    }
    isSeen ||= isRunning;
  });
  observer.observe(document, { subtree: true, childList: true, characterData: true });
};

/** The same requests, as early as each can be sent, with nothing done about the replies. It runs in the page. */
const fetchPlainly = async ({ requests, authorization }: { requests: string[]; authorization: string }) => {
  const get = async (url: string) => (await fetch(url, { headers: { authorization } })).json();
  const isForms = (url: string) => url.includes('all-report-sections');
  // A copy, from which each address is taken out once it is asked for.
  const forms = requests.filter(isForms);
  const begin = performance.now();
  await Promise.all(
    requests
      .filter((url) => !isForms(url))
      .map(async (url) => {
        // The forms wait for this reply, so the script keeps the same chain of two requests and
        // cannot beat the app by sending them side by side.
        await get(url);
        // The forms are asked for by the list of sections, which may come twice.
        const place = forms.indexOf(url.replace('sections-progress', 'all-report-sections'));
        // Taking the address out keeps a second list of the same audit from fetching the same
        // forms again. Addresses of members are not changed by the replacement and find no place
        // here.
        if (place >= 0) await get(forms.splice(place, 1)[0]!);
      }),
  );
  return performance.now() - begin;
};

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const post = (path: string, body: object, headers = {}) =>
    fetch(backend.address + path, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(body),
    }).then((reply) => reply.json());
  const browser = await chromium.launch({ executablePath, args: quietly });
  const page = await openPage(browser);
  let authorization = '';
  // Requests without the header leave the last known value in place. The check-ins below and the
  // plain script need it.
  page.on('request', (request) => (authorization = request.headers().authorization ?? authorization));
  await sendSignIn(page, 'leader@demo.test', backend.address);
  await finishDownload(page);

  // The Canadian format writes the date as year, month and day with hyphens. The time zone is
  // fixed, so the machine's own does not shift the day.
  const today = new Date().toLocaleDateString('en-CA', { timeZone: 'Asia/Jakarta' });
  for (let at = 0; at < audits; at++) {
    const plan = { questionnaire: questionnaire(at), siteID: 'jakarta-cakung', userID: 'bram', members: ['citra'] };
    const { data: schedule } = await post('/_dev/audits', plan);
    const checkIn = {
      scheduleID: schedule.scheduleID,
      date: today,
      type: 'scheduled',
      deviceTimeIn: new Date().toISOString(),
      coordinates: { latitude: -6.1664, longitude: 106.9364 },
    };
    const { data, message } = await post(`${api}/team-audit-checkin`, checkIn, { authorization });
    // An audit without a check-in would leave less to download, so the run stops here.
    if (!data) throw new Error(message);
  }

  const session = await page.context().newCDPSession(page);
  const line = { offline: false, latency: 20, downloadThroughput: bytesPerSecond, uploadThroughput: bytesPerSecond };
  const times = { app: [] as number[], plain: [] as number[] };
  await page.goto(`${backend.address}/home/schedule`);
  await page.getByText('Hall 0').waitFor();
  for (let round = 0; round < rounds; round++) {
    // When the network is back, the list is fetched again, and so is what belongs to it.
    await session.send('Network.emulateNetworkConditions', { ...line, offline: true });
    // The app has to have noticed the loss, or the return of the network would change nothing for
    // it.
    await page.getByText(/Auto Offline Mode/).waitFor();
    // Starts watching while still offline, so that the message cannot come and go unseen.
    await page.evaluate(watch, api);
    await session.send('Network.emulateNetworkConditions', line);
    const measured = await page.waitForFunction(() => (window as { measured?: Measured }).measured);
    const { milliseconds, requests } = (await measured.jsonValue())!;
    times.app.push(milliseconds);
    // The app fetches more when the network is back. The script has the line for itself.
    await page.waitForTimeout(3_000);
    // Runs in the same page, so it shares the address, the browser and the limits of the line with
    // the app.
    times.plain.push(await page.evaluate(fetchPlainly, { requests, authorization }));
  }
  await Promise.all([browser.close(), backend.stop()]);

  // Of five rounds, the second fastest counts for each side.
  const [own, plain] = [typical(times.app), typical(times.plain)];
  console.log(`
Preparing ${audits} audits of teams with ${sections} sections of ${questionsEach} questions at 10 Mbit/s (lower quartiles of ${rounds} times)
  until the phone has them all     ${own.toFixed(0)} ms
  the same requests in a script    ${plain.toFixed(0)} ms
  ratio                            ${(own / plain).toFixed(2)} (at most ${limit})`);
  return own / plain <= limit ? 0 : 1;
});
