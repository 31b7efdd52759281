/*
 * Follows people through the screens around the home page: reports and their filter,
 * notifications, scores, and a page left alone. Tests sign in, act on the page and read the result
 * from accessible names, the address or a newly opened tab. Changes by others and the passing of
 * time come from outside the page, through the back end's fixture or plain requests to its
 * interface. Because lists refresh when a screen is entered again, several tests leave a screen
 * and return before they look at it a second time.
 */
import { type APIRequestContext, type Page } from '@playwright/test';

import { dayjs } from '@/domain/dates';

import { expect, openAudit, signIn, test } from './journey';
import { submit } from './last-steps';
import { chooseFiles, makePhoto } from './photos';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const download = (page: Page) => page.getByTestId('report-download-btn');

async function openReports(page: Page, email?: string) {
  await signIn(page, email);
  await page.getByText('Reports', { exact: true }).click();
  await expect(page).toHaveURL(/home\/report/);
}

async function visitSettings(page: Page) {
  await button(page, 'Settings').click();
  await expect(page).toHaveURL(/settings/);
  await page.goBack();
}

/** Until the text can be seen at the end of a list. */
async function scrollTo(page: Page, text: string) {
  // Each round moves the list on and looks briefly, as further entries may load only when the end
  // comes near. The pointer is placed first because the wheel acts on what lies under it.
  await expect(async () => {
    await page.mouse.move(200, 500);
    await page.mouse.wheel(0, 800);
    await expect(page.getByText(text)).toBeVisible({ timeout: 300 });
  }).toPass();
}

test('a submitted audit is found at the top of today, and can be read once its file is made', async ({
  page,
  backend,
}) => {
  const questions = [{ type: 'open', content: 'How are the windows?', photoLimit: 1 }];
  const questionnaire = { questionnaireID: 'windows-1', questionnaireIndexID: 'windows', title: 'Windows', questions };
  await backend.audits({ questionnaire });
  await signIn(page);
  await openAudit(page, 'Windows');
  await page.getByRole('textbox', { name: 'How are the windows?' }).fill('Clean <b>enough</b>');
  const photo = await makePhoto(400, 300);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await expect(button(page, 'Image 1')).toBeVisible();
  await button(page, 'Review').click();
  await submit(page);
  await button(page, 'Got It!').click();

  await page.getByText('Reports', { exact: true }).click();
  await expect(download(page).first()).toHaveAccessibleName(/Windows/);
  await download(page).first().click();
  await expect(page.getByText('Report is being generated')).toBeVisible();

  // The back end's clock jumps 31 seconds ahead, so nobody has to wait for the file to be made.
  // Going to the issues and back then makes the list load again.
  await backend.setClock(new Date(Date.now() + 31_000).toISOString());
  await page.getByText('Issues', { exact: true }).first().click();
  await page.getByText('Reports', { exact: true }).first().click();
  // The listener stands outside the loop below, since any of its presses may be the one that opens
  // the tab.
  const opened = page.waitForEvent('popup');
  await expect(async () => {
    await download(page).first().click();
    // Two pages are this one and the report. The loop ends as soon as there are two, because a
    // further press would open a third and the count would never fit again.
    await expect.poll(() => page.context().pages().length, { timeout: 1_000 }).toBe(2);
  }).toPass();
  const file = await opened;
  // The tags must be readable as they were typed. Had the report taken them for markup, only
  // "Clean enough" would be there and this text would not be found.
  await expect(file.getByText('Clean <b>enough</b>')).toBeVisible();
  const picture = file.getByRole('img', { name: 'Photo 1' });
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
});

test('a site shows all of its forty reports, also after the list was pulled down', async ({ page }) => {
  await openReports(page);
  await button(page, 'Last 7 Days').click();
  await button(page, 'Location').click();
  await page.getByRole('button', { name: 'Corner Shop Kota Tua' }).click();
  await scrollTo(page, 'Showing 40 of 40 reports');
  // A browser can't pull; coming back refreshes the same way.
  await visitSettings(page);
  await scrollTo(page, 'Showing 40 of 40 reports');
  await page.mouse.wheel(0, -20_000);
  await page.getByRole('button', { name: 'Café Braga' }).click();
  // Opening one site closes the other, so the first download button on the page now belongs to the
  // site just opened.
  await expect(page.getByRole('button', { name: 'Corner Shop Kota Tua' })).toHaveAttribute('aria-expanded', 'false');
  await expect(download(page).first()).toHaveAccessibleName(/Café Braga/);
});

test('a filter holds through a reload, and its reset shows today', async ({ page }) => {
  await openReports(page, 'admin@demo.test');
  await page.getByLabel('Filter & Sort').click();
  // Waits until the dialog has gone, because the next row lies behind it and the next call looks
  // for names in whatever dialog is open.
  const choose = async (row: string, names: string[]) => {
    await button(page, row).click();
    for (const name of names) await page.getByRole('dialog').getByText(name, { exact: true }).first().click();
    await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
  };
  await choose('Site', ['Café Sudirman', 'Café Braga']);
  await choose('Auditor', ['Ayu Lestari']);
  await button(page, 'Date').click();
  await page.getByRole('dialog').getByText('Custom Date', { exact: true }).click();
  // The day is that of Jakarta, not of the machine running the test: at 20:00 UTC it is already
  // 03:00 of the next day there.
  const yesterday = dayjs().tz('Asia/Jakarta').subtract(1, 'day');
  // The calendar opens on the current month. On 1 March yesterday is 28 February, the last of its
  // 28 days, and its button is found only one month back.
  if (yesterday.date() === yesterday.daysInMonth()) await button(page, 'Previous month').click();
  await button(page, yesterday.format('D MMMM YYYY')).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await button(page, 'Sort by Oldest Date').click();
  await button(page, 'Apply').click();
  await expect(download(page).first()).toHaveAccessibleName(/Café (Sudirman|Braga)/);
  // Reads the names in the order shown, so the comparison after the reload covers the sorting as
  // well as the choice.
  const names = () => download(page).evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')));
  const shown = await names();
  expect(shown).toHaveLength(3);
  await page.reload();
  await expect.poll(names).toEqual(shown);

  await page.getByLabel('Filter & Sort').click();
  await button(page, 'Reset').click();
  await expect(button(page, 'Today')).toHaveAttribute('aria-pressed', 'true');
  // The filter is held in the address, and a reset must leave no part of it there.
  expect(new URL(page.url()).search).toBe('');
});

