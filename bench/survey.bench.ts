/*
 * Measures whether asking the back end for a survey delays the way from a submitted audit to the
 * list of schedules. Ten audits are submitted one after another, in turns with the survey request
 * answered at once in the browser and with the request left to the back end, whose replies are
 * held. The lower quartiles of both kinds are compared, and the result is 1 when the ratio passes
 * the limit.
 */
import { chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { addStopwatch, click, show, timed, typical } from './stopwatch';

const rounds = 5;
const replyMs = 300;
/** As long as anybody looks at what was submitted. */
const lookMs = 1_000;
/** How many times as long as without a survey the way to the schedules may take. */
const limit = 1.1;

/**
 * Two audits for each round, one of each kind. The full stop keeps a title from being part of a
 * longer one: "Round 1" would be found in "Round 10", "Round 1." is not.
 */
const titles = Array.from({ length: 2 * rounds }, (_, at) => `Round ${at}.`);
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const post = (route: string, body: object) =>
    fetch(`${backend.address}/_dev/${route}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  const questions = [{ type: 'binary', answer: 'green-flag', content: 'Is the door closed?' }];
  for (const title of titles) {
    const questionnaire = { questionnaireID: `${title}1`, questionnaireIndexID: title, title, questions };
    await post('audits', { questionnaire, siteID: 'jakarta-sudirman' });
  }

  const browser = await chromium.launch({ executablePath, args: quietly });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    timezoneId: 'Asia/Jakarta',
    permissions: ['geolocation'],
    geolocation: { latitude: -6.2146, longitude: 106.8183 },
  });
  const page = await context.newPage();
  // Has to come before the sign-in, as the stopwatch is installed with the next document.
  await addStopwatch(page);
  await sendSignIn(page, undefined, backend.address);
  await page.getByText('Schedules', { exact: true }).click();
  // Set after the sign-in, so that the preparation does not wait for held replies.
  await post('faults', { method: '*', path: '/v1.0/*', delayMs: replyMs });

  const times: Record<'asked' | 'not asked', number[]> = { asked: [], 'not asked': [] };
  const question = '**/v1.0/nps/triggerNps';
  for (const [place, title] of titles.entries()) {
    // Places 0, 2, 4 and so on are not asked, the odd ones are. Taking turns spreads a slow spell
    // of the machine over both kinds.
    const kind = place % 2 ? 'asked' : 'not asked';
    // The empty reply comes from the test driver, so it is not held for 300 ms.
    if (kind === 'not asked') await page.route(question, (route) => route.fulfill({ json: { data: {} } }));
    await page.getByPlaceholder('Search by questionnaire or location').fill(title);
    // Waits until the search has reached the address before a result is pressed.
    await page.waitForURL((url) => url.searchParams.get('search') === title);
    await page.getByRole('button', { name: title }).first().click();
    await button(page, 'Check In').click();
    await button(page, 'Review').click();
    await button(page, 'Submit').click();
    await button(page, 'Yes').click();
    await page.getByText('Report Submitted!').waitFor();
    await page.waitForTimeout(lookMs);
    // The list lies beneath, and changes when the finished audit is fetched.
    const list = { is: 'shown', text: 'Completed' } as const;
    times[kind].push(await timed(page, list, () => click(page, button(page, 'Got It!'))));
    // Leaves the request to the back end again for the next audit. Where no route was set, it does
    // nothing.
    await page.unroute(question);
  }
  await Promise.all([browser.close(), backend.stop()]);

  // Of five times the lower quartile is the second smallest, as 5 / 4 is rounded down to index 1.
  const [without, withSurvey] = [typical(times['not asked']), typical(times.asked)];
  const ratio = withSurvey / without;
  console.log(`
From "Got It!" to the schedules, with replies held for ${replyMs} ms
  when nobody asks for a survey   ${show(without)}
  when the back end is asked      ${show(withSurvey)}
  ratio                           ${ratio.toFixed(2)} (at most ${limit})`);
  return ratio <= limit ? 0 : 1;
});
