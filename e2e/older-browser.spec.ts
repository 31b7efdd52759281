/*
 * Runs the app in a browser from which newer abilities have been taken away before its scripts
 * start. With the first set removed, an audit with a photo must still work from the question to
 * the submitted report. The last tests remove one thing more, so that no way of storing files is
 * left, and expect a message instead.
 */
import { type Page } from '@playwright/test';

import { expect, openAudit, signIn, test } from './journey';
import { submit } from './last-steps';
import { photoQuestionnaire } from './photo-audit';
import { chooseFiles, makePhoto } from './photos';

const title = 'Old Glass';

/** As Safari was for years: only workers write files, and an allowed position is called "prompt". */
function makeOlder() {
  // Removed from the prototype, so the app finds no such method on any handle. TypeScript allows
  // deleting optional properties only, hence the cast.
  delete (FileSystemFileHandle.prototype as Partial<FileSystemFileHandle>).createWritable;
  Object.defineProperty(PermissionStatus.prototype, 'state', { get: () => 'prompt' });
}

async function addPhoto(page: Page) {
  const photo = await makePhoto(1600, 1200);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
}

test.beforeEach(async ({ page, backend }) => {
  // Must come before signing in, as such a script takes effect from the next page load on.
  await page.addInitScript(makeOlder);
  await backend.audits({ questionnaire: photoQuestionnaire(title, 2) });
  await signIn(page);
});

test('an audit is made and sent in a browser of an earlier year', async ({ page, backend }) => {
  await openAudit(page, title);
  await page.getByRole('textbox', { name: 'What did you find?' }).fill('A cracked one');
  await addPhoto(page);
  const photo = page.getByRole('button', { name: 'Image 1', exact: true });
  await expect(photo).toBeVisible();
  await page.reload();
  await expect(photo.locator('img')).toHaveJSProperty('complete', true);

  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  const { reports } = await backend.state();
  const report = reports.find(({ questionnaireName }: { questionnaireName: string }) => questionnaireName === title);
  expect(report.questions[0].photos).toHaveLength(1);
});

const hindrances = {
  'whose workers write none either': () => {
    // Kept before it is replaced, so that the new function can still send the message on.
    const { postMessage } = Worker.prototype;
    // The worker then finds no such folder.
    Worker.prototype.postMessage = function fail(this: Worker, [, ...rest]: unknown[]) {
      // The first part of the message is exchanged and the rest keeps its place. The change is
      // made on the page's side, because scripts added to a page don't run inside its workers.
      postMessage.call(this, ['missing', ...rest]);
    } as typeof postMessage;
  },
  'that has no place for them': () => {
    delete (StorageManager.prototype as Partial<StorageManager>).getDirectory;
  },
};

for (const [reason, hinder] of Object.entries(hindrances)) {
  test(`who has a browser that stores no files, ${reason}, is told so`, async ({ page }) => {
    await page.addInitScript(hinder);
    // The page was already loaded by the shared preparation, so the hindrance needs another load
    // to take effect.
    await page.reload();
    await openAudit(page, title);
    await addPhoto(page);
    await expect(page.getByText('This browser is too old to keep files.')).toBeVisible();
  });
}