/** A colleague gives one of the sample issues to somebody, on another device. */
async function assignElsewhere(request: APIRequestContext, questionText: string, assignedTo: string) {
  const state = await (await request.get('/_dev/state')).json();
  // The issue is found by its text, as the tests don't fix its ID. If none has this text, taking
  // the fields from undefined throws and the test ends here.
  const { issueID, type } = state.data.issues.find(
    (issue: { questionText: string }) => issue.questionText === questionText,
  );
  const account = { email: 'leader@demo.test', password: 'demo-password', appVersion: '2.0' };
  const login = await (await request.post('/v1.0/users/v2/login', { data: account })).json();
  // The leader signs in by a request, without a page, and the token from that reply authorises the
  // change. The signed-in page of the test has no part in it.
  const reply = await request.put('/v1.0/issues/issues/update', {
    headers: { Authorization: login.data.authorization },
    data: { issueID, type, assignedTo, version: 'v2', triggerNotification: true },
  });
  expect(reply.ok()).toBe(true);
}

test('who is told of an issue finds it under the bell', async ({ page, request, backend }) => {
  await signIn(page, 'member@demo.test');
  // Makes sure that nothing is unread at the start, so the dot seen later can only come from what
  // follows.
  await expect(page.getByTestId('unread-dot')).toBeHidden();
  await assignElsewhere(request, 'Prepare the boxes for the year-end stock count', 'citra');

  await backend.push('citra', { data: { type: 'issue', key: '', value: '' } });
  await expect(page.getByTestId('unread-dot')).toBeVisible();
  await button(page, /^Notifications/).click();
  await button(page, 'Filter').click();
  await button(page, 'Unread').click();
  await button(page, 'Apply').click();
  // Without exact, upper and lower case don't matter and a part of the name is enough.
  await page.getByRole('button', { name: 'Prepare The Boxes' }).click();
  await expect(page).toHaveURL(/issues\/details/);
  await page.goBack();
  // Opening the notification has made it a read one, so the list of unread ones, still filtered
  // after going back, is empty.
  await expect(page.getByText('No Notifications Found')).toBeVisible();
  // It has such a button, too.
  await expect(page.getByText('Questionnaires updated successfully')).toBeHidden();
  await button(page, 'Close').click();
  await expect(page.getByTestId('unread-dot')).toBeHidden();
});

test('scores stay through a failed refresh and without a network, and go with their person', async ({
  page,
  context,
  backend,
  expectedErrors,
}) => {
  const own = page.getByRole('img', { name: /^My Tasks: / }).first();
  await signIn(page);
  await button(page, 'Overview').click();
  await expect(own).toBeVisible();
  // The accessible name contains the score, so keeping this text is enough to compare it after the
  // failure, offline and for the next person.
  const score = await own.getAttribute('aria-label');

  expectedErrors.push(/status of 503/);
  await backend.faults({ method: 'POST', path: '/v1.0/statistics/*', times: 1, status: 503 });
  await button(page, 'Refresh').click();
  await expect(page.getByText('Failed to obtain data! Please refresh the page.')).toBeVisible();
  // One refused request must bring the message but leave the old score in place.
  await expect(own).toHaveAccessibleName(score!);

  await context.setOffline(true);
  await expect(page.getByText('You are offline', { exact: true })).toBeVisible();
  await expect(own).toHaveAccessibleName(score!);
  await context.setOffline(false);
  await expect(button(page, 'Refresh')).toBeVisible();

  await page.getByTestId('logout-button').click();
  await button(page, 'Yes').click();
  await expect(page).toHaveURL(/login/);
  await signIn(page, 'member@demo.test');
  await button(page, 'Overview').click();
  await expect(own).toBeVisible();
  // Seeing the same name again would mean that the first person's scores had outlasted the logout.
  expect(await own.getAttribute('aria-label')).not.toBe(score);
});

/** How often the page was drawn anew during half a second. */
const countFrames = (page: Page) =>
  page.evaluate(async () => {
    // Counts the calls that ask for a frame. A loop already under way is caught in its next round,
    // when it looks the function up on window again. An animation done purely in CSS makes no such
    // call and isn't seen.
    const original = window.requestAnimationFrame;
    let frames = 0;
    window.requestAnimationFrame = (draw) => {
      frames++;
      return original(draw);
    };
    await new Promise((resolve) => setTimeout(resolve, 500));
    // The original is put back because the poll below calls this again and again, and the wrappers
    // would otherwise pile up.
    window.requestAnimationFrame = original;
    return frames;
  });

test('a page that nobody touches rests, and spares the battery', async ({ page }) => {
  await signIn(page);
  await expect(page.getByText('Reports', { exact: true })).toBeVisible();
  // One half second without a single request for a frame is enough, so animations from opening the
  // page may run out first, while an endless one keeps the count above 0.
  await expect.poll(() => countFrames(page)).toBe(0);
});
