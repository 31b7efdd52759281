/*
 * Plays discussions about an issue, and changes of its status, through real pages against a back
 * end that the tests can steer. Helpers find buttons by accessible name, open the comments and
 * type a text, and each test strings them together for one or two signed-in pages. A second person
 * gets a browser context of their own, so whatever one page sends can reach the other only through
 * the back end. Faults are set just before the step that is to meet them, because they count or
 * drop requests from that moment on.
 */
import { type Browser, type Locator, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { expect, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';

const aisles = 'sample-issue-11';
const exits = 'sample-issue-6';

/**
 * Playwright ignores exact when the name is a pattern. A string must therefore equal the whole
 * name, while a pattern matches anywhere unless it is anchored with ^ or $.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/** A button that belongs to the comment with this text. */
const buttonAt = (page: Page, text: string, name: string) =>
  page
    .locator('div', { hasText: text })
    .filter({ has: button(page, name) })
    .last()
    .getByRole('button', { name, exact: true });
const submit = (page: Page) => button(page, 'Submit').click();

async function openComments(page: Page, issueID: string) {
  await page.goto(`/issues/details?issueID=${issueID}`);
  await page.getByRole('tab', { name: 'Activity' }).click();
  await button(page, 'Comments').click();
}

/**
 * The composer is a button until it is pressed, and only then a text box of the same name. The
 * text goes in key by key, as a person types, so the list of people can come up while a mention is
 * being written.
 */
async function write(page: Page, text: string) {
  await button(page, 'Add a comment...').click();
  await page.getByRole('textbox', { name: 'Add a comment...' }).pressSequentially(text);
}

/**
 * A separate context has its own cookies and storage, so this sign-in doesn't replace that of
 * another page. The baseURL makes relative addresses work; the test that restarts the back end
 * passes the address of its own server here.
 */
async function openAs(browser: Browser, baseURL: string | undefined, email: string) {
  const context = await browser.newContext({ baseURL, timezoneId: 'Asia/Jakarta', hasTouch: true });
  const page = await context.newPage();
  await signIn(page, email);
  return page;
}

test('two people discuss an issue, with a mention, files and reactions', async ({ page, browser, baseURL }) => {
  await signIn(page);
  await openComments(page, aisles);
  const leader = await openAs(browser, baseURL, 'leader@demo.test');
  // Both pages are open before anything is written. The leader's page isn't reloaded, so the
  // comment has to arrive there by itself.
  await openComments(leader, aisles);

  await write(page, 'Boxes again, @cit');
  await button(page, 'Citra Halim').click();
  await page.keyboard.type('can you help?');
  const photo = await makePhoto(400, 300);
  // A space and a "#" need escaping in an address, so the name tries that as well. The content is
  // no complete PDF, which is enough because only the button's label is checked.
  const note = { name: 'Plan #2.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await chooseFiles(page, () => page.getByTestId('audit-add-document').click(), [note]);
  await expect(button(page, 'Submit')).toBeEnabled();
  await submit(page);

  const said = leader.getByText('Boxes again, @Citra Halim can you help?');
  await expect(said).toBeVisible();
  await button(leader, 'Image 1').click();
  const picture = leader.getByRole('dialog').locator('img').last();
  // naturalWidth stays 0 until a picture has loaded, so a visible but broken image would not pass.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await leader.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await expect(button(leader, 'Document 1')).toHaveText('.pdf');

  await buttonAt(leader, 'Boxes again', 'Reply').click();
  await leader.getByRole('textbox', { name: 'Add a comment...' }).fill('She can');
  await submit(leader);
  await expect(page.getByText('She can')).toBeVisible();
  await expect(button(page, /^Ayu Lestari : Boxes again/)).toBeVisible();

  const react = async (person: Page) => {
    await buttonAt(person, 'Boxes again', 'React').click();
    await button(person, '👏').click();
  };
  // Both press at the same time, and both pages must arrive at a count of 2. If one reaction
  // replaced the other, the count would stay at 1.
  await Promise.all([react(page), react(leader)]);
  for (const person of [page, leader]) {
    await expect(person.getByRole('button', { name: /^👏 2: .*(Ayu Lestari|Bram Wijaya)/ })).toBeVisible();
  }

  await leader.getByRole('tab', { name: 'Details' }).click();
  await button(leader, /^Status/).click();
  await leader.getByRole('dialog').getByRole('button', { name: 'In Progress' }).click();
  await button(page, 'History').click();
  await expect(page.getByText(/from Open to In Progress/)).toBeVisible();
  await page.getByRole('tab', { name: 'Details' }).click();
  await expect(page.getByText('Citra Halim').last()).toBeVisible();
  await expect(page.getByText('In Progress')).toBeVisible();

  // Also who hasn't looked at the activity.
  await page.reload();
  // The reloaded page must show the unresolved issue before the leader goes on. Otherwise it might
  // simply load the resolved state, and the test would no longer show that the change arrives
  // live.
  await expect(button(page, 'Resolve This Issue')).toBeEnabled();
  await button(leader, 'Resolve This Issue').click();
  await button(leader, 'Resolve').click();
  await expect(button(page, 'Issue Resolved')).toBeVisible();
});

test('the video of a comment waits until somebody starts it, also in a tab of its own', async ({
  page,
  expectedErrors,
}) => {
  // Nothing that somebody uploaded may run, and the journey looks into the tab by a script.
  expectedErrors.push(/frame is sandboxed/);
  await signIn(page);
  await openComments(page, aisles);
  await write(page, 'Like this');
  await page.getByTestId('audit-add-video').click();
  await page.getByTestId('video-capture-btn').click();
  // The same button starts and ends the recording. Two seconds between the presses leave enough
  // video for the later check that playing gets past 0.2 seconds.
  await page.waitForTimeout(2_000);
  await page.getByTestId('video-capture-btn').click();
  await button(page, 'Use Video').click();
  await submit(page);
  await expect(page.getByRole('dialog')).toBeHidden();
  await button(page, 'Video 1').click();

  // Serves for the player in the dialog and for the one in the tab. A readyState above 1 means
  // that the current frame is there, so the player could start; after another half second the time
  // must still be near 0, and only the click may move it.
  const start = async (video: Locator) => {
    const read = (field: 'readyState' | 'currentTime') =>
      video.evaluate((player: HTMLVideoElement, name) => player[name], field);
    await expect.poll(() => read('readyState')).toBeGreaterThan(1);
    await page.waitForTimeout(500);
    expect(await read('currentTime')).toBeLessThan(0.1);
    await video.click();
    await expect.poll(() => read('currentTime')).toBeGreaterThan(0.2);
  };
  await start(page.getByRole('dialog').locator('video'));
  // The wait begins before the press, as a tab that opened earlier than the listener would be
  // missed.
  const opened = page.waitForEvent('popup');
  await button(page, 'Download').click();
  await start((await opened).locator('video'));
});

test('a comment whose answer is lost is there once, and what was typed since is not', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|WebSocket/);
  // The phone's clock is ten minutes slow.
  const now = Date.now() + 600_000;
  // If the phone shows 12:00, the back end has 12:10. A createdAt taken from the phone would lie
  // about 600,000 ms before "now" and fail the last check, which allows only 1,000 ms.
  await backend.reset({ now: new Date(now).toISOString() });
  await signIn(page);
  await openComments(page, aisles);
  await expect(page.getByText('The night shift.')).toBeVisible();
  await write(page, 'The boxes are gone');
  // Only one request to create a comment loses its reply. The socket is cut as well, so the page
  // can't learn from there that the comment was stored.
  await backend.faults({ method: 'POST', path: '/v1.0/issues/issueMessages/create/v2', times: 1, drop: 'reply' });
  await backend.faults({ method: '*', path: '/.ws', drop: true });
  await submit(page);
  await expect(button(page, 'Submit')).toBeEnabled();
  // The sent text is still in the box, and End puts the caret behind it. The box then holds "The
  // boxes are gone, but", of which the back end knows only the first part.
  await page.getByRole('textbox', { name: 'Add a comment...' }).press('End');
  await page.keyboard.type(', but');
  await page.reload();
  await backend.endFaults();

  await openComments(page, aisles);
  await expect(page.getByText('The boxes are gone', { exact: true })).toHaveCount(1, { timeout: 20_000 });
  // The page has to subtract what was stored from what was typed: the first part is a comment,
  // once, and just ", but" remains as the draft.
  await expect(button(page, 'Add a comment...')).toHaveText(', but');
  const { issueMessages } = await backend.state();
  expect(Date.parse(issueMessages.at(-1).createdAt)).toBeGreaterThanOrEqual(now - 1_000);
});

test('comments arrive after the back end was away', async ({ browser }, info) => {
  const settings = { web: 'dist/web', data: info.outputPath('backend.json') };
  let server = await startBackend({ ...settings, fresh: true });
  const { address } = server;
  const people = [];
  for (const email of ['auditor@demo.test', 'leader@demo.test']) people.push(await openAs(browser, address, email));
  for (const person of people) await openComments(person, aisles);
  await expect(people[1]!.getByText('The night shift.')).toBeVisible();

  await server.stop();
  // The second start leaves out "fresh" and takes the same data file and port. The open pages are
  // neither reloaded nor signed in again, so they need the old address and the old state to come
  // back to.
  server = await startBackend({ ...settings, port: Number(new URL(address).port) });
  await write(people[0]!, 'Still there?');
  await submit(people[0]!);
  for (const person of people) await expect(person.getByText('Still there?').last()).toBeVisible({ timeout: 20_000 });
  await server.stop();
});

test.describe('an issue becomes invalid', () => {
  test.use({ expectedErrors: [/issues\/update/] });

  test('with a reason, which is said once though the change is refused at first', async ({ page, backend }) => {
    await signIn(page, 'leader@demo.test');
    await page.goto(`/issues/details?issueID=${exits}`);
    // A locator is looked up anew at each use. The pattern fixes only the beginning of the name,
    // so it still fits after "Status: In Progress" has become "Status: Invalid".
    const status = button(page, /^Status/);
    const choose = async () => {
      await status.click();
      await page.getByRole('dialog').getByRole('button', { name: 'Invalid' }).click();
    };
    await choose();
    await page.getByRole('textbox').fill('The gate was replaced');
    // Closing without a submit must leave the status alone, yet keep the reason for the next time
    // the dialog opens.
    await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await expect(status).toHaveAccessibleName('Status: In Progress');

    await choose();
    await expect(page.getByRole('textbox')).toHaveValue('The gate was replaced');
    await backend.faults({
      method: 'PUT',
      path: '/v1.0/issues/issues/update',
      times: 1,
      status: 409,
      message: 'Not now',
    });
    await submit(page);
    await expect(page.getByText('Not now')).toBeVisible();
    await submit(page);
    await expect(status).toHaveAccessibleName('Status: Invalid');

    await page.getByRole('tab', { name: 'Activity' }).click();
    // Submit was pressed twice and refused once. If the refused attempt had left its reason
    // behind, the count would be 2.
    await expect(page.getByText('The gate was replaced')).toHaveCount(1);
  });
});
