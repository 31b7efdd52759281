/*
 * Takes stock counts through the app, from the list of a site to the submitted report, and
 * compares the screens with what the backend holds. openAudit brings a page to the products, count
 * fills in one of them, and getCounts reads the figures back from the backend's state. Much of it
 * is about interruptions: refused uploads, dropped replies, a closed page, a second phone, a clock
 * past midnight. A fault has to be in place before the press that it should meet, and
 * backend.endFaults clears the way again.
 */
import { type Page } from '@playwright/test';

import { sendSignIn } from '../scripts/sign-in';
import { expect, type JourneyBackend, signIn, test } from './journey';
import { sign, submit, takeSelfie } from './last-steps';
import { chooseFiles, makePhoto } from './photos';
import { getFilesOnPhone } from './report-files';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
/**
 * The name may be any part of the button's label, unlike a text given to button, so a card is
 * found whatever else it shows.
 */
const product = (page: Page, name: string) => page.getByRole('button', { name });
const onHand = (page: Page, name: string) => page.getByLabel(`Stock On Hand: ${name}`);

const upload = { method: 'POST', path: '/v1.0/miscellaneous/upload-file/attachment' };
const submission = { method: 'POST', path: '/v1.0/skus/reports/submit/*' };

const [beans, milk, tea] = ['House Espresso Beans 1 kg', 'Whole Milk 1 l', 'Jasmine Tea, 100 bags'] as const;

async function openSite(page: Page, site: string) {
  // More than one button may begin with Inventory, and a press needs exactly one match, hence the
  // last.
  await page
    .getByRole('button', { name: /^Inventory/ })
    .last()
    .click();
  await product(page, site).click();
  await expect(page).toHaveURL(/inventory\/schedules/);
}

/**
 * The wanted button is itself a check: Check In expects an audit that isn't begun, Continue one
 * with a draft, and the press fails when the button isn't there.
 */
async function openAudit(page: Page, site: string, audit: string, press: 'Check In' | 'Continue' = 'Check In') {
  await openSite(page, site);
  await page.getByRole('button', { name: audit }).click();
  await button(page, press).click();
  await expect(page).toHaveURL(/inventory\/audit/);
}

/**
 * Presses the card to open it, then replaces what the field holds. Where a card is open already,
 * the tests fill onHand directly.
 */
async function count(page: Page, name: string, text: string) {
  await product(page, name).click();
  await onHand(page, name).fill(text);
}

/**
 * The part of the backend's state that these tests read. A product may be without final, and a
 * file's key in a report matches the referenceKey of its upload.
 */
interface StockState {
  stockReports: {
    status: string;
    scheduleID: string;
    skuDetails: {
      name: string;
      final?: number;
      isLowStock?: boolean;
      note?: string;
      photos: string[];
      videos: string[];
    }[];
    signatures: { name: string; attachmentID: string }[];
    selfieSignatures: { attachmentID: string }[];
    emailTargets: { email: string }[];
  }[];
  uploads: { referenceKey: string; checksum: string; name: string }[];
}

/** The counts of the last report with this status, by product. */
function getCounts({ stockReports }: StockState, status = 'draft') {
  const entries = stockReports.findLast((one) => one.status === status)!.skuDetails;
  // Products without a figure are left out, but a count of 0 stays, because only undefined is
  // dropped.
  return Object.fromEntries(entries.flatMap(({ name, final }) => (final === undefined ? [] : [[name, final]])));
}

