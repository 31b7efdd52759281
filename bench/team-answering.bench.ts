/*
 * Compares how long answering takes in a section of a team's audit and in an audit of one person,
 * with the same questions in both. Two pages are signed in as different people and checked in, and
 * then take turns of 20 questions each. Each action is judged by itself on its lower quartile, and
 * one ratio above the limit makes the result 1.
 */
import { chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { type Question } from '../src/domain/question';
import { actions, answer, noTimes } from './answer';
import { button, openPage } from './audit-pages';
import { show, slowDown, typical } from './stopwatch';

const slowdown = 4;
const title = 'Warehouse Round';
const sectionName = 'Racking';
const turns = 4;
const questionsOfTurn = 20;
/** How many times as long an action may take with the lobby beneath. */
const limit = 1.1;

/**
 * Makes 80 questions, choices at even places and open ones at odd places, so each turn has ten of
 * each. Spreading false adds nothing, which leaves open questions without choices.
 */
const questions = Array.from({ length: turns * questionsOfTurn }, (_, place) => ({
  type: place % 2 ? 'open' : 'multiple-choice',
  content: `Rack ${place + 1}: how does it look?`,
  category: sectionName,
  answerRequired: true,
  ...(place % 2 === 0 && { multipleChoices: ['Tidy', 'Crooked', 'Damaged'] }),
})) as Question[];

/** As a person who finds the audit in the list. */
async function checkIn(page: Page, address: string, email: string): Promise<void> {
  await sendSignIn(page, email, address);
  await page.getByText('SCHEDULES').click();
  await page.getByPlaceholder('Search by questionnaire or location').fill(title);
  // The text appears once the search has left a single schedule, so the press below cannot hit
  // another.
  await page.getByText('All Schedules (1)').waitFor();
  await page.getByText(title).click();
  await button(page, 'Check In').click();
}

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const questionnaire = { questionnaireID: 'round-1', questionnaireIndexID: 'round', title, questions };
  // The same questionnaire twice: once for one person, once for a leader with a member.
  for (const people of [{ userID: 'ayu' }, { userID: 'bram', members: ['citra'] }]) {
    await fetch(`${backend.address}/_dev/audits`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ questionnaire, siteID: 'jakarta-cakung', ...people }),
    });
  }
  const browser = await chromium.launch({ executablePath, args: quietly });
  const atSite = { latitude: -6.1664, longitude: 106.9364 };
  const pages = { single: await openPage(browser, atSite), team: await openPage(browser, atSite) };
  await checkIn(pages.single, backend.address, 'auditor@demo.test');
  await checkIn(pages.team, backend.address, 'leader@demo.test');
  // In the team's audit a section has to be chosen and checked in to before its questions can be
  // answered.
  await pages.team.getByRole('button', { name: sectionName }).click();
  await button(pages.team, 'Check In').click();

  const times = { single: noTimes(), team: noTimes() };
  for (let turn = 0; turn < turns; turn++) {
    for (const name of ['single', 'team'] as const) {
      await pages[name].bringToFront();
      // Just the page whose turn it is gets slowed, and it is set back afterwards, so the waiting
      // page does not run at a quarter of the speed.
      await slowDown(pages[name], slowdown);
      // Turns begin at 0, 20, 40 and 60. Both pages get the same questions, so their times differ
      // by the page and not by the content.
      const from = turn * questionsOfTurn;
      await answer(pages[name], questions, from, from + questionsOfTurn, times[name]);
      await slowDown(pages[name], 1);
    }
  }
  await Promise.all([browser.close(), backend.stop()]);

  console.log(`
Answering ${questions.length} questions, the processor slowed ${slowdown} times (lower quartiles, taking turns)
                                 a section  a single audit`);
  const verdicts = actions.map(({ action, name }) => {
    const [own, other] = [typical(times.team[action]), typical(times.single[action])];
    const ratio = own / other;
    console.log(`  ${name.padEnd(30)}${show(own)}${show(other)}   ratio ${ratio.toFixed(2)} (at most ${limit})`);
    return ratio <= limit;
  });
  // The verdicts are gathered before they are judged, so each action is printed even when an
  // earlier one has failed.
  return verdicts.every(Boolean) ? 0 : 1;
});
