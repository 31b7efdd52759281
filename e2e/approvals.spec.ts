/*
 * Follows approval requests on issues from the person who asks to those who answer. People who act
 * at the same time each get a browser context of their own, and what one does shows on another's
 * page after a reload or a fresh visit. The small helpers press their way through the same form in
 * each test: choose the type, pick reviewers, submit. Two tests also make the server lose or
 * refuse a request halfway, to see what state the issue is left in.
 */
import { type Browser, type Page } from '@playwright/test';

import { expect, signIn, test } from './journey';
import { chooseFiles, makePhoto } from './photos';

const issueID = 'sample-issue-11';
const details = `/issues/details?issueID=${issueID}`;

/**
 * Playwright ignores `exact` for a pattern, which is why the patterns passed in carry their own
 * `^`.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/**
 * A separate context has its own storage, so this person can be signed in next to the others.
 * `baseURL` is handed on for relative addresses such as '/home/issues'.
 */
async function openAs(browser: Browser, baseURL: string | undefined, email: string) {
  const context = await browser.newContext({ baseURL, timezoneId: 'Asia/Jakarta', hasTouch: true });
  const page = await context.newPage();
  await signIn(page, email);
  return page;
}

/** Picks reviewers from one of the two lists. */
async function ask(page: Page, list: 'User' | 'Department', ...names: string[]) {
  // The list is opened anew for each name, as each pick is made in a freshly opened dialog.
  for (const name of names) {
    await button(page, list).click();
    await page.getByRole('dialog').getByRole('button', { name }).click();
  }
}

async function chooseType(page: Page, name: string) {
  await button(page, /^Approval Type/).click();
  await page.getByRole('dialog').getByRole('button', { name }).click();
}

/**
 * `write` may type with the bare keyboard, so the comment box must have the focus first. Without
 * `write` the answer goes out with no comment.
 */
async function answer(page: Page, decision: 'Approve' | 'Reject', write?: () => Promise<void>) {
  await button(page, decision).click();
  await expect(page.getByRole('textbox', { name: 'Add a comment...' })).toBeFocused();
  await write?.();
  await button(page, 'Submit').click();
}

test('two people approve one after the other, and everybody sees what they say', async ({ page, browser, baseURL }) => {
  await signIn(page);
  await page.goto(details);
  await button(page, 'Request for Approval').click();
  await chooseType(page, 'Sequential');
  await ask(page, 'User', 'Bram Wijaya', 'Dewi Santoso');
  const photo = await makePhoto(400, 300);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await expect(button(page, 'Submit')).toBeEnabled();
  // What was chosen is there after a reload.
  await page.reload();
  // The number is the place in the sequence: Dewi Santoso was picked second and has to wait for
  // the first reviewer.
  await expect(page.getByText('2. Dewi Santoso')).toBeVisible();
  await button(page, 'Submit').click();
  await expect(button(page, /^Status: In Review/)).toBeDisabled();

  const [leader, admin] = await Promise.all([
    openAs(browser, baseURL, 'leader@demo.test'),
    openAs(browser, baseURL, 'admin@demo.test'),
  ]);
  await admin.goto(details);
  await expect(admin.getByText('2. Dewi Santoso')).toBeVisible();
  // A count of 0 would also hold on a page that is still empty, so the reviewer's name is awaited
  // just before. The admin gets the button only after the leader has approved.
  await expect(button(admin, 'Approve')).toHaveCount(0);

  await leader.goto('/home/issues');
  await button(leader, 'My Approval Queue').click();
  // The space after the number keeps out longer ones such as JC-110.
  await leader.getByRole('button', { name: /JC-11 / }).click();
  await answer(leader, 'Approve');
  // Waits until the approval has gone through, since the admin's reload below relies on it.
  await expect(button(leader, 'Approve')).toHaveCount(0);

  await admin.reload();
  await answer(admin, 'Reject', async () => {
    await admin.keyboard.type('Not yet, @cit');
    await button(admin, 'Citra Halim').click();
  });
  await expect(button(admin, /^Status: In Progress/)).toBeEnabled();

  // Who asked and who has answered see it, too.
  await Promise.all(
    [page, leader].map(async (person) => {
      await person.reload();
      await expect(person.getByText('Rejected', { exact: true })).toBeVisible();
      await person.getByRole('tab', { name: 'Activity' }).click();
      await expect(person.getByText(/Comments: Not yet, @Citra Halim/)).toBeVisible();
    }),
  );
  // Only attached, not visible: this page has just been switched to the Activity tab.
  await expect(button(page, 'Image 1')).toBeAttached();
});

