/*
 * Plays audits from the schedule list through questions and signatures to the submitted report,
 * then checks the screen, the files on the phone and what the backend has received. A test gives
 * the backend its audit before signing in and opening it from the list. Where a fault or a lost
 * network is part of the story, it begins after the signing, so that the preparation runs
 * undisturbed. Tests that need many or known files skip the camera and write them into the
 * browser's own file system, where the question refers to them by path.
 */
import { createHash } from 'node:crypto';

import { type Page } from '@playwright/test';

import { expect, type JourneyBackend, signIn, test } from './journey';
import { sign, submit, submitPatiently, takeSelfie } from './last-steps';
import { chooseFiles, makePhoto } from './photos';
import { getFilesOnPhone, type ServerReport } from './report-files';

/** Its schedules ask for two signatures and a selfie. */
const questionnaire = {
  questionnaireID: 'store-standards-2',
  questionnaireIndexID: 'store-standards',
  title: 'Last Steps',
};
const siteID = 'jakarta-kota-tua';
test.describe.configure({ timeout: 120_000 });
// The selfie and check-in steps run with this fixed position, so no test depends on where the
// machine stands.
test.use({ geolocation: { latitude: -6.1352, longitude: 106.8133 } });
/**
 * Matches the upload of a file, whatever the bucket. Tests spread it into a fault and add how the
 * request should fail.
 */
const storage = { method: 'POST', path: '/v0/b/*/o' };
const submission = { method: 'POST', path: '/v1.0/reports/*/submit' };

/**
 * Counts from zero: names('photo', 12) gives jakarta-kota-tua/files/photo-0 up to photo-11. The
 * three parts of the path matter, because storeFiles splits on the slashes.
 */
const names = (kind: string, count: number) =>
  Array.from({ length: count }, (_, at) => `${siteID}/files/${kind}-${at}`);
const photos = names('photo', 12).map((name) => `${name}.jpg`);
const videos = names('video', 3).map((name) => `${name}.mp4`);
const answered = { type: 'binary', answer: 'green-flag' };

/** No two files are the same. */
const contentOf = (path: string) => path.repeat(5_000);
/**
 * Hashes the text as UTF-8, which is also how the browser writes a string to a file. So this sum
 * can be compared with the one the backend reports for the stored file.
 */
const sha256 = (content: string) => createHash('sha256').update(content).digest('hex');

/** Puts files on the phone as the camera does. */
const storeFiles = (page: Page, paths: string[]) =>
  page.evaluate(
    async (all) => {
      // This function runs in the page and can't see contentOf, so each path arrives paired with
      // its finished text. A path must have exactly a site, a folder and a name; a deeper one
      // would lose its end.
      for (const [path, content] of all) {
        const [site, folder, name] = path.split('/') as [string, string, string];
        const ofSite = await (await navigator.storage.getDirectory()).getDirectoryHandle(site, { create: true });
        const inFolder = await ofSite.getDirectoryHandle(folder, { create: true });
        const file = await (await inFolder.getFileHandle(name, { create: true })).createWritable();
        await file.write(content);
        // What was written reaches the file when the stream is closed. Without this the file would
        // stay empty.
        await file.close();
      }
    },
    paths.map((path) => [path, contentOf(path)] as const),
  );

/** The audit in the schedule list. */
const row = (page: Page) => page.getByRole('button', { name: questionnaire.title }).filter({ hasText: 'Kota Tua' });

/**
 * Goes to the review of the audit. The button to press depends on its state: 'Check In' for a new
 * audit, 'Continue' for one already begun. The goto loads the app anew, so whatever shows
 * afterwards has come from storage and not from memory.
 */
async function openAudit(page: Page, press: string) {
  await page.goto('/home/schedule');
  await row(page).click();
  await page.getByRole('button', { name: press, exact: true }).click();
  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await expect(page).toHaveURL(/summary/);
}

/** An audit with one question, answered and signed by everybody. Its files are on the phone. */
async function prepareSubmission(
  page: Page,
  backend: JourneyBackend,
  files: { photos?: string[]; videos?: string[] } = {},
) {
  // The file lists become fields of the question itself, photos and videos. With the default of no
  // files the question is just answered.
  const questions = [{ ...answered, content: 'Is the door closed?', ...files }];
  await backend.audits({ questionnaire: { ...questionnaire, questions }, siteID });
  await signIn(page);
  // The file system belongs to the origin of the page, so the app has to be open before files can
  // be put there. They must also be in place before the audit that names them is opened.
  await storeFiles(page, Object.values(files).flat());
  await openAudit(page, 'Check In');
  await sign(page, 'Ana');
  await sign(page, 'Budi');
  await takeSelfie(page);
}

