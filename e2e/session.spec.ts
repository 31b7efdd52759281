/*
 * Drives sign-in in a real browser, against a backend whose faults and clock the tests set. The
 * tests disturb a session with a reload, a slow or failing server, a second device or an expired
 * token, and then check what the person sees. Faults are in place before the step they should
 * meet, and waits for a reply begin before the action that causes it, as a quick reply would be
 * missed otherwise. storedText reads the browser's own storage, so a test can look there for
 * secrets.
 */
import { type Page } from '@playwright/test';

import { fillInSignIn } from '../scripts/sign-in';
import { expect, findAudit, signIn, test } from './journey';

/** Everything that the page has stored, as one text. */
const storedText = (page: Page) =>
  page.evaluate(async () => {
    const texts = [JSON.stringify(localStorage), JSON.stringify(sessionStorage), document.cookie];
    // Turns a stored value into text by walking its values. Names of members are left out, and
    // null ends up as the word null.
    const textOf = (value: unknown): string => {
      if (value instanceof ArrayBuffer || ArrayBuffer.isView(value)) {
        // One character comes out for each byte, so a password written in ASCII is found even
        // inside binary data.
        return new TextDecoder('latin1').decode(value as ArrayBuffer);
      }
      if (value instanceof CryptoKey) return '';
      return typeof value === 'object' && value ? Object.values(value).map(textOf).join('\n') : String(value);
    };
    for (const { name } of await indexedDB.databases()) {
      const database = await new Promise<IDBDatabase>((resolve) => {
        const request = indexedDB.open(name!);
        request.onsuccess = () => resolve(request.result);
      });
      for (const store of database.objectStoreNames) {
        const entries = await new Promise<unknown[]>((resolve) => {
          const request = database.transaction(store).objectStore(store).getAll();
          request.onsuccess = () => resolve(request.result);
        });
        texts.push(...entries.map(textOf));
      }
      database.close();
    }
    return texts.join('\n');
  });

test('a person signs in and is still in after a reload, with no secret stored in the clear', async ({ page }) => {
  const login = page.waitForResponse('**/v2/login');
  await signIn(page);
  const token = (await (await login).json()).data.authorization;
  await page.reload();
  await expect(page).toHaveURL(/home-page/);
  await expect(page.getByRole('button', { name: 'Login', exact: true })).toHaveCount(0);

  // The session must have reached the storage first; an empty storage would pass the check for
  // secrets without proving anything.
  await expect.poll(() => storedText(page)).toContain('authenticated');
  const stored = await storedText(page);
  for (const secret of ['demo-password', token]) expect(stored.includes(secret)).toBe(false);
});

test('a page that is opened as soon as the login is done finds the session', async ({ page, backend }) => {
  // A busy device, which stores the session's secrets late.
  await page.addInitScript(() => {
    // Bound, because the native method fails when it is called without its own object.
    const encrypt = crypto.subtle.encrypt.bind(crypto.subtle);
    crypto.subtle.encrypt = async (...input) => {
      await new Promise((resolve) => setTimeout(resolve, 500));
      return encrypt(...input);
    };
  });
  await backend.faults({ method: 'POST', path: '/v1.0/users/loggedDevice/tavelo-app', delayMs: 2000 });
  await signIn(page);
  // Loads a new page at once; the test adds no wait of its own for the slowed encryption or the
  // delayed reply.
  await page.goto('/home/schedule');
  await expect(page.getByPlaceholder('Search by questionnaire or location')).toBeVisible();
});

