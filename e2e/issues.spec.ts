/*
 * Drives the issue tracker in a browser from end to end: an issue is raised by an audit answer,
 * worked on, filtered, changed in bulk and met with faults. The journeys act through `page`, while
 * `backend` supplies data, orders faults and shows what was really stored. It is reset before each
 * of them, so none relies on another. The helpers have an order: the list is opened first, then an
 * issue is sought in it, and then values are chosen in its details; the bulk form takes them the
 * same way.
 */
import { type Page } from '@playwright/test';

import { expect, findCutOff, finishDownload, openAudit, signIn, test } from './journey';
import { submit } from './last-steps';
import { chooseFiles, makePhoto } from './photos';

/**
 * `exact` counts for strings only: they must be the whole name, so "Resolve" doesn't press
 * "Resolve This Issue". A pattern matches wherever it fits.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const search = (page: Page) => page.getByPlaceholder('Search for Question, ID or Category');

async function openIssues(page: Page, email?: string) {
  await signIn(page, email);
  await page.getByText('Issues', { exact: true }).first().click();
  await expect(page).toHaveURL(/home\/issues/);
}

async function findIssue(page: Page, question: string) {
  await search(page).fill(question);
  // The parsed parameter is compared, so spaces and the question mark may be encoded in the
  // address. Without this wait, the press could hit a list that is still changing.
  await page.waitForURL((url) => url.searchParams.get('search') === question);
  await page.getByRole('button', { name: question }).click();
  await expect(page).toHaveURL(/issues\/details/);
}

/** Opens the sheet of a field and picks a value. */
async function choose(page: Page, field: string, value: string) {
  // The name may go on after the field, so only its beginning is matched. `field` becomes part of
  // a pattern and must hold no special signs.
  await button(page, new RegExp(`^${field}`)).click();
  await page.getByRole('dialog').getByRole('button', { name: value }).click();
}

test('a red answer becomes an issue, and everybody sees what becomes of that', async ({
  page,
  backend,
  browser,
  timezoneId,
}) => {
  const question = 'Does the back door close?';
  await backend.audits({
    questionnaire: {
      questionnaireID: 'doors-1',
      questionnaireIndexID: 'doors',
      title: 'Doors',
      questions: [
        { type: 'binary', content: question, flagLabel: { green: 'It does', red: 'It jams' }, photoLimit: 1 },
      ],
    },
  });
  await signIn(page);
  await openAudit(page, 'Doors');
  await button(page, /It jams/).click();
  await page.getByRole('textbox', { name: 'Comment' }).fill('The frame is bent');
  const photo = await makePhoto(400, 300);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), [photo]);
  await expect(button(page, 'Image 1')).toBeVisible();
  await button(page, 'Review').click();
  await submit(page);
  await button(page, 'Got It!').click();

  // A second person needs a context with a session of its own. It takes over the time zone because
  // the due date's label, read here, is later sought word for word in the auditor's page.
  const context = await browser.newContext({ timezoneId });
  const leader = await context.newPage();
  await openIssues(leader, 'leader@demo.test');
  await findIssue(leader, question);
  await button(leader, 'High').click();
  await choose(leader, 'Assigned User', 'Citra Halim');
  await button(leader, /^Due Date and Time/).click();
  await button(leader, 'Next month').click();
  await leader.getByRole('button', { name: /^15 / }).click();
  await button(leader, 'Save').click();
  // The digit in the pattern makes this wait until a date is shown; the label without one wouldn't
  // match.
  const due = await button(leader, /^Due Date and Time: \d/).getAttribute('aria-label');
  await button(leader, 'Add Member').click();
  await leader.getByRole('checkbox', { name: /^Dewi/ }).click();
  await button(leader, 'Save').click();
  await expect(button(leader, 'Delete Dewi Santoso')).toBeVisible();

  await page.getByText('Issues', { exact: true }).first().click();
  await findIssue(page, question);
  // This also waits for the details to load. The count of zero below would pass on an empty page
  // too.
  await expect(button(page, 'High')).toHaveAttribute('aria-pressed', 'true');
  // An auditor may assign nobody.
  await expect(button(page, /^Assigned User/)).toHaveCount(0);
  for (const text of ['Citra Halim', 'Dewi Santoso']) await expect(page.getByText(text).last()).toBeVisible();
  await expect(button(page, due!)).toBeVisible();

  await button(page, 'Image 1').click();
  const picture = page.getByRole('dialog').locator('img').last();
  // An image has a natural width of 0 until it is loaded, and keeps it if loading fails, so a
  // visible element alone would prove little.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();

  await button(leader, 'Resolve This Issue').click();
  await button(leader, 'Resolve').click();
  await expect(button(leader, 'Issue Resolved')).toBeDisabled();
  await page.reload();
  await expect(button(page, 'Issue Resolved')).toBeDisabled();
  await context.close();
});

