/*
 * Tries out single controls on the page at /kit, such as popovers, sheets, a notice and a long
 * list. The page is opened anew before each test, without signing in, so nothing stays open for
 * the next one. The tests press controls by name and check what is visible, what holds the focus
 * or what is measured in the page itself. `test` comes from the journeys, so an unexpected error
 * in the browser's console fails these too.
 */
import { type Page } from '@playwright/test';

import { expect, test } from './journey';

test.beforeEach(({ page }) => page.goto('/kit'));

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

test('a touch on a button outside closes the popover and presses the button', async ({ page }) => {
  const content = page.getByText('Counted by the auditor');
  await button(page, 'Popover').tap();
  await expect(content).toBeVisible();
  // A single tap has to do both: had it only closed the popover, the address would still be that
  // of the kit.
  await button(page, 'Back').tap();
  await expect(page).not.toHaveURL(/kit/);
  await expect(content).toHaveCount(0);
});

test('who clears a search can type the next one at once', async ({ page }) => {
  const field = page.getByRole('searchbox');
  await field.fill('depot');
  await button(page, 'Clear search').tap();
  await expect(field).toHaveValue('');
  await expect(field).toBeFocused();
});

test('a low sheet closes by its own button', async ({ page }) => {
  await button(page, 'Low sheet').tap();
  await button(page, 'Done').tap();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a notice makes room for a menu that opens', async ({ page }) => {
  await button(page, 'Default').tap();
  const notice = page.getByText('Saved', { exact: true });
  await notice.waitFor();
  await page.getByRole('button', { name: /^Quality/ }).tap();
  await expect(page.getByRole('button', { name: /^High/ })).toBeVisible();
  // It goes by itself after six seconds.
  await expect(notice).toBeVisible();
  expect((await notice.boundingBox())!.y).toBeLessThan(100);
});

test('whatever can be pressed or filled in has a name', async ({ page }) => {
  // Waits for the page to be drawn; an empty one would hold nothing nameless and pass.
  await expect(button(page, 'Measure 200 list rows')).toBeVisible();
  // The snapshot has a line for each element, with its name in quotes. `- button "Save"` doesn't
  // match, while `- button` and `- button [disabled]:` do, as nothing but states may follow the
  // role.
  const nameless = /^\s*- (button|checkbox|combobox|link|radio|searchbox|slider|switch|tab|textbox)( \[.*\])?:?$/gm;
  const roles = (await page.locator('body').ariaSnapshot()).match(nameless);
  expect(roles).toBeNull();
});

test('what opens last lies on top, holds the focus, and gives it back on Escape', async ({ page }) => {
  const layers = [
    { opener: 'Sheet', dialog: page.getByRole('dialog', { name: 'Sheet', exact: true }) },
    { opener: 'Sheet over the sheet', dialog: page.getByRole('dialog', { name: 'The upper sheet' }) },
    { opener: 'Alert dialog', dialog: page.getByRole('alertdialog', { name: 'Delete the answers?' }) },
    { opener: 'Popover in the dialog', dialog: page.getByRole('dialog', { name: 'Popover in the dialog' }) },
  ];
  const hasFocus = (name: string) =>
    page.waitForFunction((wanted) => document.activeElement?.textContent === wanted, name);

  let place = page.locator('body');
  for (const { opener, dialog } of layers) {
    await place.getByRole('button', { name: opener, exact: true }).press('Enter');
    // Only what nothing covers can be pressed.
    await dialog.getByRole('button').first().click({ trial: true });
    // Tab must go round within the dialog. If the focus left it, nothing in it would match
    // `:focus` and the count would be 0.
    for (let step = 0; step < 12; step++) {
      await page.keyboard.press('Tab');
      await expect(dialog.locator(':focus'), `step ${step} in "${opener}"`).toHaveCount(1);
    }
    place = dialog;
  }
  // From the top down, each Escape may close just one layer. After the first, the focus must be on
  // "Popover in the dialog", a button in the alert dialog, so that one must still be open.
  for (const { opener, dialog } of layers.toReversed()) {
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();
    await hasFocus(opener);
  }
});

