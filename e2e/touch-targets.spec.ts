/*
 * Tests in the laid out page whether presses land where they are aimed. findSmallTargets runs in
 * the browser, probes around the middle of what can be pressed and returns lines such as 'Login:
 * top'; the first test walks through the screens and wants an empty list on each. The other tests
 * press a button whose icon is replaced meanwhile, and try the buttons of the login page while a
 * message is shown.
 */
import { type Page } from '@playwright/test';

import { expect, findAudit, signIn, test } from './journey';

/** Pressable things that take presses in less than 44 × 44, or lose some to a neighbour. */
const findSmallTargets = (page: Page) =>
  page.evaluate(() => {
    // Serves twice: it finds the targets, and through closest it tells which of them would take a
    // press at a point.
    const pressable = 'button, a[href], [role="button"], [role="tab"], [role="switch"], [role="checkbox"]';
    return [...document.querySelectorAll(pressable)].flatMap((target) => {
      // A link inside a text is as high as its line.
      const isInText = [...target.parentElement!.childNodes].some((node) => node instanceof Text && node.data.trim());
      if (isInText || target.matches(':disabled, [aria-disabled="true"]')) return [];
      // elementFromPoint knows only what is inside the window, so the target is brought to the
      // middle, with room around it for the probes.
      target.scrollIntoView({ block: 'center', inline: 'center' });
      const { left, right, top, bottom } = target.getBoundingClientRect();
      const [x, y] = [(left + right) / 2, (top + bottom) / 2];
      // A press on something pressable inside the target is no miss. Empty background is one:
      // taker is null then, and contains(null) gives false.
      const isMissedAt = ([pointX, pointY]: readonly [number, number]) => {
        const hit = document.elementFromPoint(pointX, pointY);
        const taker = hit?.closest(pressable) ?? null;
        // Nothing can be pressed outside the window.
        return hit !== null && taker !== target && !target.contains(taker);
      };
      // Something else lies over it.
      if (left === right || isMissedAt([x, y])) return [];
      // Probes 21 from the middle, or 2 inside the edge where that is farther out. A target from
      // 100 to 124 has its middle at 112 and is probed at 91 and 133, outside itself, so it needs
      // a larger area for presses. One from 0 to 200 is probed at 2 and 198, where a neighbour
      // might overlap it.
      const missed = Object.entries({
        left: [Math.min(left + 2, x - 21), y],
        right: [Math.max(right - 2, x + 21), y],
        top: [x, Math.min(top + 2, y - 21)],
        bottom: [x, Math.max(bottom - 2, y + 21)],
      } as const).filter(([, point]) => isMissedAt(point));
      const name = target.getAttribute('aria-label') || target.textContent || target.id;
      return missed.map(([side]) => `${name}: ${side}`);
    });
  });

test('a finger hits whatever can be pressed, and not its neighbour', async ({ page }) => {
  const check = async (screen: string) => {
    // Measures again until the list is empty, because a screen may still be moving when it is
    // first looked at. A lasting fault fails after 15 seconds, with the name of the screen.
    await expect(async () => expect(await findSmallTargets(page), screen).toEqual([])).toPass({ timeout: 15_000 });
  };
  for (const [path, last] of [
    ['/forgot-password', 'Back to Login'],
    ['/login', 'Contact Us'],
  ] as const) {
    await page.goto(path);
    await expect(page.getByText(last)).toBeVisible();
    await check(path);
  }

  await signIn(page);
  await expect(page.getByText('SCHEDULES')).toBeVisible();
  await check('home page');
  await findAudit(page, 'Store Standards Audit');
  const begin = page.getByRole('button', { name: /^(Check In|Continue)$/ });
  await expect(begin).toBeVisible();
  await check('start sheet');
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(begin).toBeHidden();
  await check('schedules');
  await page.getByRole('button', { name: 'Filter & Sort' }).click();
  await expect(page.getByText('Ascending')).toBeVisible();
  await check('filter');
  await page.getByRole('button', { name: 'Back' }).last().click();

  await findAudit(page, 'Store Standards Audit');
  await begin.click();
  await page.getByText('Red Flag').first().click();
  await expect(page.getByText('Medium')).toBeVisible();
  await check('questions');
  // The query names the open audit, so it is carried over to the screens that are opened by
  // address.
  const { search } = new URL(page.url());
  for (const path of ['overview', 'summary', 'signature']) {
    await page.goto(`/questionnaire/${path}${search}`);
    await expect(page.getByRole('button', { name: 'Back' })).toBeVisible();
    await check(path);
  }

  await page.goto('/settings');
  for (const choice of [/^Language/, /^Download Mode/]) {
    await page.getByRole('button', { name: choice }).click();
    await expect(page.getByRole('dialog').getByRole('button', { name: 'Close' })).toBeVisible();
    await check(String(choice));
    // The dialog has to go before the next choice, which it would otherwise cover.
    await page.keyboard.press('Escape');
  }
});

test('a press counts though the button draws something else meanwhile', async ({ page }) => {
  await page.goto('/login');
  const button = page.getByRole('button', { name: /^Language/ });
  // On its edge: the rest of the circle is empty.
  const { x, y, height } = (await button.locator('circle').boundingBox())!;
  await page.mouse.move(x, y + height / 2);
  await page.mouse.down();
  // Puts a copy in place of the icon between press and release, so the element that took the press
  // is no longer in the page when the button is let go.
  await button.evaluate(({ firstElementChild: icon }) => icon!.replaceWith(icon!.cloneNode(true)));
  await page.mouse.up();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a message covers no button of the page', async ({ page, expectedErrors }) => {
  expectedErrors.push(/40\d/);
  await page.goto('/login');
  await page.getByLabel('Email Address/User ID').fill('auditor@demo.test');
  await page.getByLabel('Password', { exact: true }).fill('wrong-password');
  const login = page.getByRole('button', { name: 'Login', exact: true });
  for (const width of [360, 820, 1440]) {
    await page.setViewportSize({ width, height: 800 });
    // Each width gets a failed login of its own, so a fresh message is in view when the buttons
    // are tried.
    await login.click();
    // The one before it may still be leaving.
    await expect(page.getByText('Wrong password').last()).toBeVisible();
    for (const button of [login, page.getByRole('button', { name: /Language|Activate|Contact/ })]) {
      // A trial makes the checks of a click, also that nothing covers the point, but doesn't
      // press. The short limit leaves little time to outwait the message.
      for (const each of await button.all()) await each.click({ trial: true, timeout: 1_000 });
    }
  }
});
