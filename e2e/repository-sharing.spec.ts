import { readFile } from 'node:fs/promises';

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

async function share(page: Page, name: string, colleague: RegExp) {
  const button = buttonOf(page);
  await button(`More: ${name}`).click();
  await button('Share').click();
  await button('Select Users').click();
  await page.getByRole('checkbox', { name: colleague }).click();
  await button('Save').click();
  await button('Share').click();
  await expect(page.getByText(`${name} successfully shared!`)).toBeVisible();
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
  await share(page, 'Suppliers', /^Bram Wijaya/);

  const { repositoryEntries } = await backend.state();
  const { entityID } = repositoryEntries.find(({ name }: { name: string }) => name === 'Suppliers');
  const colleague = await browser.newPage({ baseURL });
  await signIn(colleague, 'leader@demo.test');
  await colleague.goto(`/repository?folderID=${entityID}`);
  await expect(buttonOf(colleague)('More: Notes.txt')).toBeVisible();
  await expect(buttonOf(colleague)(/^More: /)).toHaveCount(4);
});

test('a colleague finds a shared folder, stars a file in it and downloads it, and a stranger gets none of it', async ({
  page,
  backend,
  browser,
  baseURL,
}) => {
  // Three people sign in.
  test.slow();
  const leader = await browser.newPage({ baseURL });
  await signIn(leader, 'leader@demo.test');
  await leader.getByText('Repository', { exact: true }).click();
  await share(leader, 'Menu ideas', /^Ayu Lestari/);

  const button = buttonOf(page);
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button('Shared').click();
  await button(/^Menu ideas/).click();
  await button('More: Iced teas.pdf').click();
  await expect(button('Move to Trash')).toHaveCount(0);
  await button('Add to Starred').click();
  await button('OK').click();
  await expect(page.getByText('Iced teas.pdf successfully starred!')).toBeVisible();
  await button('More: File Repository').click();
  await button('Starred').click();
  await expect(button('More: Iced teas.pdf')).toBeVisible();

  await button('Shared').click();
  await button('More: Menu ideas').click();
  const download = page.waitForEvent('download');
  await button('Download').click();
  const archive = await readFile(await (await download).path());
  expect(archive.includes('Menu ideas/Iced teas.pdf')).toBe(true);

  const { repositoryEntries } = await backend.state();
  const idOf = (wanted: string) =>
    repositoryEntries.find(({ name }: { name: string }) => name === wanted).entityID as string;
  const stranger = await browser.newPage({ baseURL });
  await signIn(stranger, 'nils@harbour.test');
  const ask = stranger.waitForRequest(/\/v1\.0\/file-repo\?.*parentID/);
  await stranger.goto(`/repository?folderID=${idOf('Menu ideas')}`);
  await expect(stranger.getByText('This folder is no longer there')).toBeVisible();
  await expect(stranger.getByText('Iced teas.pdf')).toHaveCount(0);

  // What the app doesn't offer, somebody may still send.
  const headers = { Authorization: (await (await ask).allHeaders()).authorization ?? '' };
  const entityIDs = [idOf('Iced teas.pdf')];
  const address = `${backend.address}/v1.0/file-repo`;
  const replies = await Promise.all([
    stranger.request.put(address, { headers, data: { operation: 'open', entityIDs } }),
    stranger.request.put(address, { headers, data: { operation: 'share', entityIDs, sharedUserIDs: ['nils'] } }),
    stranger.request.post(`${address}/download`, { headers, data: { entityIDs } }),
  ]);
  expect(replies.map((reply) => reply.status())).toEqual([404, 404, 404]);
});
