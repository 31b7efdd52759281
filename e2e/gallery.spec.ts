/*
 * Walks through the gallery of pictures and videos: its views, filters, search, selection,
 * downloads and the page of a single attachment. Most tests enter by openGallery, which signs in,
 * opens an address with a query and dismisses the hint that covers a fresh visit. Tiles are then
 * found and compared by their accessible names, which carry type and time, while pictures and
 * players are judged by what the browser has really loaded or played. The back end's faults and
 * clock produce refused pages, broken downloads, lost pictures and expired addresses. Listeners
 * for downloads and requests are set up before the action that triggers them.
 */
import { readFile } from 'node:fs/promises';

import { type Page } from '@playwright/test';
import { unzipSync } from 'fflate';

import { expect, openAudit, signIn, test } from './journey';
import { returnToSchedules, submit } from './last-steps';
import { chooseFiles, makePhoto } from './photos';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * The accessible name of a tile begins with its type. Videos count here but not in images, which
 * matters wherever a test looks at img elements or opens a photo.
 */
const tiles = (page: Page) => button(page, /^(Image|Video), /);
const images = (page: Page) => button(page, /^Image, /);

/** The server's today may be the phone's tomorrow. */
const allDays = 'startDate=2020-01-01&endDate=2099-12-31';

/** All sample pictures, unless the address says something else. */
async function openGallery(page: Page, query = allDays, email?: string) {
  await signIn(page, email);
  await page.goto(`/home/gallery?${query}`);
  // The hint comes back with each load of the gallery, so a goto or reload in the tests below is
  // followed by this same press.
  await button(page, 'Got it!').click();
}

/** Presses the button and gives the files in the zip that comes. */
async function download(page: Page, name: string | RegExp) {
  // Waiting starts before the press, as the download could otherwise begin unnoticed. The promise
  // is awaited only after the click.
  const coming = page.waitForEvent('download');
  await button(page, name).click();
  const archive = await coming;
  expect(archive.suggestedFilename()).toMatch(/^\d{4}-\d\d-\d\d_\d\d-\d\d-\d\d\.zip$/);
  // path() resolves once the download is complete. The result maps each file name in the archive
  // to its bytes.
  return unzipSync(await readFile(await archive.path()));
}

const picture = (page: Page) =>
  page
    .getByRole('img', { name: /^Image, / })
    .locator('img')
    .last();

/**
 * Gives 0 until the picture has loaded and its address from then on. A poll for an address that
 * ends in ".jpg" therefore can't pass with an image that is still empty.
 */
const getSource = (page: Page) =>
  picture(page).evaluate(({ currentSrc, naturalWidth }: HTMLImageElement) => naturalWidth && currentSrc);