test('the whole road, with one of each', async ({ page, backend }) => {
  const questions = [{ type: 'open', content: 'How are the windows?', photoLimit: 1, videoLimit: 1, documentLimit: 1 }];
  await backend.audits({ questionnaire: { ...questionnaire, questions }, siteID });
  await signIn(page);
  await page.goto('/home/schedule');
  await row(page).click();
  await page.getByRole('button', { name: 'Check In', exact: true }).click();
  await page.getByRole('textbox', { name: 'How are the windows?' }).fill('Clean');
  await page.getByTestId('audit-camera').click();
  await page.getByTestId('camera-capture-btn').click();
  await page.getByTestId('use-photo').click();
  await expect(page.getByRole('button', { name: 'Image 1', exact: true })).toBeVisible();
  await page.getByTestId('audit-add-video').click();
  await page.getByTestId('video-capture-btn').click();
  // The same button starts and stops the recording. The pause gives the video some length between
  // the two presses.
  await page.waitForTimeout(1_500);
  await page.getByTestId('video-capture-btn').click();
  await page.getByRole('button', { name: 'Use Video' }).click();
  await expect(page.getByRole('button', { name: 'Video 1', exact: true })).toBeVisible();
  const bill = { name: 'Bill.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };
  await chooseFiles(page, () => page.getByTestId('audit-add-document').click(), [bill]);
  await expect(page.getByRole('button', { name: `Document 1: ${bill.name}`, exact: true })).toBeVisible();

  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await sign(page, 'Ana');
  await sign(page, 'Budi');
  await takeSelfie(page);
  await page.getByRole('button', { name: 'Add Email' }).click();
  await page.getByPlaceholder('Input Email').fill('owner@demo.test');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  const countMoving = () => page.evaluate(() => document.getAnimations().length);
  // Something has to be moving first, or the zero after the switch to reduced motion would prove
  // nothing.
  await expect.poll(countMoving).toBeGreaterThan(0);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await expect.poll(countMoving).toBe(0);

  // Photo, video, document, two signatures and the selfie.
  const { reports, storedFiles } = await backend.state();
  const inReports = JSON.stringify(reports);
  // Counts the stored files that a report refers to by path, so a file uploaded but left out of
  // the report makes the number too small.
  expect(storedFiles.filter(({ path }: { path: string }) => inReports.includes(path))).toHaveLength(6);
  await page.getByRole('button', { name: 'Got It!' }).click();
  await expect(row(page)).toContainText('Completed');
});

test('photos that are still made smaller go with the report', async ({ page, backend }) => {
  const questions = [{ type: 'open', content: 'How are the windows?', photoLimit: 5 }];
  // The later questionnaireIndexID replaces the shared one. This audit goes from the review to the
  // submission without a signature or a selfie.
  await backend.audits({ questionnaire: { ...questionnaire, questionnaireIndexID: 'hurry', questions }, siteID });
  await signIn(page);
  await page.goto('/home/schedule');
  // On some days of the week it stands below the edge.
  await page.getByRole('searchbox').fill(questionnaire.title);
  await row(page).click();
  await page.getByRole('button', { name: 'Check In', exact: true }).click();
  await page.getByRole('textbox', { name: 'How are the windows?' }).fill('Broken');
  const photo = await makePhoto(4000, 3000);
  // Five times the same picture of 4000 by 3000, which is 12 million pixels each. The test goes on
  // to the review without waiting for them, so the work on them can still be running at the
  // submission.
  const choice = Array.from({ length: 5 }, () => photo);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), choice);
  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible({ timeout: 60_000 });
  const { reports } = await backend.state();
  // Looked up by title, as the backend may hold reports of other audits.
  const report = reports.find((one: ServerReport) => one.questionnaireName === questionnaire.title);
  expect(report.questions[0].photos).toHaveLength(5);
});

test('a review that lacks a signature shows where, also after another one', async ({ page, backend }) => {
  await backend.audits({ questionnaire: { ...questionnaire, questions: [answered] }, siteID });
  await signIn(page);
  await openAudit(page, 'Check In');
  // A low, wide screen can't show the whole review, so the empty slot can be out of sight.
  await page.setViewportSize({ width: 844, height: 390 });
  await sign(page, 'Ana');
  await page.getByText(questionnaire.title).last().scrollIntoViewIfNeeded();
  const emptySlot = page.getByRole('button', { name: /Tap to sign/i });
  // Makes sure that the slot is away before the press. Otherwise finding it in view afterwards
  // would not show that the app had scrolled to it.
  await expect(emptySlot).not.toBeInViewport();
  await page.getByRole('button', { name: 'Submit', exact: true }).click();
  await expect(emptySlot).toBeInViewport();
});

