import { readRoutes } from '../scripts/routes';
import { expect, expectSomeText, signIn, test } from './journey';

const pagesAtOnce = 4;

test('every route opens', async ({ page: firstPage, context }) => {
  test.setTimeout(180_000);
  await signIn(firstPage);
  const routes = readRoutes();
  const visitRoutes = async () => {
    const page = await context.newPage();
    for (let route = routes.shift(); route; route = routes.shift()) {
      await test.step(route, async () => {
        await page.goto(route);
        await expectSomeText(page);
        await expect(page.getByText(/Unmatched Route|Something went wrong/), route).toHaveCount(0);
      });
    }
  };
  await Promise.all(Array.from({ length: pagesAtOnce }, visitRoutes));
});
