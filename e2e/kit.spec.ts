import { expect, test } from './journey';

test.beforeEach(({ page }) => page.goto('/kit'));

test('a touch on a button outside closes the popover and presses the button', async ({ page }) => {
  const content = page.getByText('Counted by the auditor');
  await page.getByRole('button', { name: 'Popover', exact: true }).tap();
  await expect(content).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).tap();
  await expect(page).not.toHaveURL(/kit/);
  await expect(content).toHaveCount(0);
});

test('who clears a search can type the next one at once', async ({ page }) => {
  const field = page.getByRole('searchbox');
  await field.fill('depot');
  await page.getByRole('button', { name: 'Clear search' }).tap();
  await expect(field).toHaveValue('');
  await expect(field).toBeFocused();
});
