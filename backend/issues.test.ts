/*
 * These tests run the issue routes over HTTP against one server that is shared by the whole file.
 * Before each test the data and the clock are reset, so the sample issues JC-1 to JC-13 and the
 * fixed time can be relied on, and a new issue is JC-14. `as` sends a request as one person and
 * gives the payload; `find`, `numbers`, `issueOf`, `change` and `report` are built on it. A
 * refusal arrives as a rejected promise whose text has the status and the start of the reason.
 */
import { type Issue } from '@/domain/issue';
import { type Question } from '@/domain/question';

import { type RunningServer } from './server';
import { checkInFacts, newIssueFacts, nothingEntered, ownIssueFacts, post, sendAs, start, uploadAs } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
/** In Jakarta it is 10:30. */
const now = '2026-03-04T03:30:00Z';
// The promise is returned so that a test waits for the reset. Without it, changes of the test
// before would still be in the lists.
beforeEach(() => post(`${server.url}/_dev/reset`, { now }));

/** Gives the payload of the reply. */
const as = async (userID: string, method: string, path: string, body?: object) =>
  (await sendAs(server, userID, method, path, body)).data;

/**
 * The query goes into the address as it is, so a caller with free text has to encode it, as
 * `issueOf` does.
 */
const find = (query: string, userID = 'ayu'): Promise<Issue[]> =>
  as(userID, 'GET', `/issues/issues/v2?${query}&unreadStatus=true`);
/**
 * Joins the numbers in the order of the reply, so one comparison covers both which issues were
 * found and how they are sorted.
 */
const numbers = async (query: string) => (await find(query)).map(({ issueSequenceID }) => issueSequenceID).join(' ');
/**
 * `fields` comes last, so a test can switch the notification on again, which is off here.
 */
const change = (userID: string, issueID: string, fields: object): Promise<Issue> =>
  as(userID, 'PUT', '/issues/issues/update', {
    issueID,
    type: 'report',
    version: 'v2',
    triggerNotification: false,
    ...fields,
  });

const issueOf = async (search: string, userID = 'ayu'): Promise<Issue> => {
  const [issue] = await find(`search=${encodeURIComponent(search)}`, userID);
  // Names the search in the failure; otherwise a test would break later on an undefined issue.
  if (!issue) throw new Error(`No issue about ${search}`);
  return issue;
};

// Each row is a query and the issues it must give, in order. Without a sort the highest number
// comes first, so page 2 with a limit of 3 skips JC-13, JC-12 and JC-11. Sorting by priority in
// descending order starts with p0: JC-11 and JC-1 are p0, as the row above it shows, and JC-12 is
// not. Lists are accepted with an index, as in `qUser[0]`, and as a plain `qUser`.
test.each([
  ['', 'JC-13 JC-12 JC-11 CF-10 JC-9 JC-8 JC-7 JC-6 JC-5 CF-4 JC-3 JC-2 JC-1'],
  ['limit=3&page=2', 'CF-10 JC-9 JC-8'],
  ['search=pushchair', 'JC-11'],
  ['search=SHOP floor', 'JC-11 JC-7 JC-3'],
  ['search=jc-12', 'JC-12'],
  ['qIssueType[0]=report&qFlag=yellow', 'JC-13 JC-3'],
  ['qIssueType[0]=tasks&qIssueType[1]=leave', 'JC-12 JC-5'],
  ['qUser[0]=ayu&qStatus=open', 'JC-12 JC-11'],
  ['qSecStatus=overdue', 'JC-6 JC-5 JC-3'],
  ['qSecStatus=behind-time', 'JC-2'],
  ['qCFQuestionnaireID[0]=table-cards', 'CF-4'],
  ['qPriorityV2=p0&sortBy=createdAt&sortType=asc', 'JC-1 JC-6 JC-11'],
  ['qUser=ayu&sortBy=qPriority&sortType=desc', 'JC-11 JC-1 JC-12'],
  ['qIssueType[0]=customer-feedback&qIssueType[1]=tasks&sortBy=dueDate&sortType=asc', 'JC-12 CF-10 CF-4'],
  // 1 March ends in Jakarta at 17:00 in UTC.
  ['createdAt[startDate]=2026-02-26&createdAt[endDate]=2026-03-01', 'JC-11 CF-10 JC-9'],
])('the list finds by "%s"', async (query, expected) => expect(await numbers(query)).toBe(expected));

