/*
 * Adds photos, a video and a document to a single question and checks that the right ones survive
 * edits, reloads and a partly refused sync. Photos are told apart by color: the tests generate
 * plain pictures, then read the pixels of what the page shows and compare the names of the colors
 * found. Before each test the backend gets the audit, and the page is signed in with it open.
 * Changes need a moment to reach the phone's storage, so the tests pause before they reload.
 */
import { type Locator, type Page } from '@playwright/test';
import sharp from 'sharp';

import { expect, openAudit, signIn, test } from './journey';
import { chooseFiles, type Upload } from './photos';

const title = 'Window Round';
/**
 * `photoLimit` is 5 because the sync test fills it completely, and `thumbnailColors` looks for
 * Image 1 to 5. Raise them together.
 */
const questionnaire = {
  questionnaireID: 'windows-1',
  questionnaireIndexID: 'windows',
  title,
  questions: [{ type: 'open', content: 'How are the windows?', photoLimit: 5, videoLimit: 1, documentLimit: 1 }],
};

/**
 * These codes both paint the test pictures and recognize them. Red and blue also have to match the
 * pen and the text color of the photo editor.
 */
const colors = { red: '#FF0000', blue: '#48AEE3', yellow: '#FFEE00', black: '#000000' };
type Color = keyof typeof colors;

/** Those that cover at least a thousandth of the picture. */
async function colorsOf(picture: Locator): Promise<Color[]> {
  // This function runs inside the browser and can't see `colors`, so the entries are passed in as
  // an argument.
  const found = await picture.evaluate(async (image: HTMLImageElement, wanted) => {
    // A picture that isn't decoded yet would leave the canvas blank, and no color would be found.
    await image.decode();
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 300 });
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0, 400, 300);
    const { data } = context.getImageData(0, 0, 400, 300);
    return wanted.filter(([, code]) => {
      // Cuts a code into its three channels: '#48AEE3' becomes 72, 174 and 227.
      const parts = [1, 3, 5].map((at) => parseInt(code.slice(at, at + 2), 16));
      let count = 0;
      for (let at = 0; at < data.length; at += 4) {
        // Each channel may be off by up to 39, which leaves room for scaling and compression. For
        // blue, the first channel passes from 33 to 111. The fourth byte, the opacity, is skipped.
        if (parts.every((part, index) => Math.abs(part - data[at + index]!) < 40)) count += 1;
      }
      // 400 x 300 are 120,000 pixels, and a thousandth of them is 120.
      return count > 120;
    });
  }, Object.entries(colors));
  // The order is that of `colors`, not of the picture, so red is named before blue wherever they
  // are.
  return found.map(([name]) => name as Color);
}

const thumbnail = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * A number without a thumbnail gives an empty string and is dropped, so the result holds only the
 * photos there are, in their order. A picture with two colors would come out as 'red,blue'.
 */
const thumbnailColors = (page: Page) =>
  Promise.all(
    [1, 2, 3, 4, 5].map(async (number) => {
      const picture = thumbnail(page, `Image ${number}`).locator('img');
      return (await picture.count()) ? (await colorsOf(picture)).join() : '';
    }),
  ).then((all) => all.filter(Boolean));

/** Browsers under test draw without a graphics card: making pictures smaller takes them a while. */
const expectPhotos = (page: Page, expected: Color[]) =>
  expect.poll(() => thumbnailColors(page), { timeout: 20_000 }).toEqual(expected);

const picture = async (color: Color): Promise<Upload> => ({
  name: `${color}.png`,
  mimeType: 'image/png',
  buffer: await sharp({ create: { width: 400, height: 300, channels: 3, background: colors[color] } })
    .png()
    .toBuffer(),
});

/**
 * The pictures are handed over in the order of the arguments, whichever is ready first. The tests
 * count on this for the image numbers.
 */
async function pick(page: Page, ...wanted: Color[]) {
  const pictures = await Promise.all(wanted.map(picture));
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), pictures);
}

/** Longer than the phone takes to store an answer. */
const isStored = (page: Page) => page.waitForTimeout(1_000);

test.beforeEach(async ({ page, backend }) => {
  // Triples the time limit for each test here, as reading and shrinking pictures is slow.
  test.slow();
  await backend.audits({ questionnaire });
  await signIn(page);
  await openAudit(page, title);
});