test('from the home page to the end, with one of each', async ({ page, backend }) => {
  test.slow();
  await signIn(page);
  await openAudit(page, 'Kota Tua', 'Monthly Stocktake', 'Continue');
  await count(page, milk, '0');
  await count(page, tea, '12.5');
  await count(page, beans, '11');
  await page.getByTestId('audit-camera').click();
  await page.getByTestId('camera-capture-btn').click();
  await page.getByTestId('use-photo').click();
  await expect(button(page, 'Image 1')).toBeVisible();
  await page.getByTestId('audit-add-video').click();
  await page.getByTestId('video-capture-btn').click();
  await page.waitForTimeout(1_500);
  await page.getByTestId('video-capture-btn').click();
  await button(page, 'Use Video').click();
  await expect(button(page, 'Video 1')).toBeVisible();
  await page.getByTestId('audit-add-notes').click();
  await page.getByPlaceholder('Add a note').fill(' One bag is torn ');
  // Escape closes the note without Save. Opened again, it still has the text, which is saved then;
  // the spaces around it are gone in the report.
  await page.keyboard.press('Escape');
  await expect(page.getByPlaceholder('Add a note')).toBeHidden();
  await page.getByTestId('audit-add-notes').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click();

  await button(page, 'Review').click();
  await sign(page, 'Ana');
  await takeSelfie(page);
  await takeSelfie(page);
  await button(page, 'Add Email').click();
  await page.getByPlaceholder('Enter email address').fill('owner@demo.test');
  await button(page, 'Save').click();
  await expect(page.getByText('owner@demo.test')).toBeVisible();
  // Whoever looks at the products again, or loads the page anew, finds all of it.
  await page.reload();
  await expect(page.getByText('Name: Ana')).toBeVisible();
  // Read before the submission, because the files are removed from the phone afterwards and
  // couldn't be compared then.
  const onPhone = await getFilesOnPhone(page);
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  await expect(page.getByRole('button', { name: /^Low Stock SKUs Found/ })).toBeVisible();

  const state: StockState = await backend.state();
  const report = state.stockReports.find(({ scheduleID }) => scheduleID === 'stock-monthly-kota-tua')!;
  expect(getCounts(state, 'complete')).toMatchObject({ [milk]: 0, [tea]: 12.5, [beans]: 11 });
  const counted = report.skuDetails.find(({ name }) => name === beans)!;
  expect(counted).toMatchObject({ isLowStock: true, note: 'One bag is torn' });
  expect(report.emailTargets).toMatchObject([{ email: 'owner@demo.test' }]);
  const slots = [...report.signatures, ...report.selfieSignatures].map(({ attachmentID }) => attachmentID);
  const keys = [...counted.photos, ...counted.videos, ...slots];
  // A key without an upload gives undefined, which no checksum on the phone equals, so a missing
  // file fails the comparison. Both sides are sorted, as their order doesn't matter.
  const checksums = keys.map((key) => state.uploads.find(({ referenceKey }) => referenceKey === key)?.checksum);
  expect(checksums.sort()).toEqual(onPhone.map(({ checksum }) => checksum).sort());
  // One photo, one video, one signature and two selfies make 5.
  expect(keys).toHaveLength(5);

  await button(page, 'Got It!').click();
  await expect(page).toHaveURL(/home\/inventory/);
  expect(await getFilesOnPhone(page)).toEqual([]);
});

test("movements of one product, then of all; what can't be right stops the review", async ({ page, backend }) => {
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Deliveries and Sales');
  await product(page, milk).click();
  await button(page, 'Edit').click();
  await page.getByRole('checkbox', { name: 'Transfer In' }).click();
  await button(page, 'Save').last().click();
  await page.getByLabel(`Transfer In: ${milk}`).fill('8');
  await button(page, 'Edit').click();
  // This press takes Purchase Order away, and applying that to all SKUs must leave the 8 already
  // typed under Transfer In.
  await page.getByRole('checkbox', { name: 'Purchase Order' }).click();
  await button(page, 'Apply to all SKUs').click();
  await button(page, 'Yes').click();
  await expect(page.getByLabel(`Purchase Order: ${milk}`)).toHaveCount(0);
  await expect(page.getByLabel(`Transfer In: ${milk}`)).toHaveValue('8');
  // 71 sold brings the milk below zero and stops the review; 70 leaves exactly 0, which is
  // allowed.
  await page.getByLabel(`Sales: ${milk}`).fill('71');
  await button(page, 'Review').click();
  await expect(page.getByText(`Validation Error: ${milk} (DA-001) has negative value`)).toBeVisible();
  await page.getByLabel(`Sales: ${milk}`).fill('70');
  await product(page, tea).click();
  await page.getByLabel(`Sales: ${tea}`).fill('1');
  await button(page, 'Review').click();
  await expect(page).toHaveURL(/inventory\/review/);
  // Nothing was typed for the beans, yet the draft has 31 for them: an untouched product has a
  // figure too.
  expect(getCounts(await backend.state())).toMatchObject({ [milk]: 0, [tea]: 8, [beans]: 31 });
});