test('a request whose answer is lost is made once, and the issue is in review after a restart', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_/);
  await signIn(page);
  await page.goto(details);
  await button(page, 'Request for Approval').click();
  await chooseType(page, 'One approval');
  await ask(page, 'User', 'Bram Wijaya');
  // The server makes the request and only its reply is lost, so the page can't tell this from a
  // request that never arrived.
  await backend.faults({
    method: 'POST',
    path: '/v1.0/issues/issueApproval/v2/create-request',
    times: 1,
    drop: 'reply',
  });
  // Looking the request up fails as well, which leaves the page without an answer until the faults
  // end. Submit is therefore offered again.
  await backend.faults({ method: 'GET', path: '/v1.0/issues/issueApproval/v2/*', status: 503 });
  await button(page, 'Submit').click();
  await expect(button(page, 'Submit')).toBeEnabled();
  await backend.endFaults();

  await page.goto(details);
  await expect(button(page, /^Status: In Review/)).toBeVisible();
  // One reviewer, in one request, although the page never heard that it had been made.
  await expect(page.getByText('Reviewers (1)')).toBeVisible();
});

test('a new issue asks a department, and one of its people answers', async ({ page, browser, baseURL }) => {
  await signIn(page);
  await page.goto('/issues/create-generic');
  await page.getByRole('textbox', { name: 'Summary' }).fill('A second coffee grinder');
  await button(page, /^Category/).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Expense' }).click();
  await button(page, 'Add').click();
  await chooseType(page, 'One approval');
  await ask(page, 'Department', 'Maintenance');
  await button(page, 'Submit').click();
  // A department counts as one reviewer, however many people belong to it.
  await expect(page.getByText('Total Reviewers: 1')).toBeVisible();
  await button(page, 'Add Issue').click();
  await expect(page.getByText('Issue created successfully')).toBeVisible();

  const admin = await openAs(browser, baseURL, 'admin@demo.test');
  await admin.goto('/home/issues');
  // Found by its summary in the list, because the test doesn't know the ID of the new issue.
  await admin.getByRole('button', { name: 'A second coffee grinder' }).click();
  await answer(admin, 'Approve');
  await expect(admin.getByText('Issue has been approved!')).toBeVisible();
  await expect(button(admin, /^Status: In Progress/)).toBeEnabled();
});

test('reviewers are replaced and taken out, and the request is called off', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/409/);
  await signIn(page, 'leader@demo.test');
  await page.goto(details);
  await button(page, 'Request for Approval').click();
  await chooseType(page, 'Any Order');
  await ask(page, 'User', 'Dewi Santoso', 'Eko Prabowo');
  await ask(page, 'Department', 'Maintenance');
  await button(page, 'Submit').click();

  await button(page, 'Modify').click();
  await button(page, 'Delete Eko Prabowo').click();
  await ask(page, 'User', 'Gede Artawan', 'Helena Marques');
  await button(page, 'Submit').click();
  // Three were asked, one is taken out and two are added: 3 - 1 + 2 = 4. The two deletions below
  // bring it down to 2.
  await expect(page.getByText('Reviewers (4)')).toBeVisible();
  // Outside the Modify form a deletion takes effect by itself, with no Submit after it.
  await button(page, 'Delete Dewi Santoso').click();
  await button(page, 'Delete Gede Artawan').click();
  await expect(page.getByText('Reviewers (2)')).toBeVisible();
  const reviewers = async () => (await backend.state()).issueApprovals[0].reviewers;
  // A department is stored with a `departmentID`, a person with a `userID`. The two that are left
  // keep the order in which they were asked.
  await expect.poll(reviewers).toMatchObject([{ departmentID: 'maintenance' }, { userID: 'helena' }]);

  // The request is gone, though the issue's status can't follow yet: a second press would be refused for ever.
  await backend.faults({
    method: 'PUT',
    path: '/v1.0/issues/issues/update',
    times: 1,
    status: 409,
    message: 'Not now',
  });
  await button(page, 'Cancel Approval Request').click();
  await button(page, 'OK').click();
  await expect(page.getByText('Update Failed: Not now')).toBeVisible();
  await expect(button(page, 'Cancel Approval Request')).toHaveCount(0);
  // The status still says In Review but can be changed by hand again, unlike in the first test,
  // where it stays disabled while the request is open.
  await expect(button(page, /^Status: In Review/)).toBeEnabled();
});