test('Escape in a field gives up a word that is being composed, and only the next one closes the sheet', async ({
  page,
}) => {
  const sheet = page.getByRole('dialog', { name: 'Sheet', exact: true });
  // Playwright's keyboard can't leave a word half composed, so the browser is driven by the
  // DevTools protocol, which needs Chromium.
  const keyboard = await page.context().newCDPSession(page);
  await button(page, 'Sheet').tap();
  const mention = sheet.getByRole('textbox', { name: 'Mention somebody' });
  for (const field of [sheet.getByPlaceholder('A field'), mention]) {
    await field.focus();
    await keyboard.send('Input.imeSetComposition', { text: '하', selectionStart: 1, selectionEnd: 1 });
    await page.keyboard.press('Escape');
    await expect(field).toBeFocused();
    await expect(sheet).toBeVisible();
    // Puts in a finished word, so that nothing is being composed when the last Escape comes.
    await keyboard.send('Input.insertText', { text: '하나' });
  }
  await page.keyboard.press('Escape');
  await expect(sheet).toBeHidden();
});

test('a list of 2,000 rows opens like one of 20, and no scrolling outruns the few rows that are drawn', async ({
  page,
}) => {
  const rows = page.getByRole('dialog').getByRole('button', { name: /^(Riverside|Harbour|Airport|Old Town|Station) / });
  const timeToOpen = async (opener: string) => {
    const start = Date.now();
    await button(page, opener).click();
    await rows.first().waitFor();
    return Date.now() - start;
  };
  const short = await timeToOpen('One of 20');
  await page.keyboard.press('Escape');
  // The short list must be gone first, or the next measurement could find its rows at once.
  await expect(rows).toHaveCount(0);
  const long = await timeToOpen('One of 2,000');
  // If the short list takes 150 ms, the long one must stay below 500. The fixed 200 keep small,
  // uneven times from failing it.
  expect(long).toBeLessThan(2 * short + 200);

  // 60 pictures with 400 points between them are faster than any finger.
  const { blankPictures, mostRows, lastRow } = await rows.first().evaluate(async (row) => {
    let list = row.parentElement!;
    while (!/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement!;
    const { top, bottom } = list.getBoundingClientRect();
    const drawn = () => [...list.querySelectorAll('[role="button"]')];
    const isDrawnAt = (y: number) =>
      drawn().some((each) => each.getBoundingClientRect().top <= y + 2 && each.getBoundingClientRect().bottom >= y - 2);

    let blankPictures = 0;
    let mostRows = 0;
    for (let picture = 0; picture < 60; picture++) {
      list.scrollTop += 400;
      await new Promise(requestAnimationFrame);
      // A picture counts as blank if a row is lacking at one of three heights: near the top, in
      // the middle or near the bottom.
      if (![top + 40, (top + bottom) / 2, bottom - 40].every(isDrawnAt)) blankPictures++;
      mostRows = Math.max(mostRows, drawn().length);
    }
    return { blankPictures, mostRows, lastRow: drawn().at(-1)?.textContent };
  });
  expect(lastRow).toMatch(/\d{3}/);
  expect(mostRows).toBeLessThan(60);
  // A busy machine may miss one.
  expect(blankPictures).toBeLessThan(4);
});

test('a button has another colour in focus only for those who use the keyboard', async ({ page }) => {
  const solid = button(page, 'Solid').first();
  const outlined = button(page, 'Outlined').first();
  const colorOf = () => solid.evaluate((element) => getComputedStyle(element).backgroundColor);
  const atRest = await colorOf();
  await solid.tap();
  await expect(solid).toBeFocused();
  // The colour of the press itself may last a moment.
  await expect.poll(colorOf).toBe(atRest);
  await outlined.focus();
  // Outlined must follow Solid in the tab order for this to come back to it. Arriving by key makes
  // the browser show a keyboard focus, unlike the tap above.
  await page.keyboard.press('Shift+Tab');
  await expect(solid).toBeFocused();
  expect(await colorOf()).not.toBe(atRest);
});

test('a browser has the typeface for each sign that phones draw with it', async ({ page }) => {
  await expect(button(page, 'Popover')).toBeVisible();
  const withoutFace = await page.evaluate(
    async (signs) => {
      // `load` gives the faces whose range covers the sign, so an empty list means that none is
      // declared for it.
      const faces = await Promise.all(signs.map((sign) => document.fonts.load('16px Poppins', sign)));
      return signs.filter((_, index) => faces[index]?.length === 0);
    },
    [...'Añőक€≤≥≠√π'],
  );
  expect(withoutFace).toEqual([]);
});
