/*
 * Breaks the connection around check-in, saving, file upload and submission, and then compares
 * what was entered and photographed with what the server holds. The audits are filled in offline,
 * the files on the phone are listed before anything is submitted, and `findLosses` gets both
 * together with the server's state. Faults are set just before the step they are meant for,
 * because each is used up by the first request that matches it.
 */
import { expect, type Fault, findAudit, finishDownload, openAudit, signIn, test } from './journey';
import { returnToSchedules, submitPatiently } from './last-steps';
import { findLosses, makePhotoAudit, photoQuestionnaire } from './photo-audit';
import { makePhoto } from './photos';
import { getFilesOnPhone } from './report-files';

/**
 * The four requests that bring an audit to the server. `breakOff` adds to each the way in which it
 * fails.
 */
const checkIn = { method: 'POST', path: '/v1.0/schedules/lite/check-in-report' };
const update = { method: 'PUT', path: '/v1.0/reports/app/lite/*/update' };
const upload = { method: 'POST', path: '/v0/b/*/o' };
const submission = { method: 'POST', path: '/v1.0/reports/*/submit' };

test('a network that breaks at every step loses nothing, and doubles nothing', async ({
  page,
  context,
  backend,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/ERR_|CORS|WebSocket connection/);
  /** Each of them breaks off twice: once before the server knows of it, once when only the reply is missing. */
  const breakOff = async (...requests: Pick<Fault, 'method' | 'path'>[]) => {
    for (const request of requests) {
      await backend.faults({ ...request, drop: true, times: 1 });
      await backend.faults({ ...request, drop: 'reply', times: 1 });
    }
  };
  const makeAudit = async (title: string) =>
    makePhotoAudit(page, title, await Promise.all([1, 2, 3].map(() => makePhoto(640, 480))));
  const [begunOnline, brokenOff, smooth] = ['Door Round', 'Cellar Round', 'Roof Round'] as const;
  const titles = [begunOnline, brokenOff, smooth];
  for (const title of titles) await backend.audits({ questionnaire: photoQuestionnaire(title, 3) });
  await signIn(page);
  await finishDownload(page);

  // Only the first audit is begun with a network, so its check-in breaks off here, while the other
  // two check in later.
  await breakOff(checkIn);
  await findAudit(page, begunOnline);
  await expect(async () => {
    // On a busy machine the questions may open after the last try has ended.
    const button = page.getByRole('button', { name: 'Check In', exact: true });
    // Two tries are lost to the faults, so the press is repeated until the questions open. The
    // address is looked at first, since the button is gone once they have.
    if (!page.url().includes('/questionnaire?')) await button.click({ timeout: 5_000 });
    await expect(page).toHaveURL(/\/questionnaire\?/, { timeout: 2_000 });
  }).toPass();
  await context.setOffline(true);
  const audits = [await makeAudit(begunOnline)];
  for (const title of [brokenOff, smooth]) {
    await openAudit(page, title);
    audits.push(await makeAudit(title));
  }
  const taken = await getFilesOnPhone(page);
  // Three audits with three photos each.
  expect(taken).toHaveLength(9);
  await context.setOffline(false);

  for (const title of titles) {
    // Set only for the audit in the middle, which was begun offline and still has its check-in
    // ahead: four requests, each broken off twice, make eight faults. The last audit then has to
    // go through undisturbed.
    if (title === brokenOff) await breakOff(checkIn, update, upload, submission);
    await findAudit(page, title, 'Pending Upload');
    await submitPatiently(page);
    await returnToSchedules(page);
  }
  // None left over means that every fault was met, so each break really happened.
  expect(await backend.endFaults()).toEqual({ left: 0 });
  expect(findLosses(audits, taken, await backend.state())).toEqual([]);
});

test('an audit begins and goes on while nobody answers, and reaches the server once', async ({
  page,
  context,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|CORS|WebSocket connection/);
  const title = 'Silent Round';
  await backend.audits({ questionnaire: photoQuestionnaire(title, 1) });
  await signIn(page);
  await finishDownload(page);
  // The phone has a network, and all that it sends gets lost there.
  const silence = { method: '*', path: '/v1.0/*', delayMs: 60_000 };
  await backend.faults(silence);
  await openAudit(page, title);
  await page.getByRole('textbox', { name: 'What did you find?' }).fill('Typed into the silence');
  await page.getByTestId('audit-schedule-back-btn').click();
  await openAudit(page, title, 'Continue');
  // The server can't have returned this text, so it was kept on the phone.
  await expect(page.getByRole('textbox', { name: 'What did you find?' })).toHaveValue('Typed into the silence');

  // Offline before the faults end, so that nothing slips out to the server until the photo is
  // taken and the files are listed.
  await context.setOffline(true);
  const audits = [await makePhotoAudit(page, title, [await makePhoto(640, 480)])];
  const taken = await getFilesOnPhone(page);
  await backend.endFaults();
  await context.setOffline(false);
  await findAudit(page, title, 'Pending Upload');
  await submitPatiently(page);
  expect(findLosses(audits, taken, await backend.state())).toEqual([]);
});