test('what an audit brings stands first, and can be looked at closely', async ({ page, backend }) => {
  // The limits allow exactly the two photos and the one video that this test adds. They are the
  // first three attachments of the gallery later on.
  const questions = [{ type: 'open', content: 'How is the till?', photoLimit: 2, videoLimit: 1 }];
  await backend.audits({
    questionnaire: { questionnaireID: 'till-1', questionnaireIndexID: 'till', title: 'Till Round', questions },
  });
  await signIn(page);
  await openAudit(page, 'Till Round');
  await page.getByRole('textbox', { name: 'How is the till?' }).fill('Clean');
  const photos = [await makePhoto(800, 600), await makePhoto(800, 600)];
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), photos);
  await page.getByTestId('audit-add-video').click();
  await page.getByTestId('video-capture-btn').click();
  await page.waitForTimeout(2_000);
  await page.getByTestId('video-capture-btn').click();
  await button(page, 'Use Video').click();
  // The review starts only after the attachments have appeared in the form, so that they are part
  // of what is submitted.
  await expect(button(page, 'Video 1')).toBeVisible();
  await expect(button(page, 'Image 2')).toBeVisible();
  await button(page, 'Review').click();
  await submit(page);
  await returnToSchedules(page);

  await page.goto(`/home/gallery?${allDays}`);
  await button(page, 'Got it!').click();
  await tiles(page).first().click();
  // The photo itself, not its thumbnail.
  await expect.poll(() => getSource(page)).toMatch(/\.jpg$/);
  // Without a "Previous" button this is the very first attachment, so nothing older stands before
  // the new audit.
  await expect(button(page, 'Previous')).toHaveCount(0);
  // The width of the drawn picture in relation to the window: 1 fills it from side to side, and 3
  // means that a window of 400 pixels holds a picture of 1,200.
  const getScale = () => picture(page).evaluate((image) => image.getBoundingClientRect().width / innerWidth);
  await page.mouse.dblclick(100, 300);
  await expect.poll(getScale).toBeCloseTo(3);
  await button(page, 'Next').click();
  // The zoom belongs to one picture. The next one must start at its normal size instead of taking
  // over the factor of 3.
  await expect.poll(getScale).toBeCloseTo(1);
  await button(page, 'Next').click();
  // Two steps from the first photo lead to the video, which stands third. It plays only after this
  // press.
  await button(page, /^Video, /).click();
  const getTime = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(getTime).toBeGreaterThan(0.2);
  const time = await getTime();
  await button(page, 'Show').click();
  await expect(page.getByText('How is the till?')).toBeVisible();
  // It goes on.
  expect(await getTime()).toBeGreaterThanOrEqual(time);

  await page.goto(`/home/gallery?source=issue&${allDays}`);
  await button(page, 'Got it!').click();
  await images(page).first().click();
  await button(page, 'Show').click();
  // innerText needs exactly one match, so the pattern must fit one text alone in the details. The
  // same text is looked for on the issue's page, to show that the button leads to the issue this
  // picture belongs to.
  const question = await page.getByText(/\?$|awning/).innerText();
  await button(page, 'Go to Issue').click();
  await expect(page).toHaveURL(/issues\/details/);
  await expect(page.getByText(question).last()).toBeVisible();
});

test('a ticked day without one picture is saved, byte for byte', async ({ page }) => {
  await openGallery(page);
  await button(page, 'Days').click();
  await button(page, 'More').click();
  await page.getByText('Select Attachment(s)').click();
  // Fits headings such as "Today", "Monday" or "March 12", but not the boxes of single pictures,
  // whose names begin with "Image, " or "Video, ".
  const day = page.getByRole('checkbox', { name: /^(Today|Yesterday|[A-Z][a-z]+day|[A-Z][a-z]+ \d+)$/ }).first();
  await day.click();
  await expect(day).toHaveAttribute('aria-checked', 'true');
  // This is looked up anew at each use. After the first picture has been unticked, it stands for
  // the remaining ones, and these are what the download must contain.
  const ticked = page.getByRole('checkbox', { name: /^(Image|Video), /, checked: true });
  await ticked.first().click();
  await expect(day).toHaveAttribute('aria-checked', 'mixed');
  const addresses = await ticked
    .locator('img')
    .evaluateAll((pictures: HTMLImageElement[]) => pictures.map(({ src }) => src));
  expect(addresses.length).toBeGreaterThan(0);

  const saved = await download(page, `Download ${addresses.length} Attachment(s)`);
  // Everything from the "?" on is cut off, so that the original is fetched and not the small
  // version a tile shows.
  const originals = await Promise.all(
    addresses.map(async (address) => (await page.request.get(address.replace(/\?.*/, ''))).body()),
  );
  // Both sides are lists, so the order in the archive has to be that of the tiles as well. The
  // bytes from the zip are turned into Buffers because toEqual compares them with Buffers.
  expect(Object.values(saved).map((content) => Buffer.from(content))).toEqual(originals);
  await expect(page.getByText('Successful!')).toBeVisible();
  await expect(button(page, 'More')).toBeVisible();
});

