/*
 * Measures how long a press on an audit takes to bring up its start sheet, in a short list, a long
 * one, and a long one with finished reports waiting on the phone. Three phones are prepared one
 * after another, each with its own context and back end. Then every round opens and closes the
 * sheet once on each of them, so that a slow spell of the machine touches all three. The typical
 * times are compared in two steps, and both ratios must keep within the limit.
 */
import { type Browser, type BrowserContext, chromium, type Page } from '@playwright/test';

import { type RunningBackend, startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { finishDownload, sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { addStopwatch, click, show, slowDown, timed, typical } from './stopwatch';

const slowdown = 4;
const rounds = 25;
/**
 * Also the number of audits added to the large lists, as each of them is ended once to leave a
 * report.
 */
const waitingReports = 30;
/** How many times as long as in the short list a press may take. */
const limit = 1.2;

/** Each answered already, so that its audit can end at once. */
const questionnaires = Array.from({ length: waitingReports }, (_, at) => ({
  questionnaireID: `round-${at}-1`,
  questionnaireIndexID: `round-${at}`,
  title: `Round ${at}.`,
  questions: Array.from({ length: 100 }, (_, place) => ({
    type: 'binary',
    content: `Is shelf ${place + 1} full?`,
    answer: 'green-flag',
  })),
}));

/**
 * What one phone needs through all rounds. The context is kept to cut its network, the back end to
 * stop it, and the times grow by one each round.
 */
interface Phone {
  page: Page;
  context: BrowserContext;
  backend: RunningBackend;
  times: number[];
}

const post = ({ address }: RunningBackend, route: string, body: object) =>
  fetch(`${address}/_dev/${route}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** A phone that shows today's audits, each with a back end of its own. */
async function openList(browser: Browser, web: string, scenario: string): Promise<Phone> {
  const backend = await startBackend({ web, data: `.data/bench-${scenario}.json`, fresh: true });
  await post(backend, 'reset', { scenario });
  // Both large phones get these audits, though only one of them ends them. So the two lists differ
  // by the waiting reports.
  if (scenario === 'large') {
    for (const questionnaire of questionnaires) await post(backend, 'audits', { questionnaire });
  }
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation: { latitude: -6.2146, longitude: 106.8183 },
  });
  const page = await context.newPage();
  // Goes in before the sign-in loads the app, so that it is there from the first page on.
  await addStopwatch(page);
  await sendSignIn(page, undefined, backend.address);
  await finishDownload(page);
  return { page, context, backend, times: [] };
}

/** Begins and ends audits without a network: their reports wait on the phone. */
async function leaveReports({ page, context }: Phone): Promise<void> {
  const search = page.getByPlaceholder('Search by questionnaire or location');
  // Only now, after the sign-in and the download, can the phone do without the network.
  await context.setOffline(true);
  for (const { title } of questionnaires) {
    await search.fill(title);
    // Waits until the search has left one audit, so that the next press can't hit another. The
    // full stop in the titles matters here: "Round 1." doesn't match "Round 10.".
    await page.getByText('All Schedules (1)').waitFor();
    await page.getByText(title).click();
    await button(page, 'Check In').click();
    await page.getByTestId('questionnaire-preview-btn').click();
    await button(page, 'Review Report').click();
    await button(page, 'Check Out').click();
    await button(page, 'Return to Home').click();
  }
  // The list keeps what was searched for.
  await search.fill('');
  await page.getByText(questionnaires[0]!.title).waitFor();
  await context.setOffline(false);
}

async function openSheet({ page, times }: Phone): Promise<void> {
  await page.bringToFront();
  // Slowed only for the measured press; closing the sheet runs at full speed again.
  await slowDown(page, slowdown);
  const row = page.getByRole('button').filter({ hasText: 'Not Started' }).first();
  times.push(await timed(page, { is: 'shown', text: 'Check In' }, () => click(page, row)));
  await slowDown(page, 1);
  await button(page, 'Close').click();
  // The sheet must be gone before the next round, which would otherwise find "Check In" on the
  // screen before its press.
  await button(page, 'Check In').waitFor({ state: 'detached' });
}

runScript(async () => {
  const executablePath = await provideChromium();
  const web = await builtApp();
  const browser = await chromium.launch({ executablePath, args: quietly });
  const short = await openList(browser, web, 'default');
  const long = await openList(browser, web, 'large');
  const waiting = await openList(browser, web, 'large');
  await leaveReports(waiting);
  // Their rows come first.
  await waiting.page.getByText('Pending Upload').first().hover();
  // The wheel acts where the mouse is, hence the hover before it. 120 for each of 30 reports
  // scrolls by 3,600 pixels, towards the audits not yet started.
  await waiting.page.mouse.wheel(0, 120 * waitingReports);

  const phones = [short, long, waiting];
  for (let round = 0; round < rounds; round++) {
    for (const phone of phones) await openSheet(phone);
  }
  await browser.close();
  await Promise.all(phones.map(({ backend }) => backend.stop()));

  // The order is that of the phones array, so the three names depend on it.
  const [ofShort, ofLong, withReports] = phones.map(({ times }) => typical(times)) as [number, number, number];
  // Each step is compared with the one before, so that the second ratio shows the waiting reports
  // alone. Times of 20, 22 and 25 ms give 1.10 and 1.14 and pass, although 25 is 1.25 times 20.
  const shares = [ofLong / ofShort, withReports / ofLong];
  console.log(`
From a press on an audit to its start sheet, the processor slowed ${slowdown} times (lower quartiles, taking turns)
  among some 20 audits                    ${show(ofShort)}
  among 330                               ${show(ofLong)}  ${shares[0]!.toFixed(2)} times as long
  among 330, with ${waitingReports} reports that wait    ${show(withReports)}  ${shares[1]!.toFixed(2)} times as long
  the limit is ${limit}`);
  return shares.every((share) => share <= limit) ? 0 : 1;
});
