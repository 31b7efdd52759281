import { type Page } from '@playwright/test';

/** Fills in the sign-in form and sends it. What comes then is up to the caller. */
export async function sendSignIn(page: Page, email?: string, address = '') {
  await page.goto(`${address}/login`);
  await fillInSignIn(page, email);
}

/** On a page that shows the form already. */
export async function fillInSignIn(page: Page, email = 'auditor@demo.test') {
  await page.getByLabel('Email Address/User ID').fill(email);
  await page.getByLabel('Password', { exact: true }).fill('demo-password');
  await page.getByRole('button', { name: 'Login', exact: true }).click();
}

/** Opens the schedules from the home page, and waits until they can be done without a network. */
export async function finishDownload(page: Page) {
  await page.getByText('Schedules', { exact: true }).click();
  await page.getByText('Updated', { exact: true }).waitFor();
}