test('without a network the count goes on, and nothing of it is lost', async ({
  page: firstPage,
  context,
  backend,
}) => {
  test.slow();
  await signIn(firstPage);
  await openAudit(firstPage, 'Braga', 'Stocktake on Chosen Days');
  await count(firstPage, beans, '20');
  await context.setOffline(true);
  await count(firstPage, tea, '3');
  await firstPage.getByPlaceholder('Search by SKU name').fill('milk');
  await expect(product(firstPage, tea)).toHaveCount(0);
  await count(firstPage, milk, '7');
  await button(firstPage, 'Save').click();
  await expect(firstPage.getByText('Saved Locally')).toBeVisible();
  // Typed after the last Save. The page is closed after a pause of 600 milliseconds, with no
  // further press, and the 6 has to be there later, not the saved 7.
  await onHand(firstPage, milk).fill('6');
  // A phone call, and the system takes the memory.
  await firstPage.waitForTimeout(600);
  await firstPage.close();

  await context.setOffline(false);
  // A new page in the same context has the same storage, so it acts as the same phone after a
  // restart.
  const page = await context.newPage();
  await page.goto('/home/home-page');
  await openAudit(page, 'Braga', 'Stocktake on Chosen Days', 'Continue');
  await expect(page.getByText('3/14')).toBeVisible();
  await product(page, milk).click();
  await expect(onHand(page, milk)).toHaveValue('6');
  await button(page, 'Save').click();
  await expect(page.getByText('Synced Successfully')).toBeVisible();
  await onHand(page, milk).fill('5');
  await button(page, 'Save').click();
  // toEqual allows no other product, so the three counts, made with and without a network, are all
  // that the draft has.
  await expect.poll(async () => getCounts(await backend.state())).toEqual({ [beans]: 20, [tea]: 3, [milk]: 5 });
  await page.goBack();
  await page.getByRole('button', { name: 'Stocktake on Chosen Days' }).click();
  await button(page, 'Continue').click();
  await product(page, milk).click();
  await expect(onHand(page, milk)).toHaveValue('5');
});

test('refused files and lost replies: everything arrives once', async ({ page, backend, expectedErrors }) => {
  expectedErrors.push(/status of (409|413)|ERR_EMPTY_RESPONSE|ERR_CONNECTION/);
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count');
  // Two products with three photos each make the 6 files that the checks below expect.
  for (const name of [beans, tea]) {
    await count(page, name, '20');
    const photos = await Promise.all([makePhoto(400, 300), makePhoto(400, 300), makePhoto(400, 300)]);
    await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), photos);
    await expect(button(page, 'Image 3')).toBeVisible();
  }
  // Files follow each save, and the submission sends what is still missing.
  await backend.faults({ ...upload, status: 413, message: 'Too large' });
  await button(page, 'Review').click();
  await submit(page);
  await expect(page.getByText("The server doesn't accept this file")).toHaveCount(6);
  let state: StockState = await backend.state();
  // The report is complete although all its files were refused: a submission doesn't depend on the
  // files having arrived.
  expect(state.uploads).toEqual([]);
  expect(state.stockReports.map(({ status }) => status).filter((status) => status === 'complete')).toHaveLength(1);

  await backend.endFaults();
  await button(page, 'Fix Issues').click();
  await expect(button(page, 'Image 3: Upload Failed')).toBeVisible();
  // The file arrives, and the phone doesn't hear of it.
  await backend.faults({ ...upload, drop: 'reply', times: 1 });
  await button(page, 'Review').click();
  // Six, not seven: the file whose reply was lost must not be stored twice.
  await expect.poll(async () => (await backend.state()).uploads.length).toBe(6);

  // First a refusal, which is shown in the server's words and leaves the report to be sent again;
  // then a lost reply, after which the app still has to learn that the report arrived.
  await backend.faults({ ...submission, status: 409, message: 'Closed for stocktaking', times: 1 });
  await submit(page);
  await expect(page.getByText('Closed for stocktaking')).toBeVisible();
  await backend.faults({ ...submission, drop: 'reply', times: 1 });
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  state = await backend.state();
  const names = state.uploads.map(({ name }) => name);
  // The number of different names proves that none is missing, the length that none came twice.
  expect(new Set(names).size).toBe(6);
  expect(names).toHaveLength(6);
  expect(state.stockReports.filter(({ scheduleID }) => scheduleID === 'stock-daily-sudirman')).toHaveLength(1);
});

