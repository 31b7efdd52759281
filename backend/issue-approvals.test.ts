/*
 * Plays through requests for approval over HTTP: asking, answering, changing the reviewers and
 * calling off. "ayu" asks, mostly "bram", "dewi" and "gede" answer, and all of it is about one
 * sample issue. The server is started once, but its data and clock are reset before each test, so
 * no test depends on another. Refusals arrive as errors that begin with the status, which is why
 * the tests match texts such as "409 JC-11".
 */
import { type RunningServer } from './server';
import { post, sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
beforeEach(() => post(`${server.url}/_dev/reset`, { now: '2026-03-04T03:30:00Z' }));

/** Open; reported by "ayu", who may approve nothing, as "citra" may not. */
const issueID = 'sample-issue-11';
const approvals = '/issues/issueApproval';
/**
 * Gives the data of the reply and rejects when the server refuses.
 */
const as = async (userID: string, method: string, path: string, body?: object) =>
  (await sendAs(server, userID, method, path, body)).data;

/**
 * A reviewer that is a department is sent as an object, a person as a bare user id.
 */
const department = (departmentID: string) => ({ type: 'dept', departmentID });
const ask = (approvers: unknown[], approvalType = 'sequential', comments = 'Please look') =>
  as('ayu', 'POST', `${approvals}/v2/create-request`, {
    issueID,
    approvalType,
    approvers,
    comments,
    attachments: [],
  });
const details = (userID = 'ayu') => as(userID, 'GET', `${approvals}/v2/${issueID}?overview=true`);
/**
 * Answers have to name the request, so its id is read first. What comes back is the state of the
 * whole request after this answer, not the answer itself. `more` can name the department that is
 * answered for.
 */
const answer = async (userID: string, status: string, more: object = {}) =>
  (
    await as(userID, 'PATCH', `${approvals}/v2/approve-request/${(await details())._id}`, {
      issueID,
      comments: '',
      status,
      ...more,
    })
  ).status;
const setStatus = (userID: string, status: string) =>
  as(userID, 'PUT', '/issues/issues/update', {
    issueID,
    version: 'v2',
    triggerNotification: false,
    status,
  });
/**
 * The ids of the issues that wait for this person's answer.
 */
const queueOf = async (userID: string) =>
  (await as(userID, 'GET', `/issues/issues/v2?qApprovers[0]=${userID}&unreadStatus=true`)).map(
    (issue: { issueID: string }) => issue.issueID,
  );

/**
 * Each result is the state of the request right after that answer.
 */
type Answers = [person: string, answer: 'approved' | 'rejected', result: string][];
// Where all or a sequence must agree, one rejection ends it. With "any" one approval ends it, and
// a rejection leaves it pending until the last reviewer has rejected too.
test.each<[string, Answers]>([
  [
    'sequential',
    [
      ['bram', 'approved', 'pending'],
      ['dewi', 'approved', 'approved'],
    ],
  ],
  ['sequential', [['bram', 'rejected', 'rejected']]],
  [
    'all',
    [
      ['dewi', 'approved', 'pending'],
      ['bram', 'rejected', 'rejected'],
    ],
  ],
  ['any', [['dewi', 'approved', 'approved']]],
  [
    'any',
    [
      ['dewi', 'rejected', 'pending'],
      ['bram', 'rejected', 'rejected'],
    ],
  ],
])('a request of the type "%s" is settled by the right answers: %j', async (type, answers) => {
  await ask(['bram', 'dewi'], type);
  // One after the other, as each answer builds on the state that the one before has left.
  for (const [person, given, result] of answers) expect(await answer(person, given)).toBe(result);
});

test('only whose turn it is can answer, hears of it and finds the issue in the queue', async () => {
  // She may not approve, so the request would have nobody to answer it.
  await expect(ask(['citra'])).rejects.toThrow('400 Nobody');
  await ask(['bram', 'dewi']);
  await expect(ask(['bram'])).rejects.toThrow('409');
  // In a sequence only the first who hasn't answered has the issue in the queue.
  expect([await queueOf('bram'), await queueOf('dewi')]).toEqual([[issueID], []]);
  await expect(answer('dewi', 'approved')).rejects.toThrow("403 It isn't your turn");
  const unread = () => as('dewi', 'GET', '/app-engine/notification-events/count/unread');
  const before = await unread();
  await answer('bram', 'approved');
  expect([await queueOf('bram'), await queueOf('dewi')]).toEqual([[], [issueID]]);
  // Her turn came with the approval just given, and that is when she is told.
  expect(await unread()).toBe(before + 1);
  await expect(answer('bram', 'rejected')).rejects.toThrow('409 This request has your answer');
});

test('one of a department answers for all; somebody who was asked as well stays asked', async () => {
  // "gede" leads it and may approve; the others are auditors.
  await ask([department('kitchen'), 'gede'], 'all');
  // The department comes down to "gede", who is also asked in person. That makes two reviewers
  // with the same user id, told apart by the department.
  expect((await details()).approvers).toEqual([
    { userID: 'gede', departmentID: 'kitchen', status: 'pending', isCurrentApprover: true },
    { userID: 'gede', status: 'pending', isCurrentApprover: true },
  ]);
  // Given for the department, this answer leaves the personal one open, and "all" needs both.
  expect(await answer('gede', 'approved', { departmentID: 'kitchen' })).toBe('pending');
  expect((await details()).groupedApprovers).toMatchObject([
    { departmentName: 'Kitchen', status: 'approved' },
    { approverName: 'Gede Artawan', status: 'pending' },
  ]);
});

test('while others are asked the status stays, and it follows each step for who took that', async () => {
  const issue = { status: 'in-progress' };
  // Has to come before the request, as the lock begins with it.
  await setStatus('bram', 'in-progress');
  await ask(['bram', 'dewi']);
  const locked = '409 JC-11 waits for an approval';
  await expect(setStatus('bram', 'resolved')).rejects.toThrow(locked);
  const resolution = { issueID, resolvedBy: 'bram', triggerNotification: true };
  await expect(as('bram', 'PUT', '/issues/issues/quickResolve', resolution)).rejects.toThrow(locked);
  // One waiting issue in the list is enough for the refusal.
  const bulk = { data: { status: 'resolved', triggerNotification: true }, issueIDs: [issueID, 'sample-issue-13'] };
  await expect(as('bram', 'PUT', '/issues/issues/bulkUpdate', bulk)).rejects.toThrow(locked);
  // Whoever asks may move the issue on to "in-review" once. The second try meets the lock.
  await setStatus('ayu', 'in-review');
  await expect(setStatus('ayu', 'in-review')).rejects.toThrow(locked);

  const dates = { issueID, version: 'v2', triggerNotification: false, startDate: '2026-03-01T00:00:00Z' };
  // Dates can still be changed while nobody has answered; the same change is refused after the
  // rejection.
  await as('ayu', 'PUT', '/issues/issues/update', dates);
  await answer('bram', 'rejected');
  await expect(as('ayu', 'PUT', '/issues/issues/update', dates)).rejects.toThrow('409 Somebody has answered');
  // The rejection settled the request, which gives the person who answered two steps: to
  // "in-review" and from there to "in-progress".
  await setStatus('bram', 'in-review');
  expect(await setStatus('bram', 'in-progress')).toMatchObject(issue);
});

test('reviewers are changed and the request is called off by who made it, as long as it waits', async () => {
  await ask(['bram', department('maintenance')]);
  const change = (which: string, userID: unknown[], person = 'ayu') =>
    as(person, 'PATCH', `${approvals}/v2/${which}-approver/${issueID}`, { userID });
  await expect(change('add', ['gede'], 'bram')).rejects.toThrow('403');
  // "bram" is asked already, so only "gede" is new.
  await change('add', ['gede', 'bram']);
  await change('remove', [department('maintenance'), 'bram']);
  expect((await details()).groupedApprovers).toMatchObject([{ userID: 'gede' }]);
  // He is the last one who could still answer.
  await expect(change('remove', ['gede'])).rejects.toThrow('409 Nobody would be left');

  const cancel = (person: string) => as(person, 'PATCH', `${approvals}/cancel-request/${issueID}`);
  await expect(cancel('gede')).rejects.toThrow('403');
  await cancel('ayu');
  // A request that was called off is described like none at all.
  expect(await details()).toEqual({});
  await setStatus('ayu', 'in-progress');
  // Asking again works after calling off, as the issue is in progress. This time the request is
  // settled, and its reviewers can't be changed any more.
  await ask(['bram'], 'any');
  await answer('bram', 'approved');
  await expect(change('add', ['gede'])).rejects.toThrow('409 This issue waits for no approval');
});