test('a server in trouble signs nobody out; one that refuses the session does, and the person reads why', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/50[03]|401/);
  await signIn(page);
  await backend.faults({ method: '*', path: '/v1.0/*', status: 500 });
  await backend.faults({ method: '*', path: '/identitytoolkit*', status: 503 });
  // Listens before the reload. Waiting for the finished body below makes sure that the failure has
  // reached the page before anything is pressed.
  const isRefused = page.waitForResponse((response) => response.url().includes('/user-roles/all'));
  await page.reload();
  await (await isRefused).finished();
  await page.getByText('Schedules', { exact: true }).click();
  await expect(page.getByPlaceholder('Search by questionnaire or location')).toBeVisible();

  // The old page would ask once more, and read it in place of the new one.
  await page.goto('about:blank');
  // The first faults cover the same paths as the next one, so they go before the 401 is set.
  await backend.endFaults();
  await backend.faults({ method: '*', path: '/v1.0/*', status: 401 });
  await page.goto('/home/home-page');
  await expect(page.getByRole('alertdialog')).toContainText('Session Expired');
  await expect(page.getByText('Please re-login')).toHaveCount(0);
  await page.getByRole('button', { name: 'Sign In' }).click();
  await expect(page.getByRole('button', { name: 'Login', exact: true })).toBeVisible();
});

test('a wrong password is explained, and what was typed stays', async ({ page, expectedErrors }) => {
  expectedErrors.push(/401|403|400/);
  await page.goto('/login');
  await page.getByLabel('Email Address/User ID').fill('auditor@demo.test');
  await page.getByLabel('Password', { exact: true }).fill('wrong');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Wrong password.')).toBeVisible();
  await expect(page.getByLabel('Email Address/User ID')).toHaveValue('auditor@demo.test');
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue('wrong');
});

test('an account is signed in on one device: the second one asks, and the first one is told', async ({
  page,
  browser,
  baseURL,
}) => {
  // The new device answers the question and gets in; the other one, without a reload, must show
  // the dialog and land on the login page.
  const takeOver = async (device: Page, other: Page) => {
    await fillInSignIn(device);
    await device.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
    await expect(device).toHaveURL(/home-page/);
    await expect(other.getByRole('alertdialog')).toContainText('Session Ended');
    await other.getByRole('button', { name: 'OK' }).click();
    await expect(other).toHaveURL(/login/);
  };
  await signIn(page);
  // Leaves a dialog open on the first device, so that the takeover has to deal with one.
  await findAudit(page, 'Store Standards');
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Close' })).toBeVisible();
  const second = await browser.newPage({ baseURL });
  await second.goto('/login');
  await takeOver(second, page);
  await second.reload();
  await expect(second).toHaveURL(/home-page/);

  // Nothing that was open before lies over the schedules.
  await takeOver(page, second);
  await findAudit(page, 'Store Standards');
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Close' })).toBeVisible();
  await second.reload();
  await expect(second.getByRole('button', { name: 'Login', exact: true })).toBeVisible();
  await second.close();
});

test('a token that expires is renewed once for all requests that wait for it', async ({ page, context, backend }) => {
  await context.clock.install();
  await signIn(page);
  // Leaves the app, so that no request of the old page falls between the two clock changes.
  await page.goto('about:blank');
  const later = new Date(Date.now() + 2 * 60 * 60 * 1000).toISOString();
  await backend.setClock(later);
  await context.clock.setSystemTime(later);
  // Holding the renewal for a second lets other requests queue up behind it; if each asked for
  // itself, renewals would hold more than one entry.
  await backend.faults({ method: 'POST', path: '/v1.0/users/refresh-token', delayMs: 1000, times: 1 });
  const renewals: string[] = [];
  const refused: number[] = [];
  page.on('request', (request) => {
    if (request.url().includes('refresh-token')) renewals.push(request.url());
  });
  page.on('response', (response) => {
    if (response.status() === 401) refused.push(response.status());
  });
  // A busy machine draws so late that the network seems idle before the first request.
  const isChecked = page.waitForResponse('**/user-roles/all');
  await page.goto('/home/home-page');
  await isChecked;
  await page.waitForLoadState('networkidle');
  expect(renewals).toHaveLength(1);
  // Without a single 401, the token was renewed before a request went out with the old one, and
  // not after a refusal.
  expect(refused).toHaveLength(0);
  await expect(page).toHaveURL(/home-page/);
});
