import { type Page } from '@playwright/test';

import { expect, findCutOff, signIn, test } from './journey';

const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true });

test('each list that is refused says so, and comes with the next try', async ({ page, backend }) => {
  const button = buttonOf(page);
  const refuse = () => backend.faults({ method: 'GET', path: '/v1.0/*', status: 500 });
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await expect(button('More: Notes.txt')).toBeVisible();

  await button('More: Notes.txt').click();
  await refuse();
  await button('Move to Folder').click();
  await expect(button('Retry')).toBeVisible();
  await backend.endFaults();
  await button('Retry').click();
  await page.getByPlaceholder('Search', { exact: true }).fill('shift');
  await expect(button('Shop opening')).toHaveCount(0);
  await expect(button('Shift plans')).toBeVisible();
  await expect(button('My Files').last()).toBeVisible();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();

  await refuse();
  const expectFailure = async () => {
    await expect(button('Retry').first()).toBeInViewport({ ratio: 1 });
    await expect(page.getByText('No Results Found')).toHaveCount(0);
  };
  await button(/^Shift plans/).click();
  await expectFailure();
  await button('Shared').click();
  await expectFailure();
  for (const tab of ['Recent', 'Starred', 'Trash', 'Storage']) {
    await button('More: File Repository').click();
    await button(tab).click();
    await expectFailure();
  }
  await expect(button('Retry')).toHaveCount(2);
  await backend.endFaults();
  await button('Retry').first().click();
  await button('Retry').click();
  await expect(page.getByText('Storage Used', { exact: true })).toBeVisible();
  await expect(page.getByText('Ayu Lestari', { exact: true })).toBeVisible();
  await button('Back').click();
  await button('Retry').click();
  await expect(button('More: Old menu.pdf')).toBeVisible();
});

test('Back goes up, folder by folder, before it leaves, and Forward leaves the folder open', async ({ page }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button(/^Shop opening/).click();
  await button(/^2026/).click();
  await expect(button('More: March')).toBeVisible();
  await button(/^Filter/).click();
  await expect(page).toHaveURL(/filter-option/);
  await page.goBack();
  await expect(button('More: March')).toBeVisible();
  await page.goForward();
  await expect(page).toHaveURL(/filter-option/);
  await page.goBack();
  await expect(button('More: March')).toBeVisible();
  await page.goBack();
  await expect(button('More: Budget.xlsx')).toBeVisible();
  await page.goBack();
  await expect(button('More: Notes.txt')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/home-page/);
});

test('who comes from elsewhere begins at the top, and what is new never lands in a folder that nobody sees', async ({
  page,
  context,
}) => {
  const button = buttonOf(page);
  const openFolder = async () => {
    await button(/^Shift plans/).click();
    await expect(button('More: Week 10.csv')).toBeVisible();
  };
  const createFolder = async (name: string) => {
    await button('Add New').click();
    await button('New Folder').click();
    await page.getByRole('textbox', { name: 'Create New Folder' }).fill(name);
    await button('Create').click();
    await expect(button(`More: ${name}`)).toBeVisible();
  };
  const openTop = async () => {
    await page.getByText('Repository', { exact: true }).click();
    await expect(button('More: Notes.txt')).toBeVisible();
  };
  await signIn(page);
  await openTop();
  await openFolder();
  await button('Home').click();
  await openTop();

  await openFolder();
  await createFolder('Within');
  // What made it is no step of its own on the way back.
  await page.goBack();
  await expect(button('More: Notes.txt')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/home-page/);
  await openTop();
  await openFolder();
  await button('Settings').click();
  await expect(page).toHaveURL(/settings/);
  await page.goBack();
  await expect(button('More: Within')).toBeVisible();
  await button('Settings').click();
  await expect(page).toHaveURL(/settings/);
  await createFolder('At the top');
  await expect(button('More: Notes.txt')).toBeVisible();

  // Offline mode takes the screen away, not the place.
  await openFolder();
  const setOffline = async (isOffline: boolean) => {
    await context.setOffline(isOffline);
    await expect(button('More: Within')).toHaveCount(isOffline ? 0 : 1);
  };
  await setOffline(true);
  await setOffline(false);
  await setOffline(true);
  await button('Home').click();
  await context.setOffline(false);
  await openTop();
  await page.goBack();
  await expect(page).toHaveURL(/home-page/);
});

test('a dialog that is opened from the bar and cancelled leaves the list where it was', async ({ page, backend }) => {
  await backend.reset({ scenario: 'few-files' });
  const button = buttonOf(page);
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await expect(button('More: Receipts')).toBeVisible();
  await page.mouse.move(190, 500);
  await page.mouse.wheel(0, 1_000);
  await expect(button('More: Receipts')).not.toBeInViewport();
  await page.mouse.down();
  await expect(page.getByText('1 Items')).toBeVisible();
  await page.mouse.up();
  const ticked = page.locator('[aria-pressed="true"]', { hasText: 'Receipt' });
  const place = await ticked.boundingBox();
  // The driver's own click would scroll the list to the bar.
  const { x, y } = (await button('Move to Trash').boundingBox())!;
  await page.mouse.click(x + 10, y + 10);
  await button('Cancel').click();
  await expect(button('Cancel')).toHaveCount(0);
  expect(await ticked.boundingBox()).toEqual(place);
});

test('a list is where it was after each look at its filters', async ({ page, backend }) => {
  await backend.reset({ scenario: 'files' });
  const button = buttonOf(page);
  await signIn(page);
  await page.getByText('Repository', { exact: true }).click();
  await button(/^Receipts/).click();
  await expect(button('More: Receipt 1.pdf')).toBeVisible();
  const lookAtFilters = async () => {
    // The driver's own click would scroll the list to the bar.
    const { x, y } = (await button('Filter & Sort').boundingBox())!;
    await page.mouse.click(x + 10, y + 10);
    await button('Apply').waitFor();
    await button('Back').click();
    await expect(button('Apply')).toHaveCount(0);
  };
  await lookAtFilters();
  // Whatever is still drawn behind it would hide the fault.
  await page.waitForTimeout(1_000);
  await page.mouse.move(190, 500);
  const place = button(/^More: Receipt 12\d\./).first();
  await expect(async () => {
    await page.mouse.wheel(0, 400);
    await expect(place).toBeInViewport({ timeout: 50 });
  }).toPass({ intervals: [50] });
  await page.waitForLoadState('networkidle');
  await lookAtFilters();
  await expect(place).toBeInViewport();
});

for (const { width, height, email, retry } of [
  { width: 320, height: 568, email: 'auditor@demo.test', retry: 'Retry' },
  { width: 1024, height: 768, email: 'auditor@demo.test', retry: 'Retry' },
  { width: 390, height: 844, email: 'jisoo@demo.test', retry: '다시 시도' },
]) {
  test(`on ${width} × ${height}, ${email} reaches everything, also the way on from a failure`, async ({
    page,
    backend,
  }) => {
    const button = buttonOf(page);
    await page.setViewportSize({ width, height });
    await signIn(page, email);
    for (const address of ['/home/file-repo?tab=sharedWithMe', '/repository/dashboard']) {
      await backend.faults({ method: 'GET', path: '/v1.0/file-repo*', status: 500 });
      await page.goto(address);
      await expect(button(retry).first()).toBeInViewport({ ratio: 1 });
      expect(await findCutOff(page)).toEqual([]);
      await backend.endFaults();
      await button(retry).first().click();
      await expect(button(retry)).toHaveCount(address.endsWith('dashboard') ? 1 : 0);
      expect(await findCutOff(page)).toEqual([]);
    }
  });
}
