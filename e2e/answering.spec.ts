/*
 * Fills in audits in the browser and checks what outlasts a reload, a lost network, a change of
 * person and a new version of the questions. Each test seeds the backend with its audits before
 * signing in, then opens one by the shared title. The ten questions are one fixed list that the
 * first test answers from top to bottom, so a question added or moved needs the same change there.
 */
import { type Page } from '@playwright/test';

import { expect, openAudit, signIn, test } from './journey';

const title = 'Evening Round';
/**
 * The order counts beyond the first test: another one answers the door question as the first on
 * the page, and the last one cuts it off and expects the floor as number 1. `answerRequired` is
 * spread in first, so a question could still set its own value.
 */
const questions = [
  { type: 'binary', content: 'Is the door closed?', flagLabel: { green: 'Closed', red: 'Open' } },
  {
    type: 'binary-with-red-flag',
    content: 'How clean is the floor?',
    flagLabel: { green: 'Clean', yellow: 'Dusty', red: 'Dirty' },
  },
  { type: 'score', content: 'How friendly is the team?', score: 5 },
  { type: 'multiple-choice', content: 'Which till is open?', multipleChoices: ['Left', 'Right'] },
  {
    type: 'multiple-choice-score',
    content: 'How long is the queue?',
    multipleChoiceScore: [
      { label: 'Short', score: 5, flag: 'green' },
      { label: 'Long', score: 0, flag: 'red' },
    ],
  },
  {
    type: 'range-flag',
    content: 'How cold is the fridge?',
    minRange: -10,
    maxRange: 10,
    rangeOptions: [{ rangeFrom: -10, rangeTo: 10, flag: 'green' }],
  },
  {
    type: 'checklist',
    content: 'What is in the window?',
    checklistsV2: [{ label: 'Poster' }, { label: 'Price list' }],
  },
  { type: 'number', content: 'How many people are here?' },
  { type: 'date-time', content: 'When was the last delivery?' },
  { type: 'open', content: 'What else did you see?' },
].map((question) => ({ answerRequired: true, ...question }));
/**
 * A newer version keeps `questionnaireIndexID` and changes `questionnaireID`, as the last test
 * does with 'evening-2'.
 */
const questionnaire = { questionnaireID: 'evening-1', questionnaireIndexID: 'evening', title, questions };

const next = (page: Page) => page.getByRole('button', { name: 'Next', exact: true }).click();
const goHome = (page: Page) => page.goto('/home/home-page');

/**
 * Ends on the login page, so that a `signIn` right after it doesn't start while the session is
 * still closing.
 */
async function signOut(page: Page) {
  await goHome(page);
  await page.getByRole('button', { name: /log ?out/i }).click();
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: /yes|log ?out/i })
    .click();
  await expect(page.getByRole('button', { name: 'Login', exact: true })).toBeVisible();
}

test('every type of question is answered, and a reload in the middle loses nothing', async ({ page, backend }) => {
  await backend.audits({ questionnaire });
  await signIn(page);
  await openAudit(page, title);

  for (const choice of ['Closed', 'Clean']) {
    await page.getByRole('button', { name: choice }).click();
    await next(page);
  }
  // The number itself lets the press through to the slider.
  await page.getByText('2', { exact: true }).click({ force: true });
  // Checked before the keyboard takes over, because End would hide a press that had changed
  // nothing.
  await expect(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '2');
  await page.getByRole('slider').focus();
  await page.keyboard.press('End');
  await next(page);
  for (const choice of ['Right', 'Short']) {
    await page.getByRole('button', { name: choice }).click();
    await next(page);
  }
  const field = (question: string) => page.getByRole('textbox', { name: question });
  // Negative and with a decimal, yet inside the range from -10 to 10.
  await field('How cold is the fridge?').fill('-0.5');
  await next(page);
  await page.getByRole('checkbox', { name: 'Poster' }).click();
  await page.getByRole('checkbox', { name: 'Price list' }).click();
  await next(page);
  await field('How many people are here?').fill('12');
  await next(page);
  await field('When was the last delivery?').fill('21-12-2026');
  await next(page);
  // Typed key by key, 19 characters at 20 ms each, and followed at once by the reload. Nobody
  // presses Next here, so the text has to be kept without leaving the question.
  await field('What else did you see?').pressSequentially('A queue at the till', { delay: 20 });
  await page.reload();

  // All ten count, including the last one that was never confirmed with Next.
  await expect(page.getByText('10/10')).toBeVisible();
  await page.getByRole('button', { name: 'Questions List' }).click();
  await page.getByRole('tab', { name: /^Answered/ }).click();
  await expect(page.getByText('A queue at the till')).toBeVisible();
});

