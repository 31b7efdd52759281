/*
 * Measures how long the app takes to download and store 50 large questionnaires over a slowed
 * line, and divides it by the time of a bare fetch of the same address in the same page. A probe
 * inside the page notes the press, the closing message and the longest pause. It is set up after
 * the other presses, since it keeps the first one it sees. The ratio decides the result; the pause
 * is just printed.
 */
import { chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { finishDownload, sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';

const questionnaires = 50;
const questionsEach = 100;
/** 10 Mbit/s. */
const bytesPerSecond = 1_250_000;
/** How many times as long as fetching the same bytes and doing nothing with them. */
const limit = 1.3;

/**
 * The number of the shelf differs between the questions of a round, so their texts aren't copies
 * of each other: in round 1, the first question gets 4,726 and the second 12,645.
 */
const questionnaire = (at: number) => ({
  questionnaireID: `round-${at}-1`,
  questionnaireIndexID: `round-${at}`,
  title: `Round ${at}`,
  questions: Array.from({ length: questionsEach }, (_, place) => ({
    type: place % 2 ? 'binary' : 'open',
    content: `${place + 1}. Is shelf ${(place * 7919 + at * 104_729) % 100_003} clean, full and labelled with the right price?`,
    category: `Aisle ${place % 9}`,
    flagLabel: { green: 'Yes', red: 'No' },
    answerRequired: true,
    photos: [],
    videos: [],
    comment: '',
    answer: '',
  })),
});

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Times on the page's own clock, in milliseconds. Zero means that the moment hasn't come yet,
 * which both the ||= below and the wait for the end rely on.
 */
interface Measured {
  pressedAt: number;
  storedAt: number;
  longestPause: number;
}

/** Notes the next press, when its download has ended, and how long the screen ever stood still. It runs in the page. */
const measure = (endText: string) => {
  const measured: Measured = { pressedAt: 0, storedAt: 0, longestPause: 0 };
  (window as { measured?: Measured }).measured = measured;
  // Listening in the capture phase notes the press before the handlers of the button run, so their
  // work is part of the time.
  addEventListener('click', () => (measured.pressedAt ||= performance.now()), true);
  let last = performance.now();
  setInterval(() => {
    const now = performance.now();
    // The timer can't fire while the page's thread is busy, so a late tick shows a pause: ticks at
    // 1,000 and 1,180 count as 180 ms. Even an idle page gives about 20.
    measured.longestPause = Math.max(measured.longestPause, now - last);
    if (document.body.innerText.includes(endText)) measured.storedAt ||= now;
    last = now;
  }, 20);
};

/** Fetches without looking at what comes. It runs in the page. */
const fetchPlainly = async ([url, authorization]: [string, string]) => {
  const begin = performance.now();
  const reply = await fetch(url, { headers: { authorization }, cache: 'no-store' });
  // fetch() resolves with the headers; reading the body to its end makes the time cover the whole
  // download.
  const { byteLength } = await reply.arrayBuffer();
  return { seconds: (performance.now() - begin) / 1000, byteLength };
};

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const browser = await chromium.launch({ executablePath, args: quietly });
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, timezoneId: 'Asia/Jakarta' });
  const page = await context.newPage();
  await sendSignIn(page, undefined, backend.address);
  // The first download has to be over before the new audits are added, so that they are left for
  // the update that is measured.
  await finishDownload(page);
  for (let at = 0; at < questionnaires; at++) {
    await fetch(`${backend.address}/_dev/audits`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ questionnaire: questionnaire(at) }),
    });
  }
  await press(page, 'Check for update');
  await press(page, 'Update');

  const session = await context.newCDPSession(page);
  const line = { offline: false, latency: 20, downloadThroughput: bytesPerSecond, uploadThroughput: bytesPerSecond };
  // The line is slowed after the preparations and stays so for the plain fetch, which therefore
  // has the same conditions as the app.
  await session.send('Network.emulateNetworkConditions', line);
  await page.evaluate(measure, 'Questionnaires updated successfully');
  // The wait starts before the press, because a request sent before anybody waits for it would be
  // missed. Its address and authorization are used again for the plain fetch.
  const download = page.waitForRequest(/questionnaire-id/);
  await press(page, 'OK');
  // Polls until storedAt is no longer zero, and then hands over the whole record.
  const end = await page.waitForFunction(() => {
    const { measured } = window as { measured?: Measured };
    return measured?.storedAt && measured;
  });
  const { pressedAt, storedAt, longestPause } = (await end.jsonValue()) as Measured;
  const seconds = (storedAt - pressedAt) / 1000;

  const request = await download;
  const { authorization = '' } = await request.allHeaders();
  const plain = await page.evaluate(fetchPlainly, [request.url(), authorization] as [string, string]);
  await Promise.all([browser.close(), backend.stop()]);

  const ratio = seconds / plain.seconds;
  console.log(`
Downloading ${questionnaires} questionnaires of ${questionsEach} questions at 10 Mbit/s (${(plain.byteLength / 1e6).toFixed(1)} MB)
  from the press until they are stored   ${seconds.toFixed(1)} s
  fetching the same bytes plainly        ${plain.seconds.toFixed(1)} s
  ratio                                  ${ratio.toFixed(2)} (at most ${limit})
  longest pause of the screen            ${longestPause.toFixed(0)} ms`);
  return ratio <= limit ? 0 : 1;
});
