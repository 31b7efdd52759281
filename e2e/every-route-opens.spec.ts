import { readRoutes } from '../scripts/routes';
import { expect, expectSomeText, signIn, test } from './journey';

test('every route opens', async ({ page }) => {
  test.setTimeout(300_000);
  await signIn(page);
  for (const route of readRoutes()) {
    await test.step(route, async () => {
      await page.goto(route);
      await expectSomeText(page);
      await expect(page.getByText(/Unmatched Route|This page can't be shown/), route).toHaveCount(0);
    });
  }
});