test('an issue goes out with names, and to nobody of another organisation', async () => {
  const issue = await issueOf('pushchair');
  expect(await as('ayu', 'GET', `/issues/issues/v2/${issue.issueID}`)).toMatchObject({
    site: { name: 'Corner Shop Kota Tua' },
    questionnaire: { name: 'Store Standards Audit' },
    createdBy: { name: 'Ayu Lestari' },
    assignedTo: { key: 'ayu', name: 'Ayu Lestari' },
    memberDetails: { bram: { name: 'Bram Wijaya' } },
    priorityV2: { key: 'p0' },
    unreadStatus: false,
  });
  // The list is empty for a stranger and not refused. Reading or changing by ID gives 404 rather
  // than 403, so the reply doesn't tell that the issue exists.
  expect(await find('', 'nils')).toEqual([]);
  await expect(as('nils', 'GET', `/issues/issues/v2/${issue.issueID}`)).rejects.toThrow('404 Issue not found');
  await expect(change('nils', issue.issueID, { severity: 'red' })).rejects.toThrow('404 Issue not found');
});

test('a change follows rights and the order of statuses', async () => {
  const { issueID } = await issueOf('pushchair');
  // The three refusals come first and must leave the issue as it was: Ayu's role may not assign,
  // Bram may but not to somebody of another organisation, and an open issue can't be resolved
  // directly. The later steps still start from open.
  await expect(change('ayu', issueID, { assignedTo: 'bram' })).rejects.toThrow('403 Your role');
  await expect(change('bram', issueID, { assignedTo: 'nils' })).rejects.toThrow('400 This person');
  await expect(change('bram', issueID, { status: 'resolved' })).rejects.toThrow("409 An issue that is open can't");
  // Nine o'clock at +07:00 is stored as 02:00 UTC, which is what the reply shows below.
  await change('bram', issueID, { assignedTo: 'citra', dueDate: '2026-03-10T09:00:00+07:00' });
  await change('bram', issueID, { status: 'in-progress' });
  // Ayu, who may not assign, may still resolve, now that the issue is in progress.
  expect(await change('ayu', issueID, { status: 'resolved' })).toMatchObject({
    assignedTo: { name: 'Citra Halim' },
    dueDate: '2026-03-10T02:00:00.000Z',
    resolvedBy: 'ayu',
  });
  // A resolved issue takes no other changes until it is opened again, and opening it clears who
  // resolved it and when.
  await expect(change('bram', issueID, { severity: 'yellow' })).rejects.toThrow('409 This issue is resolved');
  expect(await change('bram', issueID, { status: 'open' })).toMatchObject({ resolvedAt: null, resolvedBy: '' });
});

test('members hear of a change, and who made it does not', async () => {
  const unreadOf = (userID: string) => as(userID, 'GET', '/app-engine/notification-events/count/unread');
  const { issueID } = await issueOf('pushchair');
  // Counted before the change as well, since the sample data may hold unread events already. Just
  // the difference matters: one more for Bram, none for Ayu.
  const before = { ayu: await unreadOf('ayu'), bram: await unreadOf('bram') };
  await change('ayu', issueID, { severity: 'yellow', triggerNotification: true });
  expect({ ayu: await unreadOf('ayu'), bram: await unreadOf('bram') }).toEqual({ ...before, bram: before.bram + 1 });
});

test('many are changed together or not at all, and marked as read for one person', async () => {
  // These are JC-11 and JC-13, the two that join the resolved ones below.
  const issueIDs = [(await issueOf('pushchair')).issueID, (await issueOf('espresso')).issueID];
  const data = { severity: 'yellow', status: 'resolved', triggerNotification: true };
  const bulk = (ids: string[], change = {}) =>
    as('bram', 'PUT', '/issues/issues/bulkUpdate', { data: { ...data, ...change }, issueIDs: ids });
  // Two of the three IDs are good. The list on the next line proves that these two were not
  // changed before the unknown one was met.
  await expect(bulk([...issueIDs, 'unknown'])).rejects.toThrow('404');
  expect(await numbers('qStatus=resolved')).toBe('JC-2 JC-1');
  // In bulk the order of statuses is not asked for: JC-11 goes straight from open to resolved,
  // which the update of a single issue answers with 409.
  await bulk(issueIDs);
  expect(await numbers('qStatus=resolved')).toBe('JC-13 JC-11 JC-2 JC-1');
  // One alone needs a reason for that.
  await bulk(issueIDs, { status: 'blocked' });
  // `toMatch` looks for this text anywhere in the result, so further blocked issues would not fail
  // the test.
  expect(await numbers('qStatus=blocked')).toMatch('JC-13 JC-11');

  await as('bram', 'POST', '/issues/issues/readStatus/bulk-update', { hasRead: true, issueIDs });
  const unread = async (userID: string) => (await issueOf('pushchair', userID)).unreadStatus;
  // Bram marked the issues as read for himself; for Citra the same issue stays unread.
  expect([await unread('bram'), await unread('citra')]).toEqual([false, true]);
});

