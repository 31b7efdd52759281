/*
 * Checks how the app moves between screens when the network, the history or the address gets in
 * the way. The first tests hold back or refuse the script of the schedule screen, which is loaded
 * when the screen is first opened, and watch what the user sees meanwhile. The others use the
 * browser's own Back and Forward with a sheet, a menu or a filter open, and compare what is
 * visible with the address.
 */
import { expect, findAudit, signIn, test } from './journey';

// It would answer for the slow line.
test.use({ serviceWorkers: 'block' });

test('on a slow line the old screen stays until the next one can be drawn', async ({ page }) => {
  await signIn(page);
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  let arrive = () => {};
  // The function given to a promise runs at once, so the resolver is in place before any request
  // can be held. Each held request waits until it is called.
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/schedule-*.js', async (route) => {
    await arrival;
    await route.continue();
  });

  await page.getByText('SCHEDULES').click();
  await expect(page.getByRole('progressbar')).toBeVisible();
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  await page.evaluate(() => {
    // What is there to read, each time something changes.
    const root = document.getElementById('root')!;
    // The list is kept on the window because the evaluation ends here, and a later one has to read
    // what the observer collected.
    const shown: string[] = ((window as unknown as { shown: string[] }).shown = []);
    new MutationObserver(() => shown.push(root.innerText)).observe(root, { childList: true, subtree: true });
  });
  arrive();
  await expect(page.getByPlaceholder('Search by questionnaire or location')).toBeVisible();
  const shown = await page.evaluate(() => (window as unknown as { shown: string[] }).shown);
  // What is left are moments in which neither the old nor the new screen could be read, such as
  // one with nothing but a progress bar. A single one fails the test.
  expect(shown.filter((text) => !/SCHEDULES|Schedules/.test(text))).toEqual([]);
});

test("a screen that can't be had is told in the app, and opens when the network is back", async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/schedule-\w+\.js/);
  await signIn(page);
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  await page.route('**/schedule-*.js', (route) => route.abort());
  await page.getByText('SCHEDULES').click();
  await expect(page.getByText("This page can't be shown")).toBeVisible();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(page.getByText("This page can't be shown")).toBeHidden();

  await page.getByText('SCHEDULES').click();
  await expect(page.getByText("This page can't be shown")).toBeVisible();
  // The block ends while the error is showing, so it is Retry that has to fetch the script again
  // after a failed attempt.
  await page.unroute('**/schedule-*.js');
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect(page.getByPlaceholder('Search by questionnaire or location')).toBeVisible();
});

test('an address that makes no sense leads to a page with a way back', async ({ page, expectedErrors }) => {
  expectedErrors.push(/Invalid section index/);
  await signIn(page);
  await page.goto('/questionnaire?sectionIndex=x');
  await expect(page.getByText("This page can't be shown")).toBeVisible();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await expect(page.getByText('SCHEDULES')).toBeVisible();
});

test("the browser's Back closes a sheet, and only then leaves the screen", async ({ page }) => {
  await signIn(page);
  await findAudit(page, 'Store Standards');
  const sheet = page.getByRole('dialog');
  await expect(sheet).toBeVisible();
  // The first step back is used up by the sheet, so the address is still that of the schedules.
  // The second one leaves the screen.
  await page.goBack();
  await expect(sheet).toBeHidden();
  await expect(page).toHaveURL(/home\/schedule/);
  await page.goBack();
  await expect(page).toHaveURL(/home-page/);
});

test("the browser's Forward closes a menu, and its page is the one that shows", async ({ page }) => {
  await signIn(page);
  await page.getByText('SCHEDULES').click();
  const search = page.getByPlaceholder('Search by questionnaire or location');
  await expect(search).toBeVisible();
  await page.goBack();
  await page.getByRole('button', { name: 'Add New', exact: true }).click();
  const menu = page.getByRole('button', { name: 'New Generic Issue' });
  await expect(menu).toBeVisible();
  // The schedules were left by going back, so they lie ahead in the history. They must still be
  // there with the menu open, although a newly pushed entry would drop them.
  await page.goForward();
  await expect(menu).toBeHidden();
  await expect(search).toBeVisible();
  await expect(page).toHaveURL(/home\/schedule/);
});

test('a browser that is slow to go back loses no filter', async ({ page }) => {
  await page.addInitScript(() => {
    // Bound to the history, because the native function throws when it is called without it. The
    // delay of 300 ms lets other navigation get ahead of the step back.
    const go = history.go.bind(history);
    history.go = (steps) => void setTimeout(() => go(steps), 300);
    addEventListener('popstate', () => (document.body.ariaLabel = 'Arrived'));
  });
  await signIn(page);
  await page.getByText('Issues', { exact: true }).click();
  await page.getByRole('button', { name: /^Filter/ }).click();
  await page.getByText('Ascending').click();
  await page.getByRole('button', { name: 'Apply', exact: true }).click();
  // The address is checked after the late step has arrived. Checked earlier, it could show the
  // filter and still lose it a moment later.
  await expect(page.locator('body')).toHaveAttribute('aria-label', 'Arrived');
  await expect(page).toHaveURL(/home\/issues\?.*sortType=asc/);
});
