import { type Page } from '@playwright/test';

import { collectErrors, expect, findAudit, signIn, test } from './journey';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function joinTeam(page: Page, email: string, name: 'Check In' | 'Continue') {
  await signIn(page, email);
  await findAudit(page, 'Warehouse Safety Walk');
  await press(page, name);
  await expect(page).toHaveURL(/team-lobby/);
}

test('a member takes a section of the team, and the leader sees how far it is', async ({ page, browser, baseURL }) => {
  const geolocation = { latitude: -6.1664, longitude: 106.9364 };
  await page.context().setGeolocation(geolocation);
  await joinTeam(page, 'leader@demo.test', 'Check In');

  const context = await browser.newContext({ baseURL, geolocation, permissions: ['geolocation'] });
  const errors = collectErrors(context);
  const member = await context.newPage();
  await joinTeam(member, 'member@demo.test', 'Continue');
  await member.getByText('Racking').click();
  await press(member, 'Check In');
  await member.getByText('Yes', { exact: true }).click();
  await press(member, 'Next');

  // The lobby asks every 10 seconds.
  await expect(page.getByRole('button', { name: /Racking/ })).toContainText('33%', { timeout: 30_000 });
  expect(errors).toEqual([]);
  await context.close();
});
