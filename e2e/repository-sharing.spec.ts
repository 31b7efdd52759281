import { type Page } from '@playwright/test';

import { expect, signIn, test } from './journey';

const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** A long press, which begins a selection. */
async function hold(page: Page, name: RegExp) {
  await page.getByRole('button', { name }).hover();
  await page.mouse.down();
  await expect(page.getByText('1 Items')).toBeVisible();
  await page.mouse.up();
}

test('three files move into a new folder at once, and a colleague with whom it is shared opens its link', async ({
  page,
  backend,
  browser,
  baseURL,
}) => {
  const button = buttonOf(page);
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button('Add New').click();
  await button('New Folder').click();
  await page.getByRole('textbox', { name: 'Create New Folder' }).fill('Suppliers');
  await button('Create').click();
  await expect(button('More: Suppliers')).toBeVisible();

  await hold(page, /^Notes\.txt/);
  await button(/^Coffee of the month/).click();
  await button(/^Store handbook/).click();
  await button('Move to Folder').click();
  await button('Suppliers').click();
  await expect(page.getByText('3 item(s) successfully moved to Suppliers!')).toBeVisible();
  await expect(button('More: Notes.txt')).toHaveCount(0);

  await button('More: Suppliers').click();
  await button('Share').click();
  await button('Select Users').click();
  await page.getByRole('checkbox', { name: /^Bram Wijaya/ }).click();
  await button('Save').click();
  await button('Share').click();
  await expect(page.getByText('Suppliers successfully shared!')).toBeVisible();

  const { repositoryEntries } = await backend.state();
  const { entityID } = repositoryEntries.find(({ name }: { name: string }) => name === 'Suppliers');
  const colleague = await browser.newPage({ baseURL });
  await signIn(colleague, 'leader@demo.test');
  await colleague.goto(`/repository?folderID=${entityID}`);
  await expect(buttonOf(colleague)('More: Notes.txt')).toBeVisible();
  await expect(buttonOf(colleague)(/^More: /)).toHaveCount(4);

  // Another organisation gets none of it.
  const stranger = await browser.newPage({ baseURL });
  await signIn(stranger, 'nils@harbour.test');
  await stranger.goto(`/repository?folderID=${entityID}`);
  await expect(stranger.getByRole('button', { name: 'Retry' })).toBeVisible();
  await expect(stranger.getByText('Notes.txt')).toHaveCount(0);
});

test('a list that is refused says so, and comes with the next try', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/file-repo/);
  const button = buttonOf(page);
  await signIn(page);
  await backend.faults({ method: 'GET', path: '/v1.0/file-repo', status: 500 });
  await page.getByText('Repository', { exact: true }).click();
  for (const tab of ['Shared', 'My Files']) {
    await button(tab).click();
    await expect(button('Retry')).toBeVisible();
    await expect(page.getByText('No Results Found')).toHaveCount(0);
  }
  await backend.endFaults();
  await button('Retry').click();
  await expect(button('More: Notes.txt')).toBeVisible();
});