/** An account is signed in on one phone at a time. */
async function signInInstead(page: Page) {
  await sendSignIn(page);
  await button(page, 'Yes').click();
  await expect(page).toHaveURL(/home-page/);
}

/** The other one learns that when it is looked at again. */
async function signInAgain(page: Page) {
  await page.reload();
  await button(page, 'OK').click();
  await signInInstead(page);
}

test('another phone goes on with an audit: it has the photos, or says where they are', async ({
  page,
  browser,
  contextOptions,
  backend,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/ERR_EMPTY_RESPONSE|ERR_CONNECTION|status of 401/);
  const audit = 'Daily Coffee Bar Count';
  const countUploads = async () => (await backend.state()).uploads.length;
  const addPhoto = async (name: string, text: string) => {
    await count(page, name, text);
    await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [await makePhoto(400, 300)]);
    // Exactly one: a photo of another open product would have the same label. That is why the
    // beans are pressed again before the tea gets its photo.
    await expect(button(page, 'Image 1')).toHaveCount(1);
    await button(page, 'Save').click();
    // The name goes in as a list, so that it is taken as one key and not read as a path.
    await expect.poll(async () => getCounts(await backend.state())).toHaveProperty([name], Number(text));
  };
  await signIn(page);
  await openAudit(page, 'Sudirman', audit);
  await addPhoto(beans, '20');
  await expect.poll(countUploads).toBe(1);
  // From here on uploads fail, so the tea's count reaches the server but its photo stays on the
  // first phone.
  await backend.faults({ ...upload, drop: true });
  await product(page, beans).click();
  await addPhoto(tea, '30');

  const otherContext = await browser.newContext(contextOptions);
  const other = await otherContext.newPage();
  await signInInstead(other);
  await openAudit(other, 'Sudirman', audit, 'Continue');
  await product(other, beans).click();
  const picture = button(other, 'Image 1').locator('img').first();
  // A natural width above 0 means that the picture was loaded and decoded, and isn't just an empty
  // frame.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await button(other, 'Review').click();
  await submit(other);
  await expect(other.getByText('Still on the phone that took it')).toBeVisible();
  await button(other, 'Fix Issues').click();
  await expect(product(other, tea)).toBeInViewport();

  await backend.endFaults();
  await signInAgain(page);
  await openAudit(page, 'Sudirman', audit, 'Continue');
  // The first phone sends the photo it kept once it is signed in and the audit is open; no press
  // on Save is needed.
  await expect.poll(countUploads).toBe(2);
  await signInAgain(other);
  await openAudit(other, 'Sudirman', audit, 'Continue');
  await button(other, 'Review').click();
  await submit(other);
  await expect(other.getByText('Report Submitted!')).toBeVisible();
  const { stockReports, uploads }: StockState = await backend.state();
  const photos = stockReports.findLast(({ status }) => status === 'complete')!.skuDetails.flatMap((one) => one.photos);
  // Each photo key in the report has its upload, and no upload is left without a place in the
  // report.
  expect(photos.sort()).toEqual(uploads.map(({ referenceKey }) => referenceKey).sort());
  await otherContext.close();
});

/** The audit arrives, the phone doesn't hear of it, and a count is corrected after that. */
async function correctSubmittedCount(page: Page, backend: JourneyBackend) {
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count');
  await count(page, beans, '20');
  await button(page, 'Review').click();
  await expect(page).toHaveURL(/inventory\/review/);
  await backend.faults({ ...submission, drop: 'reply', times: 1 });
  // The phone looks for the audit before and after it is sent.
  await backend.faults({ method: 'GET', path: '/v1.0/skus/reports/*', drop: true, every: 2 });
  await submit(page);
  await expect(page.getByText('No Answer Came Back')).toBeVisible();
  await page.goBack();
  await onHand(page, beans).fill('21');
  // The correction gets time to be stored before the callers leave the page by a reload or a new
  // address.
  await page.waitForTimeout(600);
  await backend.endFaults();
}

