/*
 * Checks how two tabs of one browser share an audit with two open questions. Before each test the
 * backend gets the questionnaire and the first tab signs in; the second tab comes from the same
 * context, so both have the same storage and session. Control passes from tab to tab through
 * useHere, and what was typed before a handover has to be found after it.
 */
import { type Page } from '@playwright/test';

import { expect, finishDownload, openAudit, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';
import { type ServerReport } from './report-files';

const site = 'Kota Tua';
const questions = ['How is the door?', 'How is the floor?'].map((content) => ({
  type: 'open',
  content,
  photoLimit: 1,
}));
const title = 'Two Tabs';
const questionnaire = { questionnaireID: 'door-1', questionnaireIndexID: 'door', title, questions };

const field = (page: Page, question: string) => page.getByRole('textbox', { name: question });
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * Waits for the notice before it presses, so a test fails here if the tab was never told that
 * another one is open.
 */
async function useHere(page: Page) {
  await expect(page.getByText('Tavelo is open in another tab.')).toBeVisible();
  await press(page, 'Use it here');
}

test.beforeEach(async ({ context, backend, page }) => {
  await context.setGeolocation({ latitude: -6.1352, longitude: 106.8133 });
  await backend.audits({ questionnaire, siteID: 'jakarta-kota-tua' });
  await signIn(page);
});

test('without a network, a tab goes on with what another one has just taken in', async ({
  page: first,
  context,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|CORS|WebSocket connection/);
  // Has to come before the network goes, because the second tab is opened and starts the audit
  // without one.
  await finishDownload(first);
  await context.setOffline(true);
  const second = await context.newPage();
  await second.goto('/home/home-page');
  await useHere(second);
  await openAudit(second, title, 'Check In', site);
  // The first tab loads the audit before anything is typed in the second, so what it shows later
  // can't come from this load.
  await first.goto(second.url());
  const photo = await makePhoto(1600, 1200);
  await chooseFiles(second, () => second.getByTestId('audit-add-from-gallery').click(), [photo]);
  // Nothing waits for a save after this, so the handover itself has to bring the text across.
  await field(second, 'How is the door?').fill('Typed in the last moment');

  await useHere(first);
  await expect(field(first, 'How is the door?')).toHaveValue('Typed in the last moment');
  await expect(first.getByRole('button', { name: 'Image 1', exact: true })).toBeVisible();
});

test('answers of two tabs come together, here and on the server, and nobody is signed out', async ({
  page: first,
  context,
  backend,
}) => {
  await openAudit(first, title, 'Check In', site);
  await field(first, 'How is the door?').fill('First tab');
  const second = await context.newPage();
  await second.goto(first.url());
  await useHere(second);
  await press(second, 'Next');
  await field(second, 'How is the floor?').fill('Second tab');

  // It opens the address that it had.
  await useHere(first);
  await expect(field(first, 'How is the door?')).toHaveValue('First tab');
  await press(first, 'Next');
  await expect(field(first, 'How is the floor?')).toHaveValue('Second tab');
  await press(first, 'Review');
  // Polled, because the answers reach the server some time after they are typed. The order is that
  // of the questions, not of the tabs.
  await expect
    .poll(async () => {
      const { reports } = await backend.state();
      const report = reports.find((one: ServerReport) => one.questionnaireName === title);
      return report.questions.map(({ comment }: { comment: string }) => comment);
    })
    .toEqual(['First tab', 'Second tab']);
});

test('a frozen tab keeps nobody waiting, and undoes nothing when it wakes up', async ({ page: first, context }) => {
  await openAudit(first, title, 'Check In', site);
  await field(first, 'How is the door?').fill('Before');
  await press(first, 'Next');
  const second = await context.newPage();
  await second.goto(first.url());
  await expect(second.getByRole('button', { name: 'Use it here' })).toBeVisible();
  await field(first, 'How is the floor?').fill('Frozen');
  // Not awaited on purpose: the loop blocks the page's only thread for 12 seconds while the second
  // tab takes over and types. The promise settles when the loop ends.
  const frozen = first.evaluate(() => {
    for (const end = Date.now() + 12_000; Date.now() < end;);
  });

  await useHere(second);
  await field(second, 'How is the door?').fill('After');
  await frozen;
  await expect(first.getByRole('button', { name: 'Use it here' })).toBeVisible();
  // After a reload the field can only show what was stored, so this proves that the woken tab
  // didn't write 'Before' over it.
  await second.reload();
  await expect(field(second, 'How is the door?')).toHaveValue('After');
});
