/*
 * Takes the app through an update offer, both the kind that can wait and the forced kind. The
 * backend names the latest version, the settings page brings up the offer, and the dialog is then
 * followed to success, failure or dismissal. The first test also leaves two unsubmitted reports
 * behind, one of them written offline, and looks for both on the server before it restarts the
 * app.
 */
import { type Page } from '@playwright/test';

import { expect, finishDownload, openAudit, signIn, test } from './journey';
import { photoQuestionnaire } from './photo-audit';
import { chooseFiles, makePhoto } from './photos';
import { getFilesOnServer, type ServerReport } from './report-files';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const dialog = (page: Page) => page.getByRole('alertdialog');

/** The settings ask for it, if the home page hasn't yet. */
async function openOffer(page: Page) {
  await page.goto('/settings');
  await expect(button(page, 'Update')).toBeVisible();
}

/**
 * Leaves the report begun but not submitted. The wait for the thumbnail comes before the way home,
 * or the page could be left while the photo is still being taken in.
 */
async function answer(page: Page, title: string) {
  await openAudit(page, title);
  await page.getByRole('textbox').first().fill('Fine');
  const photo = await makePhoto(400, 300);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await expect(button(page, 'Image 1')).toBeVisible();
  await page.goto('/home/home-page');
}

test('before an update every report reaches the server, and then the new app starts', async ({
  page,
  context,
  backend,
}) => {
  const titles = ['Begun Online', 'Begun Offline'];
  for (const title of titles) await backend.audits({ questionnaire: photoQuestionnaire(title, 1) });
  await signIn(page);
  // The second audit is opened without a network, so its download has to be complete by then.
  await finishDownload(page);
  await answer(page, titles[0]!);
  await context.setOffline(true);
  await answer(page, titles[1]!);
  await context.setOffline(false);

  await backend.appUpdate({ latestVersion: '2.0.0' });
  // A list with another file in it stands for a newer build. The test below leaves this out, and
  // there the update fails.
  await page.route('/app-files.json', (route) => route.fulfill({ json: ['/_expo/another.js'] }));
  // Refuses a single PUT, so the first try ends in "Sync Failed!" and the retry gets through.
  await backend.faults({ method: 'PUT', path: '/v1.0/reports/*', status: 400, times: 1 });
  await openOffer(page);
  await button(page, 'Update').click();
  await expect(page.getByText('Sync Failed!')).toBeVisible();
  await button(page, 'Retry').click();
  await button(page, 'Update').click();
  await expect(page.getByText('In-App Update Successful!')).toBeVisible();
  const state = await backend.state();
  for (const title of titles) {
    const reports = state.reports.filter((report: ServerReport) => report.questionnaireName === title);
    // The array must match in length too: a report sent twice would fail here as well as a missing
    // one.
    expect(reports).toMatchObject([{ questions: [{ comment: 'Fine' }] }]);
    expect(getFilesOnServer(state, reports[0])).toEqual([expect.objectContaining({ checksum: expect.any(String) })]);
  }

  await backend.appUpdate({ latestVersion: '1.0.0' });
  // The wait starts before the press, since a quick restart could finish loading before anyone
  // listened.
  const loaded = page.waitForEvent('load');
  await button(page, 'Restart').click();
  await loaded;
  await expect(page.getByText('App Ver.')).toBeVisible();
});

test('a forced update stays until it is made or fails, another one can wait', async ({ page, backend }) => {
  await signIn(page);
  await backend.appUpdate({ latestVersion: '2.0.0', isForced: true });
  await openOffer(page);
  // Neither Escape nor a Later button gets rid of a forced update. Later only turns up once the
  // update has failed.
  await page.keyboard.press('Escape');
  await expect(button(page, 'Later')).toBeHidden();
  await expect(dialog(page)).toBeVisible();
  // The server has no newer build.
  await button(page, 'Update').click();
  await expect(page.getByText('In-App Update Failed!')).toBeVisible();
  await button(page, 'Later').click();
  await expect(dialog(page)).toBeHidden();

  await backend.appUpdate({ latestVersion: '2.0.0' });
  await page.reload();
  await button(page, 'Later').click();
  await expect(dialog(page)).toBeHidden();
  // Polled, because the dialog may close before the server has noted the dismissal. After the
  // reload the offer is then only a button, not a dialog.
  await expect.poll(async () => (await backend.state()).dismissedUpdates.length).toBe(1);
  await page.reload();
  await expect(button(page, 'Update Available')).toBeVisible();
  await expect(dialog(page)).toBeHidden();
});