test('a photo with a drawing and a text, a video and a document are there after a reload', async ({ page }) => {
  // Visiting the overview and coming back leaves it one step ahead in the history. Without that,
  // `goForward` below would have nowhere to go.
  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await expect(page).toHaveURL(/questionnaire\/overview/);
  await page.goBack();
  await page.getByTestId('audit-camera').click();
  await page.getByTestId('camera-capture-btn').click();
  await expect(page.getByTestId('use-photo')).toBeVisible();
  // The photo waits for the way back.
  await page.goForward();
  await expect(page).toHaveURL(/questionnaire\/overview/);
  await expect(page.getByTestId('use-photo')).toBeHidden();
  await page.goBack();
  await page.getByTestId('draw-on-img').click();
  // The mouse works in page coordinates, so the stroke is placed relative to the picture's corner.
  // The steps give the drawing points in between, not just its two ends.
  const { x, y } = (await page.getByRole('dialog').locator('img').boundingBox())!;
  await page.mouse.move(x + 60, y + 60);
  await page.mouse.down();
  await page.mouse.move(x + 300, y + 80, { steps: 5 });
  await page.mouse.up();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByTestId('annotate-img').click();
  // Blue sets the text apart from the red stroke, so that each can be looked for on its own
  // afterwards.
  await page.getByRole('radio', { name: 'blue' }).click();
  await page.getByPlaceholder('Type your text').fill('CRACKED WINDOW');
  await page.keyboard.press('Escape');
  await page.getByTestId('use-photo').click();
  await expect(thumbnail(page, 'Image 1')).toBeVisible();

  await page.getByTestId('audit-add-video').click();
  await page.getByTestId('video-capture-btn').click();
  // The same button starts and stops the recording. The pause makes it long enough for the
  // playback check at the end, which needs more than 0.2 seconds.
  await page.waitForTimeout(1_500);
  await page.getByTestId('video-capture-btn').click();
  // In a low window the video leaves its buttons their room.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(page.getByRole('button', { name: 'Use Video' })).toBeInViewport({ ratio: 1 });
  await page.setViewportSize({ width: 390, height: 844 });
  await page.getByRole('button', { name: 'Use Video' }).click();
  // The name has a dot in the middle, and only what follows the last one may be shown as the file
  // type.
  const invoice = { name: 'Invoice. March.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await chooseFiles(page, () => page.getByTestId('audit-add-document').click(), [invoice]);
  await expect(thumbnail(page, `Document 1: ${invoice.name}`)).toHaveText(`.pdf${invoice.name}`);
  await expect(thumbnail(page, 'Video 1')).toBeVisible();

  await isStored(page);
  await page.reload();
  await expect(thumbnail(page, `Document 1: ${invoice.name}`)).toHaveText(`.pdf${invoice.name}`);
  await thumbnail(page, 'Image 1').click();
  const sheet = page.getByRole('dialog');
  // Read after the reload and from the opened photo: both the stroke and the text have become part
  // of the stored picture.
  expect(await colorsOf(sheet.locator('img'))).toEqual(['red', 'blue']);
  await page.getByTestId('sheet-close-icon').click();
  // `sheet` matches any dialog, so the photo's has to be gone before the video's is looked at.
  await expect(sheet).toHaveCount(0);
  await thumbnail(page, 'Video 1').click();
  const getTime = () => sheet.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(getTime).toBeGreaterThan(0.2);
});

test('the right photo is replaced, and the right one deleted', async ({ page }) => {
  await pick(page, 'red', 'blue', 'black');
  await expectPhotos(page, ['red', 'blue', 'black']);

  // The middle one is replaced, so that a slip by one place in either direction would show in its
  // neighbors.
  await thumbnail(page, 'Image 2').click();
  await page.getByText('Change', { exact: true }).click();
  await chooseFiles(page, () => page.getByRole('dialog').getByText('Gallery').click(), [await picture('yellow')]);
  await expectPhotos(page, ['red', 'yellow', 'black']);

  await thumbnail(page, 'Image 1').click();
  await page.getByText('Delete', { exact: true }).click();
  await isStored(page);
  await page.reload();
  // The rest move up after the deletion: yellow was Image 2 and is now Image 1.
  await expectPhotos(page, ['yellow', 'black']);
});

test('a sync stores all files but the refused one, says so, and the next one sends it', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/403/);
  // Red comes twice on purpose of the count: two equal pictures still have to make two of the five
  // entries.
  const shown: Color[] = ['red', 'blue', 'black', 'yellow', 'red'];
  await pick(page, ...shown);
  await expectPhotos(page, shown);

  const sync = page.getByRole('button', { name: 'Sync with Server' });
  const getPhotos = async () => {
    const { reports } = await backend.state();
    return reports.find((report: { questionnaire: string }) => report.questionnaire === 'windows-1').questions[0]
      .photos as string[];
  };
  // One upload of the five is refused. The report still lists five photos, four of them with a
  // path under 'report/', and the fifth keeps a different path until the next sync.
  await backend.faults({ method: 'POST', path: '/v0/b/*/o', status: 403, times: 1 });
  await sync.click();
  await expect(page.getByText(/Some files could not be uploaded/)).toBeVisible();
  const photos = await getPhotos();
  expect(photos).toHaveLength(5);
  expect(photos.filter((path) => path.startsWith('report/'))).toHaveLength(4);
  await expectPhotos(page, shown);

  await page.getByRole('button', { name: 'Close' }).click();
  await sync.click();
  await expect(page.getByRole('status').getByText('Saved', { exact: true })).toBeVisible();
  const stored = (await backend.state()).storedFiles.map(({ path }: { path: string }) => path);
  // Every path in the report must belong to a file the server really holds. Further stored files
  // don't matter here.
  expect(stored).toEqual(expect.arrayContaining(await getPhotos()));
  expect((await getPhotos()).every((path) => path.startsWith('report/'))).toBe(true);
  await expectPhotos(page, shown);
});