test('what opens from a question opens without a network, once the audit was there', async ({
  page,
  context,
  backend,
}) => {
  // One question is enough for both sheets: its type brings the date picker, its `photoLimit` the
  // camera.
  const day = { type: 'date-time', content: 'When was the last delivery?', photoLimit: 1 };
  await backend.audits({ questionnaire: { ...questionnaire, questions: [day] } });
  await signIn(page);
  await openAudit(page, title);
  // A set, since the same script can be listed more than once among the loaded resources.
  const countSheetScripts = () =>
    page.evaluate(() => {
      const names = performance.getEntriesByType('resource').map(({ name }) => name);
      return new Set(names.filter((name) => name.includes('/sheets-'))).size;
    });
  // Going offline any earlier could leave a sheet's script unloaded, and the presses below would
  // then open nothing.
  await expect.poll(countSheetScripts).toBe(2);
  await context.setOffline(true);

  await page.getByRole('button', { name: 'Date Picker' }).click();
  await page.getByTestId('sheet-close-icon').click();
  await page.getByTestId('audit-camera').click();
  await expect(page.getByRole('dialog', { name: 'Camera' }).getByRole('button').first()).toBeVisible();
});

test("one person's unsent answers wait for that person", async ({ page, backend }) => {
  await backend.audits({ questionnaire });
  // The same questionnaire for a second person, so that both find an audit under the same title in
  // the same browser.
  await backend.audits({ questionnaire, userID: 'citra', siteID: 'jakarta-sudirman' });
  await signIn(page);
  await openAudit(page, title);
  // The server hears nothing of the answer.
  await backend.faults({ method: 'PUT', path: '/v1.0/reports/*', status: 500 });
  await page.getByRole('button', { name: 'Red Flag Open', exact: true }).click();
  await page.getByRole('textbox', { name: 'Comment' }).fill('The lock is broken');
  await signOut(page);

  await signIn(page, 'member@demo.test');
  await openAudit(page, title);
  // An empty field shows that the first person's comment, still on this phone, isn't offered to
  // the second.
  await expect(page.getByRole('textbox', { name: 'Comment' })).toHaveValue('');
  await signOut(page);

  await backend.endFaults();
  await signIn(page);
  await openAudit(page, title, 'Continue');
  // Every PUT of a report was answered with 500 until the faults ended, so this text can only come
  // from the phone.
  await expect(page.getByRole('textbox', { name: 'Comment' })).toHaveValue('The lock is broken');
});

test('a new version is offered and begun anew, and Back leads to the schedule', async ({ page, backend }) => {
  await backend.audits({ questionnaire });
  await signIn(page);
  await openAudit(page, title);
  await page.getByRole('button', { name: 'Closed' }).click();
  // Without the door question the floor moves up from second to first, which is how the heading
  // below tells the new version from the old.
  const newer = { ...questionnaire, questionnaireID: 'evening-2', questions: questions.slice(1) };
  await backend.audits({ questionnaire: newer });
  await page.reload();

  await page.getByRole('alertdialog').getByRole('button', { name: 'Redo' }).click();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await expect(page.getByRole('heading', { name: '1. How clean is the floor?' })).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveURL(/home\/schedule/);
});