test('a saved filter belongs to one person, who has one default', async () => {
  const path = '/issues/issue-tracker-filters';
  const save = (filterName: string) =>
    as('ayu', 'POST', path, { filterName, isDefault: false, filterDetail: { qStatus: ['open'] } });
  // Saved one after the other, not at once, so 'Mine' is first in the array and its ID is
  // `ids[0]`.
  const saved = [await save('Mine'), await save('Open')];
  const ids = saved.map(({ issueTrackerFilterID }) => issueTrackerFilterID);
  // Makes each filter the default in turn. The second must take that over from the first, which is
  // why 'Mine' ends as false. The sent `title` must not become the name.
  for (const [index, value] of saved.entries()) {
    const id = ids[index];
    await as('ayu', 'PUT', `${path}/${id}`, { value, title: 'ignored', id, filterId: id, isDefault: true });
  }
  const filters: { filterName: string; isDefault: boolean }[] = await as('ayu', 'GET', path);
  expect(filters.map(({ filterName, isDefault }) => [filterName, isDefault])).toEqual([
    ['Mine', false],
    ['Open', true],
  ]);
  // Bram gets 404 for Ayu's filter. That it was still there shows on the next line, where she
  // deletes it herself.
  await expect(as('bram', 'DELETE', `${path}/${ids[0]}`)).rejects.toThrow('404');
  await as('ayu', 'DELETE', `${path}/${ids[0]}`);
  expect(await as('ayu', 'GET', path)).toHaveLength(1);
});

test('a submitted report makes one issue of each flagged answer, follow-ups included, however often it is sent', async () => {
  // Checking in comes first because it creates the report: its ID and site are needed for the
  // photo's path and the address, and its questions for the body.
  const { firebaseReportID, siteID, report } = await as('ayu', 'POST', '/schedules/lite/check-in-report', {
    scheduleID: 'coffee-quality-jakarta-sudirman',
    coordinates: { latitude: -6.2146, longitude: 106.8183 },
    date: '2026-03-04',
    deviceTimeIn: now,
    ...checkInFacts,
  });
  const photo = `report/juniper-corner/${siteID}/photo/${firebaseReportID}/cup.jpg`;
  const flagged = { type: 'binary', content: 'Is the cup warm?', answer: 'red-flag', photos: [photo], priority: 'p0' };
  // Has a label for red, which the issue shows in place of the bare answer. The question above has
  // none, so its issue shows 'red-flag'.
  const followUp = {
    type: 'binary',
    content: 'Is the next one?',
    answer: 'red-flag',
    flagLabel: { red: 'It is cold, too' },
  };
  // All others are answered as not applicable, so that they raise no issues of their own. The
  // flagged question then takes the place of the first, which keeps their number the same.
  const questions: Question[] = report.questions.map((question: Question) => ({
    ...question,
    answer: 'not-applicable',
  }));
  // The follow-up hangs on the answer 'red-flag', the one given to the question it belongs to.
  const conditionalQuestion = { conditions: { 'red-flag': [followUp] } };
  const body = {
    ...nothingEntered,
    questions: [{ ...flagged, isConditional: true, conditionalQuestion }, ...questions.slice(1)],
    checkOutAt: now,
    submittedAt: now,
  };
  const path = `/reports/app/lite/${siteID}/${firebaseReportID}/submit`;
  await as('ayu', 'POST', path, body);
  // The same body again, as a phone would send it after a lost reply. It must succeed and raise
  // nothing new.
  await as('ayu', 'POST', path, body);

  const raised = await find('search=Is the');
  expect(raised.map(({ questionText, answer }) => [questionText, answer])).toEqual(
    expect.arrayContaining([
      ['Is the cup warm?', 'red-flag'],
      ['Is the next one?', 'It is cold, too'],
    ]),
  );
  // `arrayContaining` above would let a duplicate pass, so the issues of the first question are
  // counted apart: one, and no others.
  const [issue, ...others] = raised.filter(({ questionText }) => questionText === 'Is the cup warm?');
  expect(others).toEqual([]);
  expect(issue).toMatchObject({ priorityV2: { key: 'p0' }, site: { name: 'Café Sudirman' }, type: 'report-scheduled' });
  expect(issue?.attachments?.[0]?.signedURL).toContain('/photo/cup.jpg');
});

