/*
 * Makes audits without a network and checks that they reach the server once and unchanged when it
 * is back. Each test first puts schedules on the backend, signs in and lets the download finish,
 * because what isn't on the phone by then can't be fetched offline. Pages are reloaded or closed
 * midway, so answers and files have to come from the phone's storage and not from memory. The
 * later tests compare the backend's final state with what was entered, taken and timed on the
 * phone.
 */
import { expect, findAudit, finishDownload, openAudit, signIn, test } from './journey';
import { sign, submitPatiently, takeSelfie } from './last-steps';
import { getFilesOnPhone, getFilesOnServer, type ServerReport } from './report-files';

const title = 'Cellar Round';
const questions = ['Is the light on?', 'Is the floor dry?'].map((content) => ({
  type: 'binary',
  content,
  flagLabel: { green: 'Yes', red: 'No' },
  answerRequired: true,
}));
const questionnaire = { questionnaireID: 'cellar-1', questionnaireIndexID: 'cellar', title, questions };

/** Its schedules ask for two signatures and a selfie. */
const lastSteps = {
  questionnaireID: 'store-standards-2',
  questionnaireIndexID: 'store-standards',
  title: 'Last Steps',
  questions: [{ type: 'open', content: 'How are the windows?', photoLimit: 2 }, questions[0]],
};

// The window of an audit lies in a day of its site: the phone is there.
test.use({ timezoneId: 'Asia/Jakarta' });

test('once the download has ended, the app opens without a network, and an audit is begun and answered', async ({
  page,
  context,
  backend,
}) => {
  await backend.audits({ questionnaire });
  await signIn(page);
  await finishDownload(page);
  // A browser drops what it only cached when it needs the room.
  const browser = await context.newCDPSession(page);
  await browser.send('Network.clearBrowserCache');
  await browser.detach();
  await context.setOffline(true);
  await page.reload();

  await openAudit(page, title);
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: 'No' }).click();
  await page.getByPlaceholder('Comment').fill('Wet near the stairs');
  await expect(page.getByText('2/2')).toBeVisible();

  // A full page load while offline: the answers shown afterwards were read from the device.
  await page.goto('/home/home-page');
  await openAudit(page, title, 'Continue');
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await expect(page.getByPlaceholder('Comment')).toHaveValue('Wet near the stairs');
});

test('a whole audit without a network reaches the server once, and as it was made', async ({
  page: firstPage,
  context,
  backend,
}) => {
  // Triples the time limit, as this journey includes photos, signatures, a selfie and the upload
  // of all of them.
  test.slow();
  const site = 'Kota Tua';
  await context.setGeolocation({ latitude: -6.1352, longitude: 106.8133 });
  await backend.audits({ questionnaire: lastSteps, siteID: 'jakarta-kota-tua' });
  await signIn(firstPage);
  await finishDownload(firstPage);
  await context.setOffline(true);
  await openAudit(firstPage, lastSteps.title, 'Check In', site);
  await firstPage.getByRole('textbox', { name: 'How are the windows?' }).fill('Clean, but for "one"\nat the back');
  for (const name of ['Image 1', 'Image 2']) {
    await firstPage.getByTestId('audit-camera').click();
    await firstPage.getByTestId('camera-capture-btn').click();
    await firstPage.getByTestId('use-photo').click();
    // Waits for each photo to be added before the camera is opened again. Two of them use up the
    // photo limit of this question.
    await expect(firstPage.getByRole('button', { name, exact: true })).toBeVisible();
  }
  await firstPage.getByRole('button', { name: 'Next', exact: true }).click();
  await firstPage.getByRole('button', { name: 'Red Flag No', exact: true }).click();
  await firstPage.getByPlaceholder('Comment').fill('The lamp is broken');
  // Closing the page throws away all it held in memory. The new page belongs to the same context
  // and so shares its storage, which is where the two photos and the comment must come from.
  await firstPage.close();

  const page = await context.newPage();
  await page.goto('/home/home-page');
  await openAudit(page, lastSteps.title, 'Continue', site);
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('button', { name: 'Review', exact: true }).click();
  await sign(page, 'Ana');
  await sign(page, 'Budi');
  await takeSelfie(page);
  // The two times enclose the check-out, so the time on the report can be compared without knowing
  // the exact moment.
  const beforeCheckOut = new Date();
  await page.getByRole('button', { name: 'Check Out' }).click();
  await page.getByRole('button', { name: 'Return to Home' }).click();
  const afterCheckOut = new Date();
  // Read while still offline, so the list holds what the phone had before anything was sent.
  const taken = await getFilesOnPhone(page);

  await context.setOffline(false);
  // The mails from before are counted, so the difference at the end belongs to this submission.
  const { mails } = await backend.state();
  await findAudit(page, lastSteps.title, 'Pending Upload');
  await submitPatiently(page);

  const state = await backend.state();
  const reports = state.reports.filter((one: ServerReport) => one.questionnaireName === lastSteps.title);
  expect(reports).toHaveLength(1);
  const [report] = reports;
  expect(report).toMatchObject({
    status: 'complete',
    questions: [
      { comment: 'Clean, but for "one"\nat the back' },
      { answer: 'red-flag', comment: 'The lamp is broken' },
    ],
    signatures: [{ name: 'Ana' }, { name: 'Budi' }],
  });
  const checkOut = new Date(report.datetimeOut);
  // A time kept to the second may lie before the moment it stands for: a check-out at 10:00:00.900
  // becomes 10:00:00, which is 900 ms earlier. Hence the allowance of one second.
  expect(checkOut.getTime()).toBeGreaterThan(beforeCheckOut.getTime() - 1_000);
  expect(checkOut.getTime()).toBeLessThanOrEqual(afterCheckOut.getTime());
  expect(Date.parse(report.datetimeSubmitted)).toBeGreaterThan(checkOut.getTime());
  // Two photos, two signatures and one selfie.
  expect(taken).toHaveLength(5);
  // Name, content and order must agree. The report ID is replaced before comparing, since files
  // taken offline needn't carry the ID that the server's report has.
  expect(getFilesOnServer(state, report)).toEqual(taken.map((file) => ({ ...file, reportID: report.reportID })));
  // Nothing may be stored twice: a repeated upload would leave more files than were taken, even if
  // the report itself looked right.
  expect(state.storedFiles).toHaveLength(taken.length);
  expect(state.mails.length - mails.length).toBe(1);
});

