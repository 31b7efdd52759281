/*
 * Starts the app in a browser under good and bad conditions and checks what the person sees or
 * what is left in storage. Stored values are read straight from IndexedDB, not from the screen.
 * Blocked storage and missing scripts are arranged before the page opens, since an init script or
 * route added later would miss that load.
 */
import { type Page } from '@playwright/test';

import { expect, expectSomeText, test } from './journey';

const storedValue = (page: Page, key: string) =>
  page.evaluate(async (name) => {
    const done = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await done(indexedDB.open('tavelo'));
    const value = await done(database.transaction('values').objectStore('values').get(name));
    database.close();
    return value;
  }, key);

test('a stored choice is there again after a reload', async ({ page }) => {
  await page.goto('/');
  await expect.poll(() => storedValue(page, 'appTheme')).toBe('system');
  // A busy browser may not tell the page of its very first change.
  const darken = async () => {
    // Light comes first so that each poll makes a real change to dark. Asking for dark twice would
    // give the page nothing new to notice.
    await page.emulateMedia({ colorScheme: 'light' });
    await page.emulateMedia({ colorScheme: 'dark' });
    return storedValue(page, 'appTheme');
  };
  await expect.poll(darken).toBe('dark');

  // The app writes what it has read at its start, or "system" when it has found nothing.
  await page.reload();
  await expectSomeText(page);
  expect(await storedValue(page, 'appTheme')).toBe('dark');
});

test('who blocks the storage is told so, and can try again', async ({ page, expectedErrors }) => {
  expectedErrors.push(/blocked/);
  await page.addInitScript(() => {
    // The init script runs on every load, but sessionStorage outlives a reload in the same tab. So
    // the first load meets the blocked open and the next one gets the real one.
    if (!sessionStorage.getItem('wasBlocked')) {
      sessionStorage.setItem('wasBlocked', 'yes');
      IDBFactory.prototype.open = () => {
        throw new Error('blocked');
      };
    }
  });
  await page.goto('/');
  await expect(page.getByText("Tavelo can't open its storage in this browser.")).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expectSomeText(page);
  await expect(page.getByRole('button', { name: 'Try again' })).toHaveCount(0);
});

test("an app that doesn't arrive says so, and can be tried again", async ({ page, expectedErrors }) => {
  expectedErrors.push(/Failed to load resource/);
  const scripts = '**/_expo/static/js/**';
  await page.route(scripts, (route) => route.abort());
  await page.goto('/');
  await expect(page.getByText("Tavelo isn't loaded yet.")).toBeVisible();
  await page.unroute(scripts);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expectSomeText(page);
});

test('a line that is only slow is not called a dead one', async ({ page }) => {
  await page.clock.install();
  await page.route('**/_expo/static/js/**', () => {});
  // The scripts stay pending, as their route neither answers nor aborts. Waiting for the load
  // event would hang here.
  await page.goto('/', { waitUntil: 'commit' });
  const advice = page.getByText('Check your network');
  await expect(page.getByRole('heading', { name: 'Tavelo' })).toBeVisible();
  // Time moves by hand: no advice at 10 s, advice at 30 s with '/' silent too, and none again 5 s
  // after '/' answers.
  await page.clock.runFor(10_000);
  await expect(page.getByText('Still loading')).toBeVisible();
  await expect(advice).toBeHidden();

  const silence = () => {};
  await page.route('/', silence);
  await page.clock.runFor(20_000);
  await expect(advice).toBeVisible();
  await page.unroute('/', silence);
  await page.clock.runFor(5_000);
  await expect(advice).toBeHidden();
});