const summary = { questionText: 'The awning is torn', priorityV2: 'p0' };
/**
 * A complete, valid issue at a site. Tests spread it and replace one field, so that a refusal can
 * be put down to that field.
 */
const atSite = {
  ...newIssueFacts,
  questionIndex: -1,
  section: 0,
  ...summary,
  category: 'shop-floor',
  siteID: 'jakarta-sudirman',
  severity: 'red',
  assignedTo: 'ayu',
  assignedDepartments: ['operations'],
  department: 'operations',
};
/**
 * The same for an issue that a person plans for oneself. Its `endDate` is used again below as a
 * start that comes too late.
 */
const ofOneself = { ...ownIssueFacts, ...summary, category: 'tasks', endDate: '2026-03-05T00:00:00Z' };
const report = (body: object, userID = 'ayu'): Promise<Issue> => as(userID, 'POST', '/issues/issues/create/v2', body);

test('a person reports an issue with files, and its members hear of it', async () => {
  const attachments = [
    await uploadAs(server, 'ayu', 'awning.jpg', 'image/jpeg'),
    await uploadAs(server, 'ayu', 'offer.pdf', 'application/pdf'),
  ];
  const issue = await report({ ...atSite, assignedTo: 'bram', attachments });
  // The reset leaves JC-13 as the last number. The category is sent as an ID and comes back as a
  // name, and both the reporter and the assignee become members.
  expect(issue).toMatchObject({
    issueSequenceID: 'JC-14',
    type: 'manual-addition',
    status: 'open',
    category: 'Shop Floor',
    // By its priority, a day later.
    dueDate: expect.stringMatching(/^2026-03-05T03:30/),
    members: { ayu: true, bram: true },
  });
  // The files are fetched without a token, as the signed address is enough. The uploaded text is
  // the file's name, so this also shows that the order is kept.
  const contents = issue.attachments!.map(async ({ signedURL }) => (await fetch(signedURL)).text());
  expect(await Promise.all(contents)).toEqual(['awning.jpg', 'offer.pdf']);
  expect((await find('', 'bram'))[0]).toMatchObject({ issueID: issue.issueID, unreadStatus: true });
});

test('an issue that is reported with a request for approval waits for that', async () => {
  const approvalData = { approvalType: 'any', approvers: ['bram'], comments: '', attachments: [] };
  // Citra can't approve here, so the request is refused as a whole. The next issue still gets
  // JC-14: the failed attempt used up no number.
  await expect(
    report({ ...atSite, isCreateApproval: true, approvalData: { ...approvalData, approvers: ['citra'] } }),
  ).rejects.toThrow('400 Nobody');
  const issue = await report({ ...atSite, isCreateApproval: true, approvalData });
  expect(issue).toMatchObject({ issueSequenceID: 'JC-14', status: 'in-review' });
  expect(await numbers('qApprovers[0]=bram&qApprovalStatus[0]=pending')).toBe('JC-14');
});

test('what a new issue names must be there, and belong to the person or the organisation', async () => {
  // Gives back the `rejects` matcher, not a promise, so each use needs its own `toThrow` and
  // `await`; without the `await` the test could end before the reply.
  const refused = (body: object, userID?: string) => expect(report(body, userID)).rejects;
  await refused({ ...atSite, siteID: 'nowhere' }).toThrow('400 This site does not exist');
  await refused({ ...atSite, department: 'nobody' }).toThrow('400 This person or department does not exist');
  await refused({ ...ofOneself, assignedTo: 'nils' }).toThrow('400 This person or department does not exist');
  // A start equal to the end is refused too, not just a later one.
  await refused({ ...ofOneself, startDate: ofOneself.endDate }).toThrow('400 The start must be before the end');
  // The file exists, but Bram uploaded it. Ayu gets the same answer as for a file that was never
  // uploaded.
  const strangers = await uploadAs(server, 'bram', 'a.pdf', 'application/pdf');
  await refused({ ...ofOneself, attachments: [strangers] }).toThrow('400 This file has not been uploaded');
  // The newest issue is still JC-13, so none of the five refused requests left one behind.
  expect(await numbers('limit=1')).toBe('JC-13');
});
