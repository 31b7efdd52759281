import { readFile } from 'node:fs/promises';

import { type Page } from '@playwright/test';
import { unzipSync } from 'fflate';

import { expect, signIn, test } from './journey';

const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true });

interface ListedFile {
  name: string;
  signedURL: string;
}

/** Opens the file repository, and gives the files that it lists. */
async function openRepository(page: Page): Promise<ListedFile[]> {
  const listed = page.waitForResponse(/\/v1\.0\/file-repo\?/);
  await page.getByText('Repository', { exact: true }).click();
  return (await (await listed).json()).data.docs;
}

/** A long press, which begins a selection. */
async function hold(page: Page, name: RegExp) {
  await page.getByRole('button', { name }).first().hover();
  await page.mouse.down();
  await expect(page.getByText('1 Items')).toBeVisible();
  await page.mouse.up();
}

test('ticked files arrive in one archive, byte for byte', async ({ page }) => {
  const button = buttonOf(page);
  await signIn(page);
  const files = await openRepository(page);
  await hold(page, /^Notes\.txt/);
  await button(/^Coffee of the month/).click();
  await button(/^Store handbook/).click();
  const started = page.waitForEvent('download');
  await button('Download').click();
  const archive = unzipSync(await readFile(await (await started).path()));

  const names = ['Coffee of the month.pptx', 'Notes.txt', 'Store handbook.pdf'];
  expect(Object.keys(archive).sort()).toEqual(names);
  for (const name of names) {
    const { signedURL } = files.find((file) => file.name === name)!;
    const content = await (await page.request.get(signedURL)).body();
    expect(content.equals(archive[name]!), name).toBe(true);
  }
  // They stay ticked: the next step may be to throw them away.
  await expect(page.getByText('3 Items', { exact: true }).first()).toBeVisible();
});

test('too many files for one download are refused with the reason', async ({ page, backend }) => {
  await backend.reset({ scenario: 'few-files' });
  const button = buttonOf(page);
  await signIn(page);
  await openRepository(page);
  await hold(page, /^Receipt/);
  await button('Select All').click();
  await button('Download').click();
  await expect(page.getByText(/cannot download more than 30 items at once/)).toBeVisible();
});

test('a document opens in a tab of its own, and the copied link of a folder opens the folder', async ({
  page,
  context,
  expectedErrors,
}) => {
  // Nothing that somebody uploaded may run.
  expectedErrors.push(/frame is sandboxed/);
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const button = buttonOf(page);
  await signIn(page);
  const files = await openRepository(page);
  await button('More: Notes.txt').click();
  const opened = page.waitForEvent('popup');
  await button('Open').click();
  await expect(await opened).toHaveURL(files.find(({ name }) => name === 'Notes.txt')!.signedURL);

  await button('More: Shift plans').click();
  await button('Copy Link').click();
  await expect(page.getByText('Link Copied!')).toBeVisible();
  await page.goto(await page.evaluate(() => navigator.clipboard.readText()));
  await expect(button('More: Week 10.csv')).toBeVisible();

  expectedErrors.push(/status of 404/);
  await page.goto('/repository?folderID=thrown-away');
  await expect(page.getByText('This folder is no longer there')).toBeVisible();
  await expect(page.getByText(/try later/)).toHaveCount(0);
});

test('where only a press opens a tab, it closes when no file comes, and shows the next one', async ({
  page,
  backend,
}) => {
  await page.addInitScript(() => Object.defineProperty(navigator, 'vendor', { value: 'Apple Computer, Inc.' }));
  const button = buttonOf(page);
  await signIn(page);
  const files = await openRepository(page);
  const open = async () => {
    await button('More: Store handbook.pdf').click();
    const opened = page.waitForEvent('popup');
    await button('Open').click();
    return opened;
  };
  await backend.faults({ method: 'GET', path: '/repository-files*', status: 404, times: 1 });
  const emptyTab = await open();
  if (!emptyTab.isClosed()) await emptyTab.waitForEvent('close');
  await expect(page.getByText('Not Found')).toBeVisible();

  await backend.faults({ method: 'GET', path: '/repository-files*', delayMs: 2_000, times: 1 });
  const tab = await open();
  await expect(tab.getByRole('progressbar', { name: 'Store handbook.pdf' })).toBeVisible();
  await expect(tab).toHaveURL(files.find(({ name }) => name === 'Store handbook.pdf')!.signedURL);
});
