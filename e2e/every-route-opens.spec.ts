import { readRoutes } from '../scripts/routes';
import { expect, expectSomeText, signIn, test } from './journey';

test('every route opens', async ({ page }) => {
  test.setTimeout(300_000);
  // The viewer of references says the same of an address, but not as an alert.
  const failure = page.getByRole('alert').filter({ hasText: "This page can't be shown" });
  await signIn(page);
  for (const route of readRoutes()) {
    await test.step(route, async () => {
      await page.goto(route);
      await expectSomeText(page);
      await expect(page.getByText('Unmatched Route').or(failure), route).toHaveCount(0);
      // Those who can't see the page jump to its content.
      const content = page.locator('main, [role="main"]').filter({ visible: true });
      await expect(content, route).toHaveCount(1);
    });
  }
});