test('a submission without an answer, a count corrected since, and a restart: the app tells what has arrived', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_EMPTY_RESPONSE|ERR_CONNECTION/);
  await correctSubmittedCount(page, backend);
  await page.reload();
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  await expect(page.getByText("Your last changes aren't in it")).toBeVisible();
  expect(getCounts(await backend.state(), 'complete')).toEqual({ [beans]: 20 });

  await button(page, 'Got It!').click();
  await product(page, 'Sudirman').click();
  await expect(page.getByText('Report available on Web Admin')).toBeVisible();
});

test('who comes back to the list, and not to the audit, reads there which counts came too late', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_EMPTY_RESPONSE|ERR_CONNECTION/);
  await correctSubmittedCount(page, backend);
  await page.goto('/home/home-page');
  await openSite(page, 'Sudirman');
  await expect(page.getByText("Your last changes aren't in it")).toBeVisible();
  await expect(page.getByText('Report available on Web Admin')).toBeVisible();
});

test('after a reload during a slow submission, the app knows of it and sees it arrive', async ({
  page,
  request,
  backend,
}) => {
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count');
  await count(page, beans, '20');
  await button(page, 'Review').click();
  await expect(page).toHaveURL(/inventory\/review/);
  // The request is held for 5 seconds and then dropped, so the reload below comes while it is
  // still unanswered.
  await backend.faults({ ...submission, delayMs: 5_000, drop: true, times: 1 });
  // The wait begins ahead of the press, so the request can't be missed; its address, headers and
  // body are needed later.
  const [sent] = await Promise.all([page.waitForRequest(/reports\/submit/), submit(page)]);
  await page.reload();
  await expect(page.getByText('The report may have arrived')).toBeVisible();
  // Sends the same report from outside the page, in place of the dropped request. The open page
  // gets no press and has to notice the arrival by itself.
  await request.post(sent.url(), { headers: await sent.allHeaders(), data: sent.postDataJSON() });
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  expect(getCounts(await backend.state(), 'complete')).toEqual({ [beans]: 20 });
});

test('who closes the sheet during a slow check-in stays there, and finds the audit in the list', async ({
  page,
  backend,
}) => {
  await signIn(page);
  await openSite(page, 'Sudirman');
  await backend.faults({ method: 'POST', path: '/v1.0/skus/reports', delayMs: 3_000 });
  const row = page.getByRole('button', { name: 'Daily Coffee Bar Count' });
  await row.click();
  // The $ keeps out addresses that go on after reports, such as that of a single report.
  const reply = page.waitForResponse(/skus\/reports$/);
  await button(page, 'Check In').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await reply;
  await expect(row).toContainText('Continue');
  await expect(page).toHaveURL(/inventory\/schedules/);
});

test('counts of an audit that was reset on another phone are shown once more, and asked for once', async ({
  page,
  context,
  request,
  backend,
}) => {
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count');
  // Counted offline, so the beans exist on this phone alone when the audit is deleted.
  await context.setOffline(true);
  await count(page, beans, '20');
  await page.waitForTimeout(600);
  const login = { email: 'auditor@demo.test', password: 'demo-password', appVersion: '2.0' };
  // A login outside the page yields a token for the deletion, which then looks to the page like
  // the work of another phone.
  const { data } = await (await request.post('/v1.0/users/v2/login', { data: login })).json();
  const reportID = new URL(page.url()).searchParams.get('draftReportID');
  await request.delete(`/v1.0/skus/reports/${reportID}`, { headers: { authorization: data.authorization } });
  await context.setOffline(false);

  backend.orderedErrors.push(/status of 404/);
  const asked: string[] = [];
  page.on('request', (one) => void (one.url().endsWith(`/skus/reports/${reportID}`) && asked.push(one.url())));
  await page.goto('/home/home-page');
  await openSite(page, 'Braga');
  await page.waitForLoadState('networkidle');
  expect(asked).toEqual([]);
  await page.goto('/home/home-page');
  await openSite(page, 'Sudirman');
  // The name and the count follow each other in the dialog's text without a space, hence beans and
  // 20 joined.
  await expect(page.getByRole('alertdialog')).toContainText(`${beans}20`);
  await button(page, 'Got it!').click();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Daily Coffee Bar Count' })).toContainText('Tap to start');
  await page.waitForLoadState('networkidle');
  // One request in all, over the visit to the list and the reload after it: once the person has
  // been told, the app doesn't ask again.
  expect(asked).toHaveLength(1);
});

