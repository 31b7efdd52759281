import { createHash, randomBytes } from 'node:crypto';
import { readFile } from 'node:fs/promises';

import { type Page } from '@playwright/test';
import sharp from 'sharp';

import { expect, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';

test.use({ expectedErrors: [/repository-uploads|v1\.0\/file-repo/] });

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

async function pickFiles(page: Page, files: { name: string; buffer: Buffer }[], isOffline = false) {
  await button(page, 'Add New').click();
  await button(page, 'File Upload').click();
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Files').click();
  const picker = await chooser;
  await page.context().setOffline(isOffline);
  await picker.setFiles(files.map((file) => ({ ...file, mimeType: 'application/pdf' })));
}

async function download(page: Page, name: string): Promise<Buffer> {
  await button(page, `More: ${name}`).click();
  const started = page.waitForEvent('download');
  await button(page, 'Download').click();
  return readFile(await (await started).path());
}

const hashOf = (content: Buffer) => createHash('sha256').update(content).digest('hex');

test('a large file waits for the network, and arrives whole and once though pieces and the last answer are lost', async ({
  page,
  context,
  backend,
}) => {
  test.slow();
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await backend.faults({ method: 'PUT', path: '/repository-uploads*', drop: true, times: 1 });
  await backend.faults({ method: 'PUT', path: '/repository-uploads*', status: 503, times: 1 });
  await backend.faults({ method: 'POST', path: '/v1.0/file-repo', drop: 'reply', times: 1 });
  const buffer = randomBytes(30_000_000);
  await pickFiles(page, [{ name: 'handbook.pdf', buffer }], true);
  await page.waitForTimeout(5_000);
  await context.setOffline(false);
  await expect(page.getByText('Upload Complete')).toBeVisible({ timeout: 60_000 });
  await page.reload();
  await expect(button(page, 'More: handbook.pdf')).toHaveCount(1);
  expect(hashOf(await download(page, 'handbook.pdf'))).toBe(hashOf(buffer));
});

test('refused files say so, stay out of the list, go again when asked to, and keep no other from uploading', async ({
  page,
  backend,
}) => {
  // All ten have room.
  await page.setViewportSize({ width: 390, height: 1600 });
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await backend.faults({ method: 'PUT', path: '/repository-uploads*', status: 403, times: 10 });
  const files = Array.from({ length: 10 }, (_, index) => ({ name: `plan-${index}.pdf`, buffer: Buffer.from('plan') }));
  await pickFiles(page, files);
  await expect(button(page, /^Retry: plan-/)).toHaveCount(10);
  await expect(button(page, /^More: plan-/)).toHaveCount(0);
  // Empty files are files, too.
  await pickFiles(page, [{ name: 'eleventh.pdf', buffer: Buffer.alloc(0) }]);
  await expect(button(page, 'More: eleventh.pdf')).toBeVisible();
  expect(await download(page, 'eleventh.pdf')).toHaveLength(0);

  await button(page, 'Show as Grid').click();
  const [left, right] = await Promise.all(
    ['plan-0', 'plan-1'].map((name) => button(page, `Retry: ${name}.pdf`).boundingBox()),
  );
  expect(left!.y).toBe(right!.y);
  await button(page, 'Retry: plan-3.pdf').click();
  await expect(button(page, 'More: plan-3.pdf')).toBeVisible();

  // What leaves the list by itself is told.
  await button(page, 'Clear: plan-4.pdf').click();
  await page.reload();
  const lost = page.getByRole('alertdialog', { name: 'Upload Failed' });
  await expect(lost).toContainText('plan-5.pdf');
  await expect(lost).not.toContainText(/plan-[34]\.pdf/);
  await button(page, 'OK').click();
  await expect(lost).toHaveCount(0);
});

test('photos from the gallery arrive smaller, and all else as it was picked', async ({ page, expectedErrors }) => {
  expectedErrors.push(/source image could not be decoded/);
  const [large, small] = await Promise.all([makePhoto(4000, 3000), makePhoto(400, 300)]);
  const noPhoto = randomBytes(50_000);
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  const upload = async (source: string, files: { name: string; buffer: Buffer; mimeType: string }[]) => {
    await button(page, 'Add New').click();
    await button(page, 'File Upload').click();
    await chooseFiles(page, () => button(page, source).click(), files);
  };
  await upload('Gallery', [
    { ...large, name: 'Shelf.left.webp' },
    { ...small, name: 'Label.JPG' },
    { name: 'Till.jpg', mimeType: 'image/jpeg', buffer: noPhoto },
    { name: 'Tour.mp4', mimeType: 'video/mp4', buffer: noPhoto },
    // These alone are refused.
    { name: 'Tour.xyz', mimeType: 'video/xyz', buffer: noPhoto },
    { name: 'Door.heic', mimeType: 'image/heic', buffer: noPhoto },
  ]);
  const refused = page.getByRole('alertdialog', { name: 'Upload Failed' });
  await expect(refused).toContainText('Invalid file type: Tour.xyz, Door.heic');
  await button(page, 'OK').click();
  await upload('Files', [{ ...large, name: 'Plan.jpg' }]);

  const sizeOf = async (name: string) => {
    const { format, width, height } = await sharp(await download(page, name)).metadata();
    return [format, width, height];
  };
  expect(await sizeOf('Shelf.left.jpg')).toEqual(['jpeg', 1440, 1080]);
  expect(await sizeOf('Label.JPG')).toEqual(['jpeg', 400, 300]);
  const asPicked = { 'Till.jpg': noPhoto, 'Tour.mp4': noPhoto, 'Plan.jpg': large.buffer };
  for (const [name, content] of Object.entries(asPicked)) {
    expect(hashOf(await download(page, name)), name).toBe(hashOf(content));
  }
  await expect(page.getByText(/Tour\.xyz|Door\.heic/)).toHaveCount(0);
});
