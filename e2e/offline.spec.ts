import { expect, openAudit, signIn, test } from './journey';

const title = 'Cellar Round';
const questions = ['Is the light on?', 'Is the floor dry?'].map((content) => ({
  type: 'binary',
  content,
  flagLabel: { green: 'Yes', red: 'No' },
  answerRequired: true,
}));
const questionnaire = { questionnaireID: 'cellar-1', questionnaireIndexID: 'cellar', title, questions };

test('once the download has ended, the app opens without a network, and an audit is begun and answered', async ({
  page,
  context,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED|WebSocket connection/);
  await backend.audits({ questionnaire });
  await signIn(page);
  await expect(page.getByText('Questionnaires updated successfully')).toBeVisible();
  // A browser drops what it only cached when it needs the room.
  const browser = await context.newCDPSession(page);
  await browser.send('Network.clearBrowserCache');
  await browser.detach();
  await context.setOffline(true);
  await page.reload();

  await openAudit(page, title);
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: 'No' }).click();
  await page.getByPlaceholder('Comment').fill('Wet near the stairs');
  await expect(page.getByText('2/2')).toBeVisible();

  await page.goto('/home/home-page');
  await openAudit(page, title, 'Continue');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await expect(page.getByPlaceholder('Comment')).toHaveValue('Wet near the stairs');
});
