/*
 * Changes settings in the browser and checks that they last through a reload and without a
 * network, or are put back when the server refuses them. The helpers press what a person would
 * press, and photoAddress tells whether the picture on show came from the server. The first test
 * lets requests settle, and the language test waits for the reply, before the reload that proves
 * the change. The refusal test looks for the old value together with the server's own message.
 */
import { type Page } from '@playwright/test';

import { expect, finishDownload, openAudit, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';

test.describe.configure({ timeout: 120_000 });

/**
 * With a pattern, exact has no effect, so the patterns carry their own ^ where the start of the
 * name matters.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const switchOf = (page: Page, name: string) => page.getByRole('switch', { name });

async function openSettings(page: Page) {
  await page.getByText('Settings', { exact: true }).click();
  await expect(button(page, /^Download Mode/)).toBeVisible();
}

/** The address of the photo that the server has, when that is the one that shows. */
async function photoAddress(page: Page) {
  const photo = page.getByRole('img', { name: 'Account Profile Picture' }).last().locator('img').last();
  const address = await photo.getAttribute('src');
  // Undefined stands for a missing source or one outside /files/, so callers can poll until the
  // server's photo shows.
  return address?.includes('/files/') ? address : undefined;
}

async function pickPhoto(page: Page) {
  const photo = await makePhoto(400, 300);
  await button(page, 'Change Profile Picture').click();
  await chooseFiles(page, () => button(page, 'Gallery').click(), [photo]);
}

async function chooseMode(page: Page, mode: string) {
  await button(page, /^Download Mode/).click();
  await page.getByRole('dialog').getByRole('button', { name: mode }).click();
}

async function chooseLanguage(page: Page, name: string) {
  // Matches both words, since the button's label follows the language that is on.
  await button(page, /^(Language|Idioma)/).click();
  await button(page, name).click();
}

test('what is changed in the settings is there after a reload, the photo also at home', async ({ page }) => {
  await signIn(page);
  await openSettings(page);
  await button(page, 'Change Profile Picture').click();
  await button(page, 'Camera').click();
  await button(page, 'Take photo').click();
  await page.getByTestId('use-photo').click();
  await expect.poll(() => photoAddress(page)).toBeDefined();
  const taken = await photoAddress(page);
  await pickPhoto(page);
  // Waits for an address that is neither missing nor the first photo's. While the camera's photo
  // still shows, the list includes it and the poll goes on.
  await expect.poll(async () => [undefined, taken].includes(await photoAddress(page))).toBe(false);
  const picked = await photoAddress(page);
  await switchOf(page, 'Get tips').click();
  await chooseMode(page, 'Automatic');
  await expect(button(page, 'Download Mode: Automatic')).toBeVisible();
  await chooseLanguage(page, 'Español');
  await expect(button(page, 'Idioma: Español')).toBeVisible();

  // Reloading while a change is still on its way could cut it off, and the old value would come
  // back.
  await page.waitForLoadState('networkidle');
  await page.reload();
  await expect(button(page, 'Idioma: Español')).toBeVisible();
  // The page is in Spanish by now, so the switch is taken by its place and not by its English
  // name.
  await expect(page.getByRole('switch').first()).not.toBeChecked();
  await expect(button(page, /Automático/)).toBeVisible();
  await page.goto('/home/home-page');
  await expect.poll(() => photoAddress(page)).toBe(picked);
});

test('what the server refuses is put back, and the person is told', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/status of 400/);
  await signIn(page);
  await openSettings(page);
  // No limit of times is given, so a refusal stays for the rest of the test; the one for update
  // meets both the tips switch and the language.
  const refuse = (path: string, message: string) =>
    backend.faults({ method: '*', path: `/v1.0/users/${path}`, status: 400, message });

  await refuse('profile-photo', 'No room for photos');
  await pickPhoto(page);
  await expect(page.getByText('No room for photos')).toBeVisible();
  // No image inside the picture means that the refused photo is gone from view too.
  await expect(page.getByRole('img', { name: 'Account Profile Picture' }).last().locator('img')).toHaveCount(0);

  // Lists the top level of the origin's private file system, where no .jpg may stay after the
  // refusal.
  const onPhone = await page.evaluate(async () => {
    const names = [];
    for await (const name of (await navigator.storage.getDirectory()).keys()) names.push(name);
    return names;
  });
  expect(onPhone.filter((name) => name.endsWith('.jpg'))).toEqual([]);

  await refuse('download-modes', 'No such mode');
  await chooseMode(page, 'Automatic');
  await expect(page.getByText('No such mode')).toBeVisible();
  await expect(button(page, 'Download Mode: Manual')).toBeVisible();

  await refuse('update', 'Ask your admin');
  await switchOf(page, 'Get tips').click();
  await expect(page.getByText('Ask your admin')).toBeVisible();
  await expect(switchOf(page, 'Get tips')).toBeChecked();
  await chooseLanguage(page, 'Español');
  await expect(button(page, 'Language: English')).toBeVisible();
});

test('a language that is chosen without a network stays, and reaches the profile later', async ({ page, context }) => {
  await signIn(page);
  await finishDownload(page);
  await page.goto('/settings');
  await context.setOffline(true);
  await expect(switchOf(page, 'Offline Mode')).toBeDisabled();
  await chooseLanguage(page, 'Español');
  await expect(button(page, 'Idioma: Español')).toBeVisible();
  await page.reload();
  await expect(button(page, 'Idioma: Español')).toBeVisible();
  // Listens before the network returns, as the app sends the waiting language by itself.
  const saved = page.waitForResponse((reply) => reply.url().endsWith('/v1.0/users/update'));
  await context.setOffline(false);
  expect((await saved).request().postDataJSON()).toMatchObject({ language: 'es' });
  await page.reload();
  await expect(button(page, 'Idioma: Español')).toBeVisible();
});

test('offline mode stays until it is switched off, and then only with a network', async ({
  page,
  context,
  backend,
}) => {
  const questions = [{ type: 'open', content: 'How is it?' }];
  const questionnaire = { questionnaireID: 'round-1', questionnaireIndexID: 'round', title: 'Short Round', questions };
  await backend.audits({ questionnaire });
  await signIn(page);
  await finishDownload(page);
  await openSettings(page);
  await switchOf(page, 'Offline Mode').click();
  await page.reload();
  await expect(switchOf(page, 'Offline Mode')).toBeChecked();

  await context.setOffline(true);
  await expect(page.getByText('Need internet connection to disable offline mode.')).toBeVisible();
  await expect(switchOf(page, 'Offline Mode')).toBeDisabled();
  // The network coming back must not switch the mode off by itself.
  await context.setOffline(false);
  await expect(switchOf(page, 'Offline Mode')).toBeChecked();

  await page.goto('/home/home-page');
  await openAudit(page, questionnaire.title);
  await page.getByRole('textbox', { name: 'How is it?' }).fill('Fine');
  await page.goto('/settings');
  await switchOf(page, 'Offline Mode').click();
  await expect(switchOf(page, 'Offline Mode')).not.toBeChecked();
  await page.goto('/home/home-page');
  // The answer was written in offline mode; Continue shows that the draft is still there after the
  // mode ends.
  await openAudit(page, questionnaire.title, 'Continue');
  await expect(page.getByRole('textbox', { name: 'How is it?' })).toHaveValue('Fine');
});
