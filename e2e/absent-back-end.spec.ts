import { expectSomeText, test } from './journey';

test("an absent back end doesn't leave a blank page", async ({ page, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource|WebSocket connection/);
  // The app itself comes from the same address, so only its own requests fail.
  await page.route('**/*', (route) => {
    const isRequestOfTheApp = ['fetch', 'xhr'].includes(route.request().resourceType());
    return isRequestOfTheApp ? route.abort('connectionrefused') : route.continue();
  });
  await page.goto('/');
  await expectSomeText(page);
});