test('videos of one day at one site are there after a reload, and gone with "Reset"', async ({ page }) => {
  await openGallery(page);
  await button(page, 'Albums').click();
  const album = button(page, /^Corner Shop Tunjungan, /);
  await album.click();
  await expect(page).toHaveURL(/gallery-listing/);
  const video = button(page, /^Video, /).first();
  // The label is a list separated by ", ", with the time as its third part. The first ten
  // characters of that are the day, in the form that startDate takes below. The part skipped
  // before it must not contain a comma and a space.
  const [, , time] = (await video.getAttribute('aria-label'))!.split(', ');
  const day = time!.slice(0, 10);
  await button(page, 'Back').click();
  await expect(album).toBeVisible();

  await button(page, 'Filter & Sort').click();
  await button(page, 'Site').click();
  await page.getByRole('checkbox', { name: /^Corner Shop Tunjungan/ }).click();
  await button(page, 'Save').click();
  await button(page, 'Attachment Type').click();
  await page.getByRole('checkbox', { name: 'Video' }).click();
  await button(page, 'Save').click();
  await button(page, 'Apply').click();
  // The filter is kept in the address. Waiting for it there makes sure that page.url() already has
  // the site and the type when only the dates are replaced.
  await page.waitForURL(/type=video/);
  // One day alone, as the calendar gives it.
  await page.goto(
    page
      .url()
      .replace(/startDate=[^&]*/, `startDate=${day}`)
      .replace(/&endDate=[^&]*/, ''),
  );
  await button(page, 'Got it!').click();
  await expect(tiles(page)).toHaveCount(1);
  await page.reload();
  await button(page, 'Got it!').click();
  await expect(tiles(page)).toHaveCount(1);
  await button(page, 'Filter & Sort').click();
  // One site is still counted in the filter's row, so the reload has restored the choice itself
  // and not just the result.
  await expect(button(page, /^Site ?1$/)).toBeVisible();
  await button(page, 'Reset').click();
  // A second tile proves that the filter is gone, as exactly one was left with it.
  await expect(tiles(page).nth(1)).toBeVisible();
  await expect(page).toHaveURL(/home\/gallery$/);
});

test('an album has as many pictures as its tile says, also when two sites have one name', async ({ page }) => {
  // The default of a parameter replaces undefined but not an empty string, so here the gallery
  // opens with its own period instead of allDays.
  await openGallery(page, '');
  await button(page, 'Albums').click();
  // Takes the number from the tile's name, opens the album, compares and goes back, so the list of
  // albums is there again for the next call. A name without a number gives NaN, which no count
  // equals.
  const check = async (album: ReturnType<typeof button>) => {
    const [, count] = /(\d+) Attachment/.exec((await album.getAttribute('aria-label'))!) ?? [];
    await album.click();
    await expect(tiles(page)).toHaveCount(Number(count));
    const names = await tiles(page).evaluateAll((all) => all.map((tile) => tile.getAttribute('aria-label')));
    await button(page, 'Back').click();
    return names;
  };
  await check(button(page, / Attachment$/).first());
  await page.goto(`/home/gallery?${allDays}`);
  await button(page, 'Got it!').click();
  await button(page, 'Albums').click();
  const twins = button(page, /^Corner Shop Riverside, /);
  await expect(twins).toHaveCount(2);
  // The two calls run one after the other, which they must, as both steer the same page.
  const [one, other] = [await check(twins.first()), await check(twins.last())];
  // Two albums of equal name must hold different attachments. Were they mixed up by name, both
  // lists would be the same.
  expect(one).not.toEqual(other);
});

test('a search leads to all that it found, and narrows nothing else afterwards', async ({ page }) => {
  await openGallery(page);
  await button(page, 'Albums').click();
  const album = button(page, /^Café Sudirman, /);
  const [, count] = /(\d+) Attachment/.exec((await album.getAttribute('aria-label'))!) ?? [];
  await button(page, 'Search').click();
  await expect(page.getByText('Search for question, category, or issue ID')).toBeVisible();
  await expect(page.getByText('No Results Found')).toHaveCount(0);
  const asked: string[] = [];
  // Counting starts after the search has opened, so only requests caused by typing and by what
  // follows are in the list.
  page.on('request', (request) => request.url().includes('gallery/search') && asked.push(request.url()));
  // Four letters at 50 ms each must lead to one request, so the page has to wait for a pause in
  // the typing.
  await page.getByPlaceholder('Search').pressSequentially('till', { delay: 50 });
  await button(page, 'See All: Questions').click();
  // Not for each letter.
  expect(asked).toHaveLength(1);
  await expect(button(page, /^Hide .*till/i).first()).toBeVisible();
  await button(page, 'Back').click();
  await expect(page.getByPlaceholder('Search')).toHaveValue('till');
  await button(page, 'Cancel').click();
  await album.click();
  await expect(tiles(page).first()).toBeVisible();
  const { searchParams } = new URL(page.url());
  // An absent parameter reads as null. The word that was searched for must not go along into the
  // album, where it would hide attachments and spoil the count below.
  expect([searchParams.get('search'), searchParams.get('siteID')]).toEqual([null, 'jakarta-sudirman']);
  await expect(tiles(page)).toHaveCount(Number(count));
});

