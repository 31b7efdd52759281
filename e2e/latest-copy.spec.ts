/*
 * Plays one person on two devices and checks which copy of a report survives when both have
 * changed it. One questionnaire gets its last change on the phone, the other on the server, and
 * otherwise both go through the same journey. The phone works through the page, partly offline,
 * while the other device writes straight to the API. Results are read both from the fields of the
 * page and from the state of the backend, so the order of the steps decides what each expectation
 * means.
 */
import { type APIRequestContext } from '@playwright/test';

import { expect, finishDownload, openAudit, signIn, test } from './journey';
import { sign } from './last-steps';
import { type ServerReport } from './report-files';

const site = 'Kota Tua';
const siteID = 'jakarta-kota-tua';
const questions = ['How is the door?', 'How is the floor?'].map((content) => ({ type: 'open', content }));
const phoneLast = { questionnaireID: 'door-1', questionnaireIndexID: 'door', title: 'Phone Last', questions };
/** Its schedules ask for signatures. */
const serverLast = {
  questionnaireID: 'store-standards-2',
  questionnaireIndexID: 'store-standards',
  title: 'Server Last',
  questions,
};

/** The same person answers on another device, whose session doesn't end the one of this phone. */
async function answerElsewhere(request: APIRequestContext, { reportID }: ServerReport) {
  const login = { email: 'auditor@demo.test', password: 'demo-password', appVersion: '2.0' };
  const { data } = await (await request.post('/v1.0/users/v2/login', { data: login })).json();
  // Both comments are replaced, not just one, so a copy merged question by question would show up
  // as a mix with "Elsewhere" in it.
  const answers = questions.map((question) => ({ ...question, answer: 'open-ended', comment: 'Elsewhere' }));
  const reply = await request.put(`/v1.0/reports/app/lite/${siteID}/${reportID}/update`, {
    headers: { authorization: data.authorization },
    data: { questions: answers },
  });
  expect(reply.ok()).toBe(true);
}

test('of two copies the one that was changed last wins as a whole, and what is entered after that stays', async ({
  page,
  context,
  request,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|CORS|WebSocket connection/);
  const getReport = async ({ title }: { title: string }): Promise<ServerReport> =>
    (await backend.state()).reports.find((report: ServerReport) => report.questionnaireName === title);
  const getComments = async (audit: { title: string }) =>
    (await getReport(audit)).questions.map(({ comment }) => comment);
  const field = (question: string) => page.getByRole('textbox', { name: question });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const goOn = async ({ title }: { title: string }) => {
    await page.goto('/home/home-page');
    await openAudit(page, title, 'Continue', site);
  };

  await context.setGeolocation({ latitude: -6.1352, longitude: 106.8133 });
  await backend.audits({ questionnaire: phoneLast, siteID });
  await backend.audits({ questionnaire: serverLast, siteID });
  await signIn(page);
  await finishDownload(page);
  await openAudit(page, phoneLast.title, 'Check In', site);
  await field('How is the door?').fill('With a network');
  await page.goto('/home/home-page');
  await openAudit(page, serverLast.title, 'Check In', site);

  await context.setOffline(true);
  await field('How is the door?').fill('Too early');
  await press('Next');
  await field('How is the floor?').fill('Too early');
  await press('Review');
  await sign(page, 'Ana');
  // The request fixture has its own connection outside the browser context, so it gets through
  // while the phone is offline. For this report "Too early" is already typed, which makes the
  // server's copy the later one; the other report is changed on the phone once more below.
  await answerElsewhere(request, await getReport(serverLast));
  await answerElsewhere(request, await getReport(phoneLast));
  await goOn(phoneLast);
  await press('Next');
  await field('How is the floor?').fill('Without a network');
  await press('Review');

  await context.setOffline(false);
  await goOn(phoneLast);
  await expect(field('How is the door?')).toHaveValue('With a network');
  // The first answer was not touched again after the other device wrote "Elsewhere" over it. It
  // still has to come back, because the later change to the second answer makes the phone's whole
  // copy win.
  await expect.poll(() => getComments(phoneLast)).toEqual(['With a network', 'Without a network']);

  await goOn(serverLast);
  await expect(field('How is the door?')).toHaveValue('Elsewhere');
  await press('Next');
  await field('How is the floor?').fill('Entered after that');
  await press('Review');
  await expect(page.getByText('Name: Ana')).toBeVisible();
  // The second answer went from "Too early" to "Elsewhere" with the winning copy, and what is
  // typed on top of that copy must reach the server.
  await expect.poll(() => getComments(serverLast)).toEqual(['Elsewhere', 'Entered after that']);
});
