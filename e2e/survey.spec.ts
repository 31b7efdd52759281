/*
 * Answers the survey that can follow a submitted report or a resolved issue, and checks that it
 * leads the person back to the place they came from. Before each test the backend gets a short
 * audit and a survey; finishing the audit, or resolving an issue as another user, then brings the
 * survey up. The state of the backend shows which answers were really sent. Delay and lost network
 * must not hold the person up.
 */
import { type Page } from '@playwright/test';

import { expect, openAudit, signIn, test } from './journey';
import { submit } from './last-steps';

test.describe.configure({ timeout: 120_000 });

/**
 * The name must match exactly, or '3' would also find any button with a 3 somewhere in its name.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const score = (page: Page) => page.getByText('How likely are you to recommend Tavelo to a colleague?');
const opinion = (page: Page) => page.getByPlaceholder('Enter your opinion here');

const questionnaire = {
  questionnaireID: 'round-1',
  questionnaireIndexID: 'round',
  title: 'Short Round',
  questions: [{ type: 'open', content: 'How is it?' }],
};

/** To the press that ends it. */
async function finishAudit(page: Page) {
  // Needs the audit that beforeEach gives to the backend. It stops with the success message open,
  // so each test presses 'Got It!' itself.
  await signIn(page);
  await openAudit(page, questionnaire.title);
  await page.getByRole('textbox', { name: 'How is it?' }).fill('Fine');
  await button(page, 'Review').click();
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
}

test.beforeEach(async ({ backend }) => {
  await backend.audits({ questionnaire });
  await backend.survey('ayu');
});

test('a survey has the follow-ups of the last score, and ends where the person was', async ({ page, backend }) => {
  await finishAudit(page);
  await button(page, 'Got It!').click();
  await button(page, 'Next').click();
  await expect(page.getByText('Choose at least one answer')).toBeVisible();
  // A low score first, to get a follow-up with checkboxes. Two steps back from '3 of 5' lead to
  // the score again, where 9 takes its place and brings another follow-up.
  await button(page, '3').click();
  await button(page, 'Next').click();
  await page.getByRole('checkbox', { name: 'Slow lists' }).click();
  await button(page, 'Next').click();
  await expect(page.getByText('3 of 5')).toBeVisible();
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await button(page, '9').click();
  await button(page, 'Next').click();
  await opinion(page).fill('It is quick');
  await button(page, 'Next').click();
  await page.getByPlaceholder('Enter description').fill('All of it');
  await button(page, 'Next').click();
  await opinion(page).fill('No');
  await button(page, 'Submit').click();
  await expect(page.getByText('Feedback received!')).toBeVisible();
  await expect(page).toHaveURL(/home\/schedule/);
  const { surveyReports } = await backend.state();
  // Exactly one report with these four answers: '3' and 'Slow lists' must be gone. The follow-up
  // to the 9 was answered second but stands last, and its id carries the range, 0_1_9-10.
  expect(surveyReports).toEqual([
    expect.objectContaining({
      gtmTracking: 'Report Submission (Single Audit)',
      responseDetails: [
        { questionId: '0_1', answer: ['9'], questionText: expect.any(String) },
        { questionId: '1_1', answer: ['All of it'], questionText: expect.any(String) },
        { questionId: '2_1', answer: ['No'], questionText: expect.any(String) },
        { questionId: '0_1_9-10', answer: ['It is quick'], questionText: expect.any(String) },
      ],
    }),
  ]);
});

test('after an issue is resolved, the survey ends on that issue', async ({ page, backend }) => {
  // On a screen this small the toast and the survey have little room beside each other.
  await page.setViewportSize({ width: 320, height: 568 });
  await backend.survey('bram');
  await signIn(page, 'leader@demo.test');
  await page.getByText('Issues', { exact: true }).first().click();
  await page.getByRole('button', { name: /JC-13/ }).click();
  await button(page, 'Resolve This Issue').click();
  await button(page, 'Resolve').click();
  await expect(score(page)).toBeVisible();
  await expect(page.getByText('Issue resolved successfully')).toBeVisible();
  // The toast lies over none of its buttons.
  await button(page, 'Next').click({ timeout: 3_000 });
  // The message is the proof that the press reached the survey, since no score has been chosen.
  await expect(page.getByText('Choose at least one answer')).toBeVisible();
  // The toast has one, too.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Close' }).click();
  await expect(button(page, 'Issue Resolved')).toBeVisible();
  await expect(page).toHaveURL(/issues\/details/);
});

test('nobody waits for a survey that is late or refused', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/status of 500/);
  // The answer takes 20 seconds, but the schedule must be there within 6. An app that waited for
  // the survey would fail on that limit.
  await backend.faults({ method: 'POST', path: '/v1.0/nps/triggerNps', delayMs: 20_000, times: 1 });
  await finishAudit(page);
  await button(page, 'Got It!').click();
  await expect(page).toHaveURL(/home\/schedule/, { timeout: 6_000 });
  await expect(score(page)).toBeHidden();
});

test('without a network a survey keeps its answers, and closes at once', async ({ page, context, backend }) => {
  await finishAudit(page);
  await button(page, 'Got It!').click();
  await button(page, '7').click();
  // The survey is already open with its score chosen, so the remaining steps and follow-ups must
  // work without the backend.
  await context.setOffline(true);
  await button(page, 'Next').click();
  await opinion(page).fill('A map');
  await button(page, 'Next').click();
  await page.getByRole('checkbox', { name: 'Issues' }).click();
  await button(page, 'Next').click();
  await opinion(page).fill('No');
  await button(page, 'Submit').click();
  await button(page, 'OK').click();
  // The failed sending must not empty the field: the last answer is still there after OK.
  await expect(opinion(page)).toHaveValue('No');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Close' }).click();
  await expect(page).toHaveURL(/home\/schedule/);
  await context.setOffline(false);
  const getReports = async () => (await backend.state()).surveyReports;
  // Polled, because the report arrives some time after the network is back. It has to be a single
  // one, marked as dismissed, as the person closed the survey.
  await expect.poll(getReports).toEqual([expect.objectContaining({ actionType: 'dismissed' })]);
});