test('an audit that ended on the last day of a month is submitted on the next, without the changes left unfinished', async ({
  page: firstPage,
  context,
  backend,
}) => {
  // The window of this audit ends at 11.
  const [inTime, dayAfter] = ['2026-03-31T10:50:00+07:00', '2026-04-01T08:00:00+07:00'];
  const opening = { ...questionnaire, questionnaireID: 'opening-check-2', questionnaireIndexID: 'opening-check' };
  await backend.reset({ now: inTime });
  await backend.audits({ questionnaire: opening, siteID: 'bandung-braga' });
  // The browser and the backend each have a clock. Both start at 10:50, and the browser's must be
  // set before the app is loaded.
  await context.clock.install({ time: inTime });
  await context.setGeolocation({ latitude: -6.9175, longitude: 107.6094 });
  await signIn(firstPage);
  await finishDownload(firstPage);
  await context.setOffline(true);
  await openAudit(firstPage, title, 'Check In', 'Braga');
  await firstPage.getByRole('button', { name: 'Yes', exact: true }).click();
  await firstPage.getByRole('button', { name: 'Next', exact: true }).click();
  await firstPage.getByRole('button', { name: 'Yes', exact: true }).click();
  await firstPage.getByRole('button', { name: 'Review', exact: true }).click();
  await firstPage.getByRole('button', { name: 'Check Out' }).click();
  await firstPage.getByRole('button', { name: 'Return to Home' }).click();
  await firstPage.getByRole('button', { name: title }).filter({ hasText: 'Pending Upload' }).click();
  await firstPage.getByRole('button', { name: 'Modify' }).click();
  await firstPage.getByRole('button', { name: 'Yes', exact: true }).click();
  // The "Yes" before this confirmed the dialog, not an answer. The dialog has to be gone before
  // the answer buttons beneath it are used.
  await expect(firstPage.getByRole('alertdialog')).toBeHidden();
  // Changes a finished answer from Yes to No and saves it on the phone without checking out again.
  // This is the unfinished change that must not reach the server.
  await firstPage.getByRole('button', { name: 'Red Flag No', exact: true }).click();
  await firstPage.getByTestId('save-report-locally').click();
  await expect(firstPage.getByText('Report Safely Saved')).toBeVisible();
  await firstPage.close();

  // Both clocks move to the next morning while no page is open, so the new page starts in another
  // day and another month.
  await backend.setClock(dayAfter);
  await context.clock.setSystemTime(dayAfter);
  const page = await context.newPage();
  await page.goto('/home/schedule');
  const audit = page.getByRole('button', { name: title }).filter({ hasText: 'Pending Upload' });
  await expect(audit).toContainText('31 Mar 2026');
  await expect(page.getByText('This Day Is Not On Your Phone')).toBeVisible();
  await expect(page.getByText('All Schedules', { exact: true })).toBeVisible();
  await context.setOffline(false);
  // The number in the heading was missing offline. Its appearance shows that the list has been
  // loaded before the audit is opened.
  await expect(page.getByText(/^All Schedules \(\d+\)/)).toBeVisible();
  await audit.click();
  await submitPatiently(page);

  const { reports } = await backend.state();
  const submitted = reports.filter((one: ServerReport) => one.questionnaireName === title);
  expect(submitted).toHaveLength(1);
  // Both answers are green, so the red flag saved later was left out. The check-out keeps the day
  // and time of the audit, 10:50 to 10:59 on 31 March, while the submission falls between 8:00 and
  // 8:09 on 1 April.
  expect(submitted[0]).toMatchObject({
    status: 'complete',
    questions: [{ answer: 'green-flag' }, { answer: 'green-flag' }],
    datetimeScheduled: '2026-03-31',
    datetimeOut: expect.stringMatching(/^2026-03-31T10:5/),
    datetimeSubmitted: expect.stringMatching(/^2026-04-01T08:0/),
  });
});
