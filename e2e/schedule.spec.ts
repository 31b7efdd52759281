import { type Page } from '@playwright/test';

import { expect, signIn, test } from './journey';

const search = (page: Page) => page.getByPlaceholder('Search by questionnaire or location');

async function openSchedule(page: Page) {
  await signIn(page);
  await page.getByText('Schedules', { exact: true }).click();
  await expect(page.getByText('Corner Shop Kota Tua').first()).toBeVisible();
}

test('the day is searched, grouped and filtered, and is as it was when one comes back', async ({ page }) => {
  await openSchedule(page);
  await search(page).fill('Braga');
  await expect(page.getByText('Corner Shop Kota Tua')).toHaveCount(0);
  await page.getByText('Location', { exact: true }).click();
  await page.getByText('Café Braga').click();
  await expect(page).toHaveURL(/filtered/);
  await expect(page.getByText('Store Standards Audit').last()).toBeVisible();

  await page.goBack();
  await expect(page).toHaveURL(/home\/schedule/);
  await expect(search(page)).toHaveValue('Braga');
  await expect(page.getByText('Café Braga').first()).toBeVisible();
  await expect(page.getByText('Corner Shop Kota Tua')).toHaveCount(0);

  await page.reload();
  await expect(page.getByText('Café Braga').first()).toBeVisible();
});

test('without a network the day stays, and what needs one says so', async ({ page, context, expectedErrors }) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED|WebSocket connection/);
  await openSchedule(page);
  await context.setOffline(true);
  await expect(page.getByText(/offline/i).first()).toBeVisible();
  await expect(page.getByText('Corner Shop Kota Tua').first()).toBeVisible();
  await page.getByText('Issues', { exact: true }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Not Available Offline');
  await page.keyboard.press('Escape');

  const fresh = page.waitForResponse((reply) => reply.url().includes('/v1.0/schedules/lite') && reply.ok());
  await context.setOffline(false);
  await fresh;
  await page.getByText('Issues', { exact: true }).click();
  await expect(page).toHaveURL(/home\/issues/);
  await context.setOffline(true);
  await expect(page.getByText(/not available/i).first()).toBeVisible();
});