test('a filter is saved once, made the default and there after a reload; "All" holds, and Back leads out', async ({
  page,
  backend,
  expectedErrors,
}) => {
  // A dropped reply carries no status, so `faults` adds no pattern for the browser's message about
  // it; the journey has to.
  expectedErrors.push(/ERR_/);
  await openIssues(page);
  await button(page, 'Filter & Sort').click();
  await button(page, 'Status').first().click();
  await page.getByRole('checkbox', { name: 'Resolved' }).click();
  await button(page, 'Save').click();
  await button(page, 'Save Filter').click();
  await page.getByPlaceholder('Enter Filter Title').fill('Done');
  // The back end stores the filter and only the answer gets lost. The fault strikes once, so a
  // repeated request gets through, and the count of one below shows that no second filter came of
  // it.
  await backend.faults({ method: 'POST', path: '/v1.0/issues/issue-tracker-filters', times: 1, drop: 'reply' });
  await button(page, 'Yes').click();
  await button(page, 'My Saved Filters').click();
  await page.getByRole('switch', { name: 'Default: Done' }).click();
  expect((await backend.state()).issueFilters).toHaveLength(1);

  const resolved = page.getByRole('button', { name: /JC-2 / });
  const open = page.getByRole('button', { name: /JC-13/ });
  await expect(resolved).toBeVisible();
  await expect(open).toHaveCount(0);
  await page.goto('/home/home-page');
  await page.getByText('Issues', { exact: true }).first().click();
  await expect(resolved).toBeVisible();
  await expect(open).toHaveCount(0);
  await page.reload();
  await expect(resolved).toBeVisible();

  await button(page, 'All').click();
  await expect(open).toBeVisible();
  // A single step back must leave the issues, so choosing "All" may not have left an entry of its
  // own in the history.
  await page.goBack();
  await expect(page).toHaveURL(/home-page/);
});

test('issues of two pages are changed together, though the answer is lost, and marked as unread', async ({
  page,
  backend,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_/);
  await backend.reset({ scenario: 'issues' });
  await openIssues(page, 'leader@demo.test');
  const chooseTwo = async () => {
    await page.goto('/home/issues');
    await button(page, 'More').click();
    await page.getByText('Select Issue(s)').click();
    await page.getByRole('checkbox', { name: /^JC-10000 / }).click();
    const later = page.getByRole('checkbox', { name: /^JC-9970 / });
    await page.mouse.move(200, 400);
    // Each try scrolls on by 1,000 pixels and looks for 300 ms, until the row is loaded and drawn.
    // With the usual, longer limit, each miss would hold up the next turn of the wheel.
    await expect(async () => {
      await page.mouse.wheel(0, 1_000);
      await expect(later).toBeVisible({ timeout: 300 });
    }).toPass();
    await later.click();
  };
  await chooseTwo();
  // The 2 shows that the first tick outlasted the scrolling.
  await button(page, 'Edit (2) Selected').click();
  await choose(page, 'Flag', 'Yellow Flag');
  await choose(page, 'Assigned Department', 'Kitchen');
  // What is chosen is there after a reload.
  await page.reload();
  await backend.faults({ method: 'PUT', path: '/v1.0/issues/issues/bulkUpdate', times: 1, drop: 'reply' });
  await button(page, 'Update Issue(s)').click();
  await expect(page.getByText("Issue's updated successfully")).toBeVisible();

  interface Changed {
    sequenceNumber: number;
    severity: string;
    assignedDepartments: string[];
    readBy: string[];
  }
  // Finds the issues by the department they were given, so the scenario must have none in the
  // kitchen beforehand. An issue changed by mistake would turn up as a third.
  const readChanged = async () => {
    const { issues }: { issues: Changed[] } = await backend.state();
    return issues.filter(({ assignedDepartments }) => assignedDepartments.includes('kitchen'));
  };
  expect(await readChanged()).toMatchObject([
    { sequenceNumber: 9970, severity: 'yellow' },
    { sequenceNumber: 10000, severity: 'yellow' },
  ]);

  await chooseTwo();
  await button(page, /^Mark as Read/).click();
  // Done: the ticks are gone.
  await expect(button(page, 'More')).toBeVisible();
  // Checked between the two steps, as marking as unread would otherwise pass even if neither step
  // did anything.
  expect((await readChanged()).map(({ readBy }) => readBy.includes('bram'))).toEqual([true, true]);
  await chooseTwo();
  await button(page, 'Mark as Unread (2)').click();
  await expect(button(page, 'More')).toBeVisible();
  expect((await readChanged()).map(({ readBy }) => readBy.includes('bram'))).toEqual([false, false]);
});

test('what cannot be shown says so, and comes with another try', async ({ page, backend, context, expectedErrors }) => {
  // For the issue that doesn't exist. The 403 below is allowed by `faults`, and the messages of
  // the time offline by `setOffline`.
  expectedErrors.push(/404/);
  await signIn(page);
  // Without a network, a press may need a script that wasn't needed before.
  await finishDownload(page);
  await backend.faults({ method: 'GET', path: '/v1.0/issues/issues/v2', times: 1, status: 403, message: 'Not today' });
  await page.getByText('Issues', { exact: true }).first().click();
  await button(page, 'Retry').click();
  await page.getByRole('button', { name: /JC-13/ }).click();
  await expect(button(page, 'High')).toBeVisible();

  await context.setOffline(true);
  await expect(page.getByText(/No Internet Connection/)).toBeVisible();
  await button(page, 'High').click();
  await button(page, 'OK').click();
  await context.setOffline(false);

  await page.goto('/issues/details?issueID=..%2Funknown');
  await expect(button(page, 'Retry')).toBeVisible();
  await page.goto('/issues/details?issueID=unknown');
  await expect(page.getByText('Issue not found')).toBeVisible();
  await button(page, 'Retry').click();
  // The address opened before was also one of issue details, so a plain step back in the history
  // wouldn't reach the home page.
  await button(page, 'Back').click();
  await expect(page).toHaveURL(/home-page/);
});

test('in Korean, on a phone and on a wide screen, an issue without site and assignee fits', async ({ page }) => {
  await signIn(page, 'jisoo@demo.test');
  for (const size of [
    { width: 390, height: 844 },
    { width: 1024, height: 768 },
  ]) {
    await page.setViewportSize(size);
    await page.goto('/issues/details?issueID=sample-issue-8');
    // `findCutOff` looks once and finds nothing on an empty page, so the Korean label has to be
    // there first.
    await expect(page.getByText('할당된 사용자')).toBeVisible();
    expect(await findCutOff(page)).toEqual([]);
  }
});
