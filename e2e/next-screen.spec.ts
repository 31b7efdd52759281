import { expect, signIn, test } from './journey';

// It would answer for the slow line.
test.use({ serviceWorkers: 'block' });

test('on a slow line the old screen stays until the next one can be drawn', async ({ page }) => {
  await signIn(page);
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  let arrive = () => {};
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
    const shown: string[] = ((window as unknown as { shown: string[] }).shown = []);
    new MutationObserver(() => shown.push(root.innerText)).observe(root, { childList: true, subtree: true });
  });
  arrive();
  await expect(page.getByPlaceholder('Search by questionnaire or location')).toBeVisible();
  const shown = await page.evaluate(() => (window as unknown as { shown: string[] }).shown);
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
