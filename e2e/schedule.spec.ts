import { type Page } from '@playwright/test';

import { expect, findAudit, signIn, test } from './journey';

const search = (page: Page) => page.getByPlaceholder('Search by questionnaire or location');

async function openSchedule(page: Page) {
  await signIn(page);
  await page.getByText('Schedules', { exact: true }).click();
  await expect(page.getByText('Corner Shop Kota Tua').first()).toBeVisible();
}

test('the day is searched, grouped and filtered, and is as it was when one comes back', async ({ page, backend }) => {
  const questionnaire = {
    questionnaireID: 'porch-1',
    questionnaireIndexID: 'porch',
    title: 'Porch Round',
    questions: [],
  };
  await backend.audits({ questionnaire, siteID: 'jakarta-sudirman' });
  await openSchedule(page);
  await search(page).fill('Sudirman');
  await expect(page.getByText('Corner Shop Kota Tua')).toHaveCount(0);
  await page.getByText('Location', { exact: true }).click();
  await page.getByText('Café Sudirman').click();
  await expect(page).toHaveURL(/filtered/);
  await expect(page.getByText('Coffee Quality')).toBeVisible();

  await page.getByRole('button', { name: 'Filter & Sort' }).click();
  await page.getByRole('button', { name: 'Status', exact: true }).first().click();
  await page.getByRole('checkbox', { name: 'Not Started' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(page).toHaveURL(/statuses=not-started/);
  const rows = page.getByRole('button', { name: /Café Sudirman/ });
  await expect(rows.filter({ hasText: 'Porch Round' })).toBeVisible();
  await expect(rows.filter({ hasNotText: 'Not Started' })).toHaveCount(0);

  for (const address of [/filter-option/, /filtered/, /home\/schedule/]) {
    await page.goBack();
    await expect(page).toHaveURL(address);
  }
  const expectSameList = async () => {
    await expect(search(page)).toHaveValue('Sudirman');
    await expect(page.getByText('Café Sudirman')).toBeVisible();
    await expect(page.getByText('Corner Shop Kota Tua')).toHaveCount(0);
  };
  await expectSameList();
  await page.reload();
  await expectSameList();
});

test('a group opens without a network, also for the first time', async ({ page, context }) => {
  await openSchedule(page);
  await expect(page.getByText('Updated', { exact: true })).toBeVisible();
  await page.getByText('Location', { exact: true }).click();
  await expect(page.getByText('Café Sudirman')).toHaveCount(1);
  await context.setOffline(true);
  await expect(page.getByText(/offline/i).first()).toBeVisible();
  await page.getByText('Café Sudirman').click();
  await expect(page.getByText('Coffee Quality')).toBeVisible();
});

test('without a network the day stays, and what needs one says so', async ({ page, context }) => {
  await openSchedule(page);
  const row = page.getByText('Corner Shop Kota Tua').first();
  const place = await row.boundingBox();
  await context.setOffline(true);
  await expect(page.getByText(/offline/i).first()).toBeVisible();
  expect(await row.boundingBox(), 'the row under a finger').toEqual(place);
  await page.getByText('Issues', { exact: true }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Not Available Offline');
  await page.keyboard.press('Escape');

  const fresh = page.waitForResponse((reply) => reply.url().includes('/v1.0/schedules/lite') && reply.ok());
  await context.setOffline(false);
  await fresh;
  await page.getByText('Issues', { exact: true }).click();
  await expect(page).toHaveURL(/home\/issues/);
  await context.setOffline(true);
  await expect(page.getByText(/not available/i).first()).toBeVisible();
});

test('among 300 audits the search stays in view, and a press hits the row that it was aimed at', async ({
  page,
  backend,
}) => {
  await backend.reset({ scenario: 'large' });
  await signIn(page);
  await page.getByText('Schedules', { exact: true }).click();
  await expect(page.getByText('All Schedules (300)')).toBeVisible();
  const rows = page.getByRole('button', { name: /Corner Shop/ });
  const shownWhileScrolling = await rows.first().evaluate(async (row) => {
    let list = row.parentElement!;
    while (list.scrollHeight <= list.clientHeight) list = list.parentElement!;
    const { left, bottom } = list.getBoundingClientRect();
    const texts = [];
    for (let step = 0; step < 60; step++) {
      list.scrollTop += 100;
      await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
      texts.push(document.elementFromPoint(left + 60, bottom - 150)?.closest('[role=button]')?.textContent);
    }
    return texts;
  });
  expect(shownWhileScrolling).not.toContain(undefined);
  await expect(page.getByText('Corner Shop Cikini 1', { exact: true })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Location', exact: true })).toBeInViewport();

  await search(page).fill('Kemang');
  await expect(page.getByText('All Schedules (50)')).toBeInViewport();
  await page.mouse.wheel(0, 1500);
  const { x, y } = (await search(page).boundingBox())!;
  const row = rows.filter({ hasText: 'Corner Shop Kemang 4' }).filter({ hasText: 'Coffee Quality' });
  await row.scrollIntoViewIfNeeded();
  expect(await search(page).boundingBox()).toMatchObject({ x, y });
  await row.click();
  await expect(page.getByRole('dialog')).toContainText('Coffee Quality');
  await expect(page.getByRole('dialog')).toContainText('Corner Shop Kemang 4');
});

test("an organisation's settings that the server refuses take no team audit away", async ({ page, backend }) => {
  await backend.audits({
    questionnaire: { questionnaireID: 'racks-1', questionnaireIndexID: 'racks', title: 'Racks', questions: [] },
    siteID: 'jakarta-cakung',
    userID: 'bram',
    members: ['citra'],
  });
  await page.context().setGeolocation({ latitude: -6.1664, longitude: 106.9364 });
  await backend.faults({ method: 'GET', path: '/v1.0/organizations/features/user-auth', status: 429 });
  await signIn(page, 'leader@demo.test');
  await findAudit(page, 'Racks');
  await expect(page.getByRole('button', { name: 'Check In', exact: true })).toBeVisible();
  await expect(page.getByText('Team Audit is not available')).toHaveCount(0);
});