test('a refused page and a broken download say so, and the next try goes on', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/403|ERR_/);
  await signIn(page);
  // The first page gets through and a later one is refused once, so the failure happens in the
  // middle of scrolling and the retry can succeed.
  await backend.faults({ method: 'GET', path: '/v1.0/gallery/gallery/filter', every: 5, times: 1, status: 403 });
  await page.goto(`/home/gallery?${allDays}`);
  await button(page, 'Got it!').click();
  await expect(tiles(page).first()).toBeVisible();
  // The wheel acts on whatever is under the pointer, so the pointer has to be over the list first.
  await page.mouse.move(200, 500);
  // Scrolls and looks in turn until the target is there. The look is short because a list that
  // hasn't reached its end needs the next turn of the wheel, not more patience.
  const scrollTo = (target: ReturnType<typeof button>) =>
    expect(async () => {
      await page.mouse.wheel(0, 2_000);
      await expect(target).toBeVisible({ timeout: 200 });
    }).toPass();
  await scrollTo(button(page, 'Retry'));
  // The name of the last tile serves as a mark: once another one is last, the refused page has
  // been added.
  const last = await tiles(page).last().getAttribute('aria-label');
  await button(page, 'Retry').click();
  await expect(async () => {
    await page.mouse.wheel(0, 300);
    expect(await tiles(page).last().getAttribute('aria-label')).not.toBe(last);
  }).toPass();

  await tiles(page).last().click();
  await button(page, 'Show').click();
  const save = () => button(page, 'Download').click();
  const path = '/gallery/download';
  // The first attempt is refused with a message, which must be shown as it came. The second breaks
  // off halfway and gets the general advice about the connection, and the third has no fault left
  // and must bring one file.
  await backend.faults({ method: 'GET', path, times: 1, status: 403, message: 'This site is closed' });
  await save();
  await expect(page.getByText('This site is closed')).toBeVisible();
  await button(page, 'OK').click();
  await backend.faults({ method: 'GET', path, times: 1, drop: 'middle' });
  await save();
  await expect(page.getByText(/Please check your internet connection/)).toBeVisible();
  await button(page, 'OK').click();
  expect(Object.keys(await download(page, 'Download'))).toHaveLength(1);
});

test('ticks outlast a look at the search, and an opened gallery begins with its first page', async ({ page }) => {
  await openGallery(page);
  await button(page, 'More').click();
  await page.getByText('Select Attachment(s)').click();
  const ticked = page.getByRole('checkbox', { checked: true });
  await page.getByRole('checkbox').first().click();
  await page.getByRole('checkbox').nth(1).click();
  await button(page, 'Search').click();
  await page.getByPlaceholder('Search').waitFor();
  // This leaves the search, and the ticks must still be there. The "Cancel" after the count ends
  // the selection itself.
  await button(page, 'Cancel').click();
  await expect(ticked).toHaveCount(2);
  await button(page, 'Cancel').click();

  const pages: (string | null)[] = [];
  page.on('request', (request) => {
    if (request.url().includes('gallery/filter')) pages.push(new URL(request.url()).searchParams.get('page'));
  });
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 2_000);
    expect(pages).toContain('4');
  }).toPass();
  await button(page, 'Home').click();
  await page.waitForURL(/home-page/);
  // Emptied in place, because the listener keeps adding to this same array.
  pages.length = 0;
  await page.getByText('Gallery', { exact: true }).first().click();
  await expect(tiles(page).first()).toBeVisible();
  expect(pages[0]).toBe('1');
  // Before, the list had been scrolled down to page 4. Opened anew it must begin at 1 and not
  // fetch all the earlier pages again.
  expect(pages).not.toContain('4');
});

