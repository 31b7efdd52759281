import { type Locator } from '@playwright/test';

import { expect, signIn, test } from './journey';

test('a file is thrown away, brought back and renamed, and a folder made', async ({ page }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button('More: Notes.txt').click();
  await button('Move to Trash').click();
  await button('OK').click();
  await expect(button(/^Notes\.txt/)).toHaveCount(0);
  await button('More: File Repository').click();
  await button('Trash').click();
  await button('More: Notes.txt').click();
  await button('Restore').click();
  await button('OK').click();
  await expect(button('More: Notes.txt')).toHaveCount(0);
  await button('My Files').click();
  await expect(button('More: Notes.txt')).toBeVisible();

  await button('More: Notes.txt').click();
  await button('Rename').click();
  await page.getByRole('textbox', { name: 'New Name' }).fill('Opening hours.txt');
  await button('Save').click();
  await expect(button('More: Opening hours.txt')).toBeVisible();
  await button('Add New').click();
  await button('New Folder').click();
  await page.getByRole('textbox', { name: 'Create New Folder' }).fill('Suppliers');
  await button('Create').click();
  await expect(button('More: Suppliers')).toBeVisible();
  // Not under the bar, although the list keeps its other rows where they are.
  const topOf = async (target: Locator) => (await target.boundingBox())!.y;
  const search = page.getByPlaceholder('Search in Repository');
  const isInView = async () => (await topOf(button('More: Suppliers'))) > (await topOf(search));
  await expect.poll(isInView).toBe(true);

  await button('More: Suppliers').click();
  await button('Move to Trash').click();
  await button('OK').click();
  await expect(button('More: Suppliers')).toHaveCount(0);
  await button('More: File Repository').click();
  await button('Trash').click();
  await button('More: Suppliers').click();
  await button('Restore').click();
  await button('OK').click();
  await expect(button('More: Suppliers')).toHaveCount(0);
  await button('My Files').click();
  await expect(button('More: Suppliers')).toBeVisible();
  await expect.poll(isInView).toBe(true);
});
