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