test('a daily count that goes past midnight is continued, not begun anew', async ({ page, context, backend }) => {
  // Twenty minutes apart, on two dates at +07:00. In UTC both are on 18 March, at 16:50 and 17:10,
  // so the offset decides whether a new day has begun.
  const [evening, night] = ['2026-03-18T23:50:00+07:00', '2026-03-19T00:10:00+07:00'];
  await backend.reset({ now: evening });
  // Backend and browser must have the same time, and the browser's clock is set before the app
  // loads.
  await context.clock.install({ time: evening });
  await signIn(page);
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count');
  await count(page, beans, '20');
  await button(page, 'Save').click();
  await expect(page.getByText('Synced Successfully')).toBeVisible();
  await page.goBack();
  const card = page.getByRole('button', { name: 'Daily Coffee Bar Count' });
  await expect(card.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '7');
  await backend.setClock(night);
  await context.clock.setSystemTime(night);
  await page.goto('/home/home-page');
  await openAudit(page, 'Sudirman', 'Daily Coffee Bar Count', 'Continue');
  await product(page, beans).click();
  await expect(onHand(page, beans)).toHaveValue('20');
});

test("two quick presses begin one audit, though last week's was missed and no reply comes", async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_EMPTY_RESPONSE|ERR_CONNECTION/);
  await signIn(page);
  await openSite(page, 'Sudirman');
  const row = page.getByRole('button', { name: 'Deliveries and Sales' });
  await expect(row).toContainText('Overdue');
  await row.click();
  // The first request takes effect though its reply is lost, so a second press or a new try could
  // begin another audit.
  await backend.faults({ method: 'POST', path: '/v1.0/skus/reports', drop: 'reply', times: 1 });
  await button(page, 'Check In').dblclick();
  await expect(page).toHaveURL(/inventory\/audit/);
  const { stockReports }: StockState = await backend.state();
  expect(stockReports.filter((one) => one.scheduleID.includes('movement') && one.status === 'draft')).toHaveLength(1);
});

test('what a search finds in a warehouse begins with the first of it', async ({ page, backend }) => {
  await backend.reset({ scenario: 'stock' });
  await signIn(page);
  await openAudit(page, 'Cakung', 'Whole Warehouse');
  // The wheel scrolls what lies under the pointer, so the pointer goes over the list first.
  await product(page, 'Carton Beans 0').first().hover();
  for (let turn = 0; turn < 5; turn++) await page.mouse.wheel(0, 3_000);
  // Proves that the list really is scrolled down; without that, the check at the end could hold
  // even if the search left the position alone.
  await expect(page.getByText('Aisle 1', { exact: true })).not.toBeInViewport();
  await page.getByPlaceholder('Search by SKU name').fill('tea 1303');
  await expect(product(page, 'Carton Tea 103 WH-0103')).toBeInViewport();
});

test('down an aisle, each product that is pressed opens in view', async ({ page, backend }) => {
  await backend.reset({ scenario: 'stock' });
  await signIn(page);
  await openAudit(page, 'Cakung', 'One Aisle');
  for (const name of ['Carton Beans 0', 'Carton Cups 1', 'Carton Syrup 2', 'Carton Tea 3', 'Carton Sugar 4']) {
    // The WH after the number keeps Carton Cups 1 from also matching a name such as Carton Cups
    // 10.
    await product(page, `${name} WH`).click();
    await expect(onHand(page, name)).toBeVisible();
    // The list moves after the card has opened.
    await page.waitForTimeout(500);
    // A ratio of 1 asks for the whole field in view, not just an edge of it.
    await expect(onHand(page, name)).toBeInViewport({ ratio: 1 });
  }
});
