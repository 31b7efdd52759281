import { sendSignIn } from '../scripts/sign-in';
import { expect, test } from './journey';

// It would still have the files of the old app.
test.use({ serviceWorkers: 'block' });

test('a tab that was open while the app was replaced goes on with the new one', async ({ page, expectedErrors }) => {
  expectedErrors.push(/404/);
  let pagesLoaded = 0;
  page.on('request', (request) => (pagesLoaded += Number(request.isNavigationRequest())));
  await page.route('**/home-page-*.js', (route) =>
    pagesLoaded < 2 ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await sendSignIn(page);
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  expect(pagesLoaded).toBe(2);
});
