/*
 * Walks through adding an issue, at a site or a generic one, and disturbs it on the way: uploads
 * that fail, a refusal, a lost reply, a slow reply, a broken picture and reloads at bad moments.
 * Each test signs in and opens the form through the same helper, fills it, and then sets faults on
 * the backend or changes the browser just before the step they should hit. The outcome is read
 * from the form, from its messages or from the list of issues.
 */
import { type Page } from '@playwright/test';

import { expect, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';

/**
 * With a string the whole name must match, so "Image 1" doesn't find "Image 10". A regular
 * expression ignores the exact option and sets its own bounds.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

async function choose(page: Page, field: string, value: string) {
  // Only the start of the name counts, so the button is found whatever follows its label, and
  // "Assigned Department" isn't mistaken for "Reporter Department". The label goes into the
  // pattern as it is and must hold no special characters.
  await button(page, new RegExp(`^${field}`)).click();
  // The name may be part of a longer one here, and the first match is taken if several options
  // contain the value.
  await page.getByRole('dialog').getByRole('button', { name: value }).first().click();
}

async function begin(page: Page, kind: string) {
  await signIn(page, 'leader@demo.test');
  await button(page, 'Add New').click();
  await button(page, kind).click();
  await expect(page).toHaveURL(/issues\/create/);
}

/** The newest issue in the list, with what is written on it. */
async function openNewest(page: Page, text: string) {
  await page.getByText('Issues', { exact: true }).first().click();
  await button(page, new RegExp(text)).click();
  await expect(page).toHaveURL(/issues\/details/);
}

test('an issue at a site goes out when all its files have arrived', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/500/);
  await begin(page, 'New Operational Issue');
  await page.getByRole('textbox', { name: 'Question/Title' }).fill('The sunshade over the door is torn');
  await choose(page, 'Category', 'Shop Floor');
  await choose(page, 'Site', 'Café Sudirman');
  await choose(page, 'Assigned Department', 'Operations');
  await choose(page, 'Reporter Department', 'Operations');
  await choose(page, 'Assigned User', 'Ayu Lestari');

  // Three files follow and one request fails. The locator for the failed upload below tolerates a
  // single match, so a second failure would break the test too.
  await backend.faults({ method: 'POST', path: '/v1.0/miscellaneous/*', times: 1, status: 500 });
  const photos = [await makePhoto(400, 300), await makePhoto(300, 400)];
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), photos);
  const offer = { name: 'Offer.pdf', mimeType: 'application/pdf', buffer: Buffer.from('An offer') };
  await chooseFiles(page, () => page.getByTestId('audit-add-document').click(), [offer]);
  const failed = button(page, /Upload Failed$/);
  await expect(failed).toBeVisible();
  await expect(button(page, 'Add Issue')).toBeDisabled();
  await failed.click();
  await button(page, 'Retry').click();
  // The click waits until the button is enabled, which it is not while an upload counts as failed.
  // It therefore goes through after the retry has succeeded.
  await button(page, 'Add Issue').click();
  await expect(page.getByText('Issue created successfully')).toBeVisible();

  await openNewest(page, 'sunshade');
  await expect(button(page, 'Document 1')).toBeVisible();
  await button(page, 'Image 2').click();
  const picture = page.getByRole('dialog').locator('img').last();
  // The natural width stays 0 until the picture is loaded and decoded, so a visible but broken
  // image would not pass.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
});

test('a generic issue that is refused stays as it was typed, also through a reload', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/400/);
  await begin(page, 'New Generic Issue');
  const summary = page.getByRole('textbox', { name: 'Summary' });
  await summary.fill('Gloves for the night shift');
  await choose(page, 'Category', 'Expense');
  const photo = await makePhoto(400, 300);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await expect(button(page, 'Image 1')).toBeVisible();
  // Set after the photo is shown, and for one request: the first press of the button is refused,
  // the second one after the reload is accepted with the same text and photo.
  await backend.faults({
    method: 'POST',
    path: '/v1.0/issues/issues/create/v2',
    times: 1,
    status: 400,
    message: 'Full',
  });
  await button(page, 'Add Issue').click();
  await expect(page.getByText('Full', { exact: true })).toBeVisible();

  await page.reload();
  await expect(summary).toHaveValue('Gloves for the night shift');
  await expect(button(page, 'Image 1')).toBeVisible();
  await button(page, 'Add Issue').click();
  await expect(page.getByText('Issue created successfully')).toBeVisible();
  await openNewest(page, 'night shift');
  await expect(button(page, 'Image 1')).toBeVisible();
});