test('what was signed stays, and a refused file is sent once more before the report goes', async ({
  page,
  backend,
  expectedErrors,
}) => {
  // A picture may still be on its way into the page when its file leaves the phone.
  expectedErrors.push(/status of 40[34]|ERR_FILE_NOT_FOUND/);
  const questions = [{ ...answered, content: 'Is the door closed?', photos: photos.slice(0, 2) }];
  await backend.audits({ questionnaire: { ...questionnaire, questions }, siteID });
  await signIn(page);
  await storeFiles(page, photos.slice(0, 2));
  await openAudit(page, 'Check In');
  await sign(page, 'Ana');
  // Opens the audit a second time with one signature given. Ana's name must still be there, and
  // Budi signs after the return.
  await openAudit(page, 'Continue');
  await expect(page.getByText('Name: Ana')).toBeVisible();
  await page.getByRole('button', { name: /^Answered/ }).click();
  await expect(page.getByText('Answer: Green Flag')).toBeVisible();
  await page.getByRole('button', { name: 'Review Report' }).click();
  await sign(page, 'Budi');
  await takeSelfie(page);
  await page.getByRole('button', { name: 'Add Email' }).click();
  await page.getByPlaceholder('Input Email').fill('owner@demo.test');
  await page.getByRole('button', { name: 'Save', exact: true }).click();

  // One refusal, set after everything is signed: the first upload of the submission meets it and
  // the retry finds the storage working.
  await backend.faults({ ...storage, status: 403, times: 1 });
  await submit(page);
  await expect(page.getByText('Attachment Upload Failed')).toBeVisible();
  const { mails } = await backend.state();
  await page.getByRole('button', { name: 'Retry', exact: true }).click();
  await expect(page.getByText('Report Submitted!')).toBeVisible();
  // Counted from the moment of the failure, so mails that were there before don't matter. With 3
  // mails then, there must be 5 now.
  expect((await backend.state()).mails.length - mails.length).toBe(2);

  await page.getByRole('button', { name: 'Got It!' }).click();
  await expect(row(page)).toContainText('Completed');
});

test('a browser that is closed in the middle of a submission loses nothing', async ({ page, context, backend }) => {
  await prepareSubmission(page, backend);
  await backend.faults({ ...submission, delayMs: 60_000, times: 1 });
  // The wait is set up before the press, because a request sent earlier than that would be missed.
  // It ends when the request leaves, not when the answer comes, so the page closes while the
  // backend still holds its answer for 60 seconds.
  const request = page.waitForRequest(/submit$/);
  await submit(page);
  await request;
  await page.close();

  // A new page in the same context shares its storage, which is how the audit can be continued.
  const next = await context.newPage();
  await openAudit(next, 'Continue');
  await submit(next);
  await expect(next.getByText('Report Submitted!')).toBeVisible();
});

test('an audit whose submission is never heard of leaves the phone, with its files', async ({ page, backend }) => {
  await prepareSubmission(page, backend);
  // Without files at the start, the empty list at the end would be no proof that the app had
  // removed them.
  expect(await getFilesOnPhone(page)).not.toEqual([]);
  const request = page.waitForRequest(/submit$/);
  await submit(page);
  await request;
  // Leaves the page as soon as the request is out, so the page that sent it is gone and can't act
  // on an answer.
  await page.goto('/home/schedule');
  await expect(row(page)).toContainText('Completed');
  // One that goes while it is read fails the look.
  await expect(async () => expect(await getFilesOnPhone(page)).toEqual([])).toPass();
});

test('on a line that fails again and again each file arrives once, as it was', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/status of 40[34]/, /ERR_|CORS/);
  await prepareSubmission(page, backend, { photos, videos });

  // The two faults differ in kind and in rhythm: a refusal with a status, and a connection that
  // drops with no answer. Twelve photos and three videos give both the chance to strike
  // repeatedly.
  await backend.faults({ ...storage, status: 403, every: 4 });
  await backend.faults({ ...storage, drop: true, every: 7 });
  await submitPatiently(page);

  const { reports, storedFiles } = await backend.state();
  const report = reports.find((one: { questionnaireName: string }) => one.questionnaireName === questionnaire.title);
  const [question] = report.questions;
  const checksums = new Map(storedFiles.map((file: { path: string; checksum: string }) => [file.path, file.checksum]));
  // Photos before videos, each in the order of the report. A path that the storage doesn't know
  // gives undefined, and a file listed twice makes the list longer than 15, so either one fails
  // the comparison.
  const arrived = [...question.photos, ...question.videos].map((path) => checksums.get(path));
  expect(arrived).toEqual([...photos, ...videos].map((path) => sha256(contentOf(path))));
});

test('an audit that ended without a network is brought to the server later', async ({ page, context, backend }) => {
  await prepareSubmission(page, backend);
  // Cuts off the whole context after the signing, so checking out has to work from what the phone
  // holds.
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Check Out' }).click();
  await page.getByRole('button', { name: 'Return to Home' }).click();
  await context.setOffline(false);

  await row(page).click();
  // A locator looks for its button anew at each use. The first click is made on the opened audit
  // and leads to the summary, the second one on the summary itself, before the submission.
  const sync = page.getByRole('button', { name: 'Sync with Server' });
  await sync.click();
  await expect(page).toHaveURL(/summary/);
  await sync.click();
  await submit(page);
  await expect(page.getByText('Report Submitted!')).toBeVisible();
});
