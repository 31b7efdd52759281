/*
 * Takes a team audit through its lobby as leader and, in most tests, as a member with a separate
 * browser context. The leader checks in before each test; openMember then joins the audit that has
 * begun, which is why it presses 'Continue'. The tests decide who comes first by holding a
 * request, switching one context offline or letting the backend fail, and then compare what each
 * person sees with the report on the server.
 */
import { type Browser, type Page } from '@playwright/test';

import { collectErrors, expect, findAudit, signIn, test } from './journey';
import { returnToSchedules, sign, submit } from './last-steps';
import { chooseFiles, makePhoto } from './photos';
import { getFilesOnServer, type ServerReport } from './report-files';

const title = 'Racking Round';
/** Two sections. The first one is reviewed last, because nobody has to do it. */
const questionnaire = {
  questionnaireID: 'warehouse-safety-2',
  questionnaireIndexID: 'warehouse-safety',
  title,
  questions: [
    { type: 'open', category: 'Ideas', content: 'What would help?' },
    { type: 'open', category: 'Racking', content: 'How are the racks?', answerRequired: true, photoLimit: 2 },
  ],
};
/**
 * The member who signs in through openMember has to be in this team, or the audit couldn't be
 * continued from that account.
 */
const team = { questionnaire, siteID: 'jakarta-cakung', userID: 'bram', members: ['citra', 'ayu'] };
const geolocation = { latitude: -6.1664, longitude: 106.9364 };
/**
 * Room for changes that a page learns of only when it asks the server again, such as a section
 * that the other person has just sent.
 */
const lobbyAsksAgain = { timeout: 30_000 };
/** The lobby learns by it that the report is submitted. */
const lateQuestion = /409.*(audit-members|sections-progress|all-report-sections)/;

/**
 * The exact name keeps 'Submit' or 'Continue' from matching a longer label. The rows that section
 * finds need the looser match, because they hold their state, such as 'Tap to start', beside the
 * name.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/** The lobby stays beneath the review, whose rows have the same names. */
const section = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true });

/**
 * Whoever begins the audit passes 'Check In', and whoever joins it afterwards 'Continue'. It
 * returns only in the lobby, so callers can look for sections at once.
 */
async function joinTeam(page: Page, email: string, name: 'Check In' | 'Continue') {
  await signIn(page, email);
  await findAudit(page, title);
  await press(page, name);
  await expect(page).toHaveURL(/team-lobby/);
}

/** Each person has a browser of their own: two tabs would end each other's session. */
async function openMember(browser: Browser, baseURL?: string) {
  // The collector is attached before the first page exists, so errors during sign-in are caught
  // too. The context belongs to the calling test, which closes it when it is done with the member.
  const permissions = ['geolocation'];
  const context = await browser.newContext({ baseURL, geolocation, permissions, timezoneId: 'Asia/Jakarta' });
  const errors = collectErrors(context);
  const member = await context.newPage();
  await joinTeam(member, 'member@demo.test', 'Continue');
  return { member, context, errors };
}

test.beforeEach(async ({ page, backend }) => {
  // The order counts: the audit must exist before the leader looks for it, and the leader's
  // check-in must come before openMember, which expects an audit in progress.
  await backend.audits(team);
  await page.context().setGeolocation(geolocation);
  await joinTeam(page, 'leader@demo.test', 'Check In');
});