test.describe('before all of the app is on the device', () => {
  test.use({ serviceWorkers: 'block' });

  test('the camera of a new issue opens without a network', async ({ page, context }) => {
    // The wait begins before the page is opened, because the response may arrive while the helper
    // is still signing in.
    const sheets = page.waitForResponse(/\/sheets-[^/]+$/);
    await begin(page, 'New Generic Issue');
    // A response is reported as soon as its headers are there. Going offline before its body has
    // arrived would cut the download short.
    await (await sheets).finished();
    await context.setOffline(true);
    await page.getByTestId('audit-camera').click();
    await expect(page.getByRole('dialog', { name: 'Camera' }).getByRole('button').first()).toBeVisible();
  });
});

test('a picture that cannot be read is told as one, and can only be deleted', async ({ page }) => {
  await begin(page, 'New Generic Issue');
  // Name and type are those of a real photo, so the fault shows up when the content is read.
  const broken = { ...(await makePhoto(400, 300)), buffer: Buffer.from('Half a picture') };
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [broken]);
  await button(page, /Upload Failed$/).click();
  const sheet = page.getByRole('dialog');
  await expect(sheet.getByRole('status')).toContainText("This can't be opened on your device");
  // The status text was awaited first, so the sheet is drawn by now and the missing button isn't
  // just one that is still to come.
  await expect(sheet.getByRole('button', { name: 'Retry' })).toHaveCount(0);
  await sheet.getByRole('button', { name: 'Delete' }).click();
  await expect(button(page, /Upload Failed$/)).toHaveCount(0);
});

test('an issue whose answer is lost is added once, also after a restart', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/ERR_|WebSocket/);
  await begin(page, 'New Generic Issue');
  await page.getByRole('textbox', { name: 'Summary' }).fill('Count the chairs');
  await choose(page, 'Category', 'Tasks');
  // The reply to the creation gets lost once. The list of issues answers 503 without a limit,
  // until the faults are ended, so the app can't look there for the issue in the meantime.
  await backend.faults({ method: 'POST', path: '/v1.0/issues/issues/create/v2', times: 1, drop: 'reply' });
  await backend.faults({ method: 'GET', path: '/v1.0/issues/issues/v2', status: 503 });
  await button(page, 'Add Issue').click();
  await expect(page.getByRole('alert')).toContainText('No answer came back');
  await page.reload();
  await expect(page.getByRole('alert')).toContainText('No answer came back');

  await backend.endFaults();
  // This sends the same issue a second time as far as the user can tell. The count of 1 in the
  // list below proves that it didn't become two.
  await button(page, 'Add Issue').click();
  await expect(page.getByText('Issue created successfully')).toBeVisible();
  await page.getByText('Issues', { exact: true }).first().click();
  await expect(button(page, /Count the chairs/)).toHaveCount(1);

  // Whoever leaves the form and comes back finds it empty once its issue is added.
  await page.goto('/issues/create-generic');
  await page.getByRole('textbox', { name: 'Summary' }).fill('Count the tables');
  await choose(page, 'Category', 'Tasks');
  // Three seconds leave time to go back, pass through the home page and open the form again while
  // the request is still on its way.
  await backend.faults({ method: 'POST', path: '/v1.0/issues/issues/create/v2', times: 1, delayMs: 3_000 });
  await button(page, 'Add Issue').click();
  await button(page, 'Back').click();
  await page.getByText('Home', { exact: true }).first().click();
  await button(page, 'Add New').click();
  await button(page, 'New Generic Issue').click();
  await expect(page.getByText('Issue created successfully')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Summary' })).toHaveValue('');
});

test('photos that were still being stored at a reload are there afterwards, or told as missing', async ({ page }) => {
  await begin(page, 'New Generic Issue');
  const photo = await makePhoto(400, 300);
  const chooseTwo = () =>
    chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo, { ...photo, name: '2.jpg' }]);
  await chooseTwo();
  await expect(button(page, 'Image 2')).toBeVisible();
  // The disk is slow.
  await page.evaluate(() => {
    // The promise never settles, so writing the next photos never ends. The change lives in the
    // current document and is gone after the reload.
    FileSystemFileHandle.prototype.createWritable = () => new Promise(() => undefined);
  });
  await chooseTwo();
  await page.reload();
  // Four photos were chosen, two before the disk became slow and two after. The first two must be
  // kept, the other two are counted as missing.
  await expect(page.getByRole('alertdialog')).toContainText('Missing files: 2.');
  await button(page, 'OK').click();
  await expect(button(page, 'Image 2')).toBeVisible();
  await page.reload();
  await expect(button(page, 'Image 2')).toBeVisible();
  // The loss is told once: after another reload the two photos are there and the message is not
  // repeated.
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
});