test('a picture that got lost comes after all: a small one by itself, the whole one with "Retry"', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/503/);
  // Without "times" the fault lasts until endFaults. The small pictures lose only two requests and
  // must recover unaided, while the large one fails until the fault is lifted.
  const lost = { method: 'GET', path: '/report/*', status: 503 };
  await backend.faults({ ...lost, times: 2 });
  await openGallery(page);
  const getWidths = () =>
    images(page)
      .locator('img')
      .evaluateAll((pictures: HTMLImageElement[]) => pictures.slice(0, 6).map(({ naturalWidth }) => naturalWidth > 0));
  await expect.poll(getWidths).toEqual(Array(6).fill(true));
  // Nothing left means that both failures really happened. Otherwise the pictures might have
  // loaded without ever being lost.
  expect(await backend.endFaults()).toEqual({ left: 0 });

  await backend.faults(lost);
  await images(page).first().click();
  await button(page, 'Retry').waitFor();
  await backend.endFaults();
  await button(page, 'Retry').click();
  await expect.poll(() => getSource(page)).toMatch(/\.jpg$/);
  await expect(button(page, 'Retry')).toHaveCount(0);
});

test('a video whose address has ended plays by a new one, however late that comes', async ({
  page,
  backend,
  expectedErrors,
}) => {
  // The player leaves the promise of its first start alone.
  expectedErrors.push(/40[13]/, /uncaught $/);
  await openGallery(page, `type=video&${allDays}`);
  await tiles(page).first().click();
  await page.waitForURL(/gallery\/detail/);
  // The detail page is already open and holds an address from before. Thirty days of 86,400,000 ms
  // each then pass for the back end alone, and the new address is held back for another 1.5
  // seconds.
  await backend.setClock(new Date(Date.now() + 30 * 86_400_000).toISOString());
  await backend.faults({ method: 'GET', path: '/v1.0/gallery/gallery/*', delayMs: 1_500 });
  await button(page, /^Video, /).click();
  const getTime = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(getTime).toBeGreaterThan(0.2);
});

test('nobody sees the pictures of another organisation', async ({ page, expectedErrors }) => {
  expectedErrors.push(/404/);
  await openGallery(page);
  await tiles(page).first().click();
  await page.waitForURL(/gallery\/detail/);
  const address = page.url();
  await page.goto('/home/home-page');
  await page.evaluate(() => localStorage.clear());

  const context = await page.context().browser()!.newContext();
  const other = await context.newPage();
  await openGallery(other, undefined, 'nils@harbour.test');
  await expect(other.getByText('No Results Found')).toBeVisible();
  // An empty list alone would not prove much, so the second person also opens the exact address
  // that showed the attachment to the first.
  await other.goto(address);
  await expect(other.getByText('Attachment not found')).toBeVisible();
  await context.close();
});

// The loop runs while the tests are being collected, so each size becomes a test of its own with
// its own page.
for (const [width, height] of [
  [320, 568],
  [1024, 768],
] as const) {
  test(`everything can be reached on ${width} × ${height}`, async ({ page }) => {
    await page.setViewportSize({ width, height });
    await openGallery(page);
    await images(page).first().click();
    await button(page, 'Show').click();
    // A ratio of 1 asks for the whole button inside the window, not just an edge of it.
    await expect(button(page, 'Download')).toBeInViewport({ ratio: 1 });
    await expect(page.getByText('Site', { exact: true })).toBeInViewport({ ratio: 1 });
    await button(page, 'Back').click();
    await button(page, 'Months').click();
    await button(page, /^\d\d [A-Z][a-z]{2}$/)
      .first()
      .click();
    await expect(page).toHaveURL(/gallery-listing/);
    await expect(tiles(page).first()).toBeInViewport();
    // A document wider than the window would have to be scrolled sideways.
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(width);
  });
}