test('a section is taken, sent, rejected, sent again and approved, and the leader submits the whole', async ({
  page: leader,
  browser,
  baseURL,
  backend,
  expectedErrors,
}) => {
  test.slow();
  const { member, context, errors } = await openMember(browser, baseURL);
  const takeRacking = async (page: Page) => {
    await section(page, 'Racking').click();
    await press(page, 'Check In');
  };

  // The leader presses first, and comes second. A poll may meet the submitted report.
  expectedErrors.push(/409.*section-checkin/, lateQuestion);
  // Holds the leader's request until the member's page has reached the questionnaire. By then the
  // member's check-in has gone through, so the leader's gets the 409. Without the hold, either of
  // them could win.
  await leader.route('**/section-checkin', async (route) => {
    await member.waitForURL(/\/questionnaire\?/);
    await route.continue();
  });
  // takeRacking returns after the click and doesn't wait for the check-in. That lets the member go
  // on while the leader's request is still held.
  await takeRacking(leader);
  await takeRacking(member);
  await expect(leader.getByText('Citra Halim is working on this section')).toBeVisible();

  // Plays one whole round of the member: text, photo, review and submission. It ends when the
  // member's own lobby shows the section as submitted, so the leader can be asked about it next.
  const answer = async (text: string) => {
    await member.getByRole('textbox', { name: 'How are the racks?' }).fill(text);
    const photo = await makePhoto(400, 300);
    await chooseFiles(member, () => member.getByTestId('audit-add-from-gallery').click(), [photo]);
    // Choosing a file returns before the photo is in the answer, so the review waits until it is
    // shown.
    await member.getByRole('button', { name: 'Image 1', exact: true }).waitFor();
    await press(member, 'Review');
    await press(member, 'Submit');
    // The page and the dialog both have a button 'Submit'. The search is limited to the dialog, so
    // that the confirmation is pressed and not the button behind it.
    await member.getByRole('alertdialog').getByRole('button', { name: 'Submit' }).click();
    await expect(section(member, 'Racking')).toContainText('Section submitted!');
  };
  await answer('Fine');

  // Reads the answer before it decides, so a decision can't fall on the text of an earlier round.
  // The dialog has to be gone at the end, or it would lie over the next press.
  const review = async (decision: string, answer: string) => {
    await section(leader, 'Racking').click();
    await expect(leader.getByText(`Answer: ${answer}`)).toBeVisible();
    await press(leader, decision);
    await expect(leader.getByRole('dialog')).toBeHidden();
  };
  await expect(section(leader, 'Racking')).toContainText('Section submitted!', lobbyAsksAgain);
  await press(leader, 'Submit');
  // Until then, the section of the lobby is the one in view.
  await expect(leader.getByText(/^Let's review!/)).toBeVisible();
  await review('Reject', 'Fine');

  await expect(section(member, 'Racking')).toContainText('Tap to start', lobbyAsksAgain);
  await takeRacking(member);
  // A rejected section begins empty for the member: 'Fine' must not come back from the server or
  // from the device.
  await expect(member.getByRole('textbox', { name: 'How are the racks?' })).toHaveValue('');
  await answer('One has a dent');
  await expect(section(leader, 'Racking')).not.toContainText('Not submitted yet', lobbyAsksAgain);
  // Only the first decision meets the 503, because the fault counts one time. The same approval,
  // given again below, gets through.
  await backend.faults({ method: 'POST', path: '/v1.0/schedules/lite/review-section', status: 503, times: 1 });
  // These steps don't go through review, which waits for the dialog to vanish. After the failed
  // request a dialog is still open and is closed by hand.
  await section(leader, 'Racking').click();
  await press(leader, 'Approve');
  await expect(leader.getByText('Please try again later.', { exact: true })).toBeVisible();
  await leader.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await review('Approve', 'One has a dent');
  await sign(leader, 'Bram');
  await submit(leader);
  await returnToSchedules(leader);

  const state = await backend.state();
  const report = state.reports.find((one: ServerReport) => one.questionnaireName === title);
  // The report is read only after the leader is back at the schedules, when the submission is
  // over. Index 1 is the racking question, the second in the questionnaire.
  expect(report).toMatchObject({ status: 'complete', signatures: [{ name: 'Bram' }] });
  expect(report.questions[1].comment).toBe('One has a dent');
  // Asks for exactly two files, each with a checksum. A leftover file would make the list longer
  // and fail the test.
  expect(getFilesOnServer(state, report).map(({ checksum }) => checksum)).toEqual([
    expect.any(String),
    expect.any(String),
  ]);
  await expect(member.getByText('Report Already Submitted')).toBeVisible(lobbyAsksAgain);
  // These errors come from the member's own context, so they are compared here by hand. The check
  // stands after the notice, because the refused poll that may precede it is excused by
  // lateQuestion.
  expect(errors.filter((error) => !lateQuestion.test(error))).toEqual([]);
  await context.close();
});

test('two people take the same section without a network: the first back has it, the other keeps the answers', async ({
  page: leader,
  browser,
  baseURL,
  backend,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED|WebSocket connection|409.*section-checkin/);
  const { member, context } = await openMember(browser, baseURL);
  // Both waits matter: the sections must be on the device before the network goes, and the page
  // must have noticed the loss before the section is taken. Only the context of the given page
  // goes offline, so the other person isn't touched.
  const answerOffline = async (page: Page, text: string) => {
    await expect(page.getByText('Sections Downloaded')).toBeVisible();
    await page.context().setOffline(true);
    await expect(page.getByText(/Offline mode/)).toBeVisible();
    await section(page, 'Racking').click();
    await press(page, 'Check In');
    await page.getByRole('textbox', { name: 'How are the racks?' }).fill(text);
  };
  // Gives the racking answer that the server holds at this moment, whoever sent it.
  const sendings = async () => {
    const { reports } = await backend.state();
    return reports.find((one: ServerReport) => one.questionnaireName === title).questions[1].comment;
  };

  await answerOffline(leader, 'By Bram');
  await answerOffline(member, 'By Citra');
  // Her phone starts again before it has a network.
  await member.getByText('Unsaved').waitFor();
  // Still offline, so the text that appears after the reload can only come from the device.
  await member.reload();
  await expect(member.getByRole('textbox', { name: 'How are the racks?' })).toHaveValue('By Citra');
  // The leader typed first, but the member comes back first. The poll below makes sure that the
  // member's answer has arrived before the leader's network returns; otherwise the winner would be
  // left to chance.
  await context.setOffline(false);
  await expect.poll(sendings, lobbyAsksAgain).toBe('By Citra');

  await leader.context().setOffline(false);
  await expect(leader.getByText('Citra Halim is working on this section')).toBeVisible(lobbyAsksAgain);
  // Checked after the leader has been told who has the section, so the leader's attempt is over
  // and has not replaced the member's answer.
  await expect.poll(sendings).toBe('By Citra');
  await press(leader, 'Return to Team Page');
  await expect(leader).toHaveURL(/team-lobby/);
  await context.close();
});

test('who answered a section without a network reads that somebody else has submitted it, also after a restart', async ({
  page: leader,
  context,
  browser,
  baseURL,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/409.*section-checkin/);
  const { member, context: memberContext } = await openMember(browser, baseURL);
  const answer = async (page: Page, text: string) => {
    await section(page, 'Racking').click();
    await press(page, 'Check In');
    await page.getByRole('textbox', { name: 'How are the racks?' }).fill(text);
  };
  await expect(leader.getByText('Sections Downloaded')).toBeVisible();
  // This is the leader's context alone; the member keeps the network and can take the same
  // section.
  await context.setOffline(true);
  await expect(leader.getByText(/Offline mode/)).toBeVisible();
  await answer(leader, 'By Bram');
  await leader.getByTestId('audit-schedule-back-btn').click();
  await expect(section(leader, 'Racking')).toContainText('Tap to submit');
  // Closes the page but not its context, so the stored answers are still there for the page that
  // is opened later as the restart.
  await leader.close();

  // The leader's check-in was made offline and never reached the server, so the section is still
  // free for the member.
  await answer(member, 'By Citra');
  await press(member, 'Review');
  await press(member, 'Submit');
  await member.getByRole('alertdialog').getByRole('button', { name: 'Submit' }).click();
  await expect(section(member, 'Racking')).toContainText('Section submitted!');
  await memberContext.close();

  // The network returns only after the member has submitted. The new page therefore learns of it
  // on its first visit, with no earlier state in memory.
  await context.setOffline(false);
  const restarted = await context.newPage();
  await restarted.goto('/home/home-page');
  await findAudit(restarted, title);
  await press(restarted, 'Continue');
  await expect(restarted.getByText('Somebody Else Has This Section')).toBeVisible();
});

test('what is answered in a gap of the network is saved after it, unless somebody else has the section by then', async ({
  page: leader,
  browser,
  baseURL,
  backend,
  expectedErrors,
}) => {
  test.slow();
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED|WebSocket connection|409.*section-checkin/);
  const { member, context } = await openMember(browser, baseURL);
  const racks = (page: Page) => page.getByRole('textbox', { name: 'How are the racks?' });
  // Separates saved from submitted: a section counts as submitted once it has a checkOutAt. After
  // the first gap the result is the new comment with isSubmitted false.
  const onServer = async () => {
    const { reports } = await backend.state();
    const { sections, questions } = reports.find((one: ServerReport) => one.questionnaireName === title);
    return { comment: questions[1].comment, isSubmitted: Boolean(sections[1].checkOutAt) };
  };
  // The field must be there before the network goes, so the section is opened online and only the
  // typing falls into the gap. It ends in the lobby, still offline; the caller decides when the
  // gap is over.
  const answerInGap = async (text: string) => {
    await racks(member).waitFor();
    await context.setOffline(true);
    await racks(member).fill(text);
    await member.getByTestId('audit-schedule-back-btn').click();
    await expect(member.getByText(/Offline mode/)).toBeVisible();
  };

  await section(member, 'Racking').click();
  await press(member, 'Check In');
  await answerInGap('One has a dent');
  await context.setOffline(false);
  await expect.poll(onServer, lobbyAsksAgain).toEqual({ comment: 'One has a dent', isSubmitted: false });

  await section(member, 'Racking').click();
  await press(member, 'Continue');
  await answerInGap('Two have a dent');
  // The state and the progress are separate texts in one row and are read without a space between
  // them. The 100% comes from the answer saved after the first gap.
  await expect(section(leader, 'Racking')).toContainText('Tap to reset100%', lobbyAsksAgain);
  await section(leader, 'Racking').click();
  // The member still holds the section, so the leader can't simply go on with it and has to reset
  // it first.
  await expect(leader.getByRole('button', { name: 'Continue', exact: true })).toBeDisabled();
  await press(leader, 'Reset');
  await leader.getByRole('alertdialog').getByRole('button', { name: 'Yes' }).click();
  await section(leader, 'Racking').click();
  await press(leader, 'Check In');
  await racks(leader).fill('Fine');
  // Only now, with the section in the leader's hands, does the member come back. Earlier, the
  // second answer would have been saved like the first.
  await context.setOffline(false);
  await expect(member.getByText('Somebody Else Has This Section')).toBeVisible(lobbyAsksAgain);
  await expect(
    member.getByText('Bram Wijaya is working on this section. Your answers stay on this phone.'),
  ).toBeVisible();
  // The row mustn't look free, since the member's unsent answers are still kept behind it.
  await expect(section(member, 'Racking')).not.toContainText('Tap to start');
  await context.close();
});

test('a section that arrived though no answer came back is sent, and so is what was added since', async ({
  page: leader,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_EMPTY_RESPONSE|ERR_CONNECTION|409/);
  const racks = leader.getByRole('textbox', { name: 'How are the racks?' });
  const submitSection = async () => {
    await press(leader, 'Review');
    await press(leader, 'Submit');
    await leader.getByRole('alertdialog').getByRole('button', { name: 'Submit' }).click();
  };
  const getSection = async () => {
    const { reports } = await backend.state();
    const { sections, questions } = reports.find((one: ServerReport) => one.questionnaireName === title);
    return { comment: questions[1].comment, isSubmitted: Boolean(sections[1].checkOutAt) };
  };
  await section(leader, 'Racking').click();
  await press(leader, 'Check In');
  await racks.fill('Fine');
  // Saves 'Fine' while the network is whole, so the faults below touch only the submission.
  await leader.getByTestId('audit-save-as-draft-btn').click();
  await expect(leader.getByText('Saved', { exact: true })).toBeVisible();

  // The request is carried out and just its reply is lost. The second fault has no count and lasts
  // until endFaults, so the page can't find out by asking for the progress either.
  await backend.faults({ method: 'PATCH', path: '/*/update-team-audit', drop: 'reply', times: 1 });
  await backend.faults({ method: 'GET', path: '/*/sections-progress/*', drop: true });
  await submitSection();
  await expect(leader.getByText('No Answer Came Back')).toBeVisible();
  // The server has the section although the page doesn't know it. This is the state from which the
  // rest of the test begins.
  expect(await getSection()).toEqual({ comment: 'Fine', isSubmitted: true });
  await backend.endFaults();

  await press(leader, 'No');
  // Until the question is gone, the way back would only close it.
  await expect(leader.getByText('No Answer Came Back')).toBeHidden();
  await leader.goBack();
  await racks.fill('Fine, but for a dent');
  // Waits until the page has noted the change as unsaved before the reload, which must bring back
  // the longer text and not the 'Fine' that the server has.
  await leader.getByText('Unsaved').waitFor();
  await leader.reload();
  await expect(racks).toHaveValue('Fine, but for a dent');
  await submitSection();
  await expect(section(leader, 'Racking')).toContainText('Section submitted!');
  // The section was already submitted once, and the second submission still replaces 'Fine' with
  // the longer answer.
  expect(await getSection()).toEqual({ comment: 'Fine, but for a dent', isSubmitted: true });
});
