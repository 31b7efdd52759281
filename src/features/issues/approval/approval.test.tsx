/*
 * Runs the issue page and the request page together in a router, against a server made of a few
 * variables. Reads answer with the current value of those variables, and a test changes them
 * inside a mocked write to play a server that did its work, whether or not the reply came through.
 * The checks then look at the bodies that were sent, at what the screen says and at what is left
 * in the draft. Time is faked, so nothing moves on until a test waits.
 */
import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { type IssueApprovalDetails } from '@/features/issues/data/issue-approval';
import { IssueDetailsScreen } from '@/features/issues/details/issue-details-screen';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { getUploadList } from '@/services/files/upload-list';
import { failureToast, onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { type PermissionsMap } from '@/services/users/authed-user';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { approvalDrafts } from './approval-draft';
import { IssueReviewRequestScreen } from './review-request-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));
jest.mock('@/features/attachments/video-player', () => ({}));
jest.mock('@/features/camera/upload-section', () => ({ UploadSection: () => null }));

/**
 * The payload sits in a second "data", inside the body of the reply. The cast to never makes the
 * object fit whatever type a mocked method has to return.
 */
const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
/**
 * A refusal is an answer: the server has spoken, unlike with NoAnswerError, where the write may
 * have been done or not. The tests below depend on that difference.
 */
const refused = (error: string) => ({ ok: false, problem: 'CLIENT_ERROR', status: 409, data: { error } }) as never;

/**
 * What the server holds, together with the approval below. Both are read anew at each request, so
 * an assignment in the middle of a test shows at the next read.
 */
let status: string;
let approval: IssueApprovalDetails;
const { client } = apiClient;
const get = jest.spyOn(client, 'get');
const post = jest.spyOn(client, 'post');
const put = jest.spyOn(client, 'put');
const patch = jest.spyOn(client, 'patch');
/**
 * The second argument of each call, in the order of the calls. Comparing the whole list also
 * proves that nothing was sent twice.
 */
const bodies = (call: typeof patch) => call.mock.calls.map(([, body]) => body);

/**
 * Moves the fake clock and lets pending promises settle, inside act so that React has rendered
 * before the next check.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
/**
 * Takes the last button of that name, because a page or dialog opened later comes after the ones
 * below it, which may still be rendered. Fails when there is no such button.
 */
const press = async (name: string | RegExp) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
};

/**
 * Starts the app at an address and waits for the first replies. The result is needed just where a
 * test asks for the path.
 */
async function open(address: string) {
  const app = renderRouter(
    {
      _layout: () => (
        <AppFrame>
          <Stack />
        </AppFrame>
      ),
      'issues/details': IssueDetailsScreen,
      'issues/review-request': IssueReviewRequestScreen,
    },
    { initialUrl: address },
  );
  await wait();
  return app;
}
const details = '/issues/details?issueID=1';

const pending = { status: 'pending' } as const;
/**
 * A pending request with four reviewers, which is where counts such as "Reviewers (4)" come from.
 * It is Ben's turn, so Ana, who is signed in and made the request, has nothing to answer until a
 * test replaces the approvers.
 */
const request: IssueApprovalDetails = {
  _id: 'request',
  requesterID: 'ana',
  approvalType: 'all',
  status: 'pending',
  cancelRequestVisible: true,
  approvers: [{ userID: 'ben', isCurrentApprover: true, ...pending }],
  groupedApprovers: [
    { userID: 'ben', approverName: 'Ben', ...pending },
    { departmentID: 'bar', departmentName: 'Bar', ...pending },
    { userID: 'cem', approverName: 'Cem', ...pending },
    { userID: 'dan', approverName: 'Dan', ...pending },
  ],
};

/** As a start of the app does. */
function forgetReplies() {
  // Empties the query cache but leaves the drafts, as the tests with a restart need. The signed-in
  // user has to be put back, and the proxy grants all rights for whatever permission is looked up.
  queryClient.clear();
  const rights = { view: true, edit: true, create: true, delete: true };
  const permissionMap: PermissionsMap = new Proxy({}, { get: () => rights });
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), {
    userID: 'ana',
    role: 'supervisor',
    organizationID: 'demo',
    roleDetails: { permissionMap },
  });
}

// The mocks are reset before they get their usual replies, since a lasting refusal from one test
// would otherwise reach the next. The approval starts empty, which stands for an issue without a
// request.
beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2026-03-04T03:30:00.000Z') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  forgetReplies();
  status = 'open';
  approval = {};
  get.mockReset().mockImplementation(async (path) => {
    if (path.includes('issueApproval/v2')) return ok(approval);
    if (path.includes('issues/v2/1')) {
      return ok({ issueID: '1', type: 'generic', status, createdAt: '2026-03-01T03:30:00.000Z' });
    }
    // Makes the names from the IDs: "ben" becomes "Ben". Paths that match nothing here get an
    // empty list.
    const people = ['ben', 'cem', 'dan', 'eve'].map((id) => ({
      _id: id,
      displayName: id[0]!.toUpperCase() + id.slice(1),
    }));
    return ok(path.includes('approvers-list') ? people : []);
  });
  post.mockReset().mockResolvedValue(ok({ status: 'pending' }));
  put.mockReset().mockResolvedValue(ok());
  patch.mockReset().mockResolvedValue(ok());
});

/**
 * What a pending request closes. A settled one turns it round: these are free again and the dates
 * are closed.
 */
const locked = [/^Status/, 'Resolve This Issue'];
const dates = [/^Start Date/, /^End Date/];

test.each<[string, IssueApprovalDetails, (string | RegExp)[], (string | RegExp)[]]>([
  ['no request', {}, [], [...locked, ...dates]],
  ['a request without answers', request, locked, dates],
  [
    'a settled request',
    { ...request, status: 'approved', approvers: [{ userID: 'ben', isCurrentApprover: false, status: 'approved' }] },
    dates,
    locked,
  ],
])('%s locks what it should', async (_, known, closed, free) => {
  approval = known;
  await open(details);
  for (const name of closed) expect(screen.getByRole('button', { name })).toBeDisabled();
  for (const name of free) expect(screen.getByRole('button', { name })).toBeEnabled();
});

// A failed read must not count as a pending request, or nobody could work on the issue. Only the
// approval's path is refused; the other reads go on as usual. Once the reads work again, Retry
// brings the four reviewers.
test('where the request for approval can not be read nothing is locked, and a new one can be sent', async () => {
  const answer = get.getMockImplementation()!;
  get.mockImplementation(async (path, ...rest) =>
    path.includes('issueApproval') ? refused('Being rebuilt') : answer(path, ...rest),
  );
  await open(details);
  for (const name of [...locked, ...dates]) expect(screen.getByRole('button', { name })).toBeEnabled();
  // The helper is declared further down, which works because the tests run after the whole module
  // has been evaluated.
  enter();
  await press('Request for Approval');
  await wait();
  await press('Submit');
  await wait();
  expect(bodies(post)).toEqual([sentRequest]);
  expect(bodies(put)).toMatchObject([{ status: 'in-review' }]);
  get.mockImplementation(answer);
  approval = request;
  await press('Retry');
  await wait();
  expect(screen.getByText('Reviewers (4)')).toBeOnTheScreen();
});

// Each row lays fields over the pending request that its type wouldn't allow, hence the plain
// object. The rest of the page has to stay, and no "null" or "undefined" may get into the text.
test.each<[string, object]>([
  ['a new status', { status: 'paused', approvers: [{ userID: 'ben', status: 'away' }] }],
  ['a reviewer without a status', { groupedApprovers: [{ userID: 'ben', approverName: 'Ben' }] }],
  ['no reviewers', { approvers: null, groupedApprovers: null }],
  ['no words at all', { status: null, approvalType: null }],
])('a request with %s costs no more than its place', async (_, fields) => {
  approval = { ...request, ...fields };
  await open(details);
  expect(screen.getByText(/^Reviewers/)).toBeOnTheScreen();
  expect(screen.getByText('Date Created')).toBeOnTheScreen();
  expect(screen.queryByText(/null|undefined/)).toBeNull();
});

// Both removals are under way at once, and Cem moves up a place as soon as Ben is gone from the
// list. Each body must still name its own person.
test('of two quick removals each takes out whom it was meant for', async () => {
  approval = request;
  await open(details);
  const replies: (() => void)[] = [];
  // Holds every reply until the test releases it. The count falls from four to two before that, so
  // the page doesn't wait for the server.
  patch.mockImplementation(() => new Promise((resolve) => replies.push(() => resolve(ok()))));
  await press('Delete Ben');
  await press('Delete Cem');
  expect(screen.getByText('Reviewers (2)')).toBeOnTheScreen();
  replies[0]!();
  await wait();
  replies[1]!();
  await wait();
  expect(bodies(patch)).toEqual([{ userID: ['ben'] }, { userID: ['cem'] }]);
});

// The server takes Ben out and then the reply is lost. Reading the reviewers again shows three of
// them, which is proof enough: success is told, and no second removal is sent.
test('a reviewer who was taken out without a reply is told as taken out', async () => {
  approval = request;
  await open(details);
  patch.mockImplementationOnce(async () => {
    approval = { ...request, groupedApprovers: request.groupedApprovers!.slice(1) };
    throw new NoAnswerError('NETWORK_ERROR');
  });
  await press('Delete Ben');
  await wait();
  expect(patch).toHaveBeenCalledTimes(1);
  expect(screen.getByText('Reviewers (3)')).toBeOnTheScreen();
  expect(screen.getByText('Reviewers updated successfully')).toBeOnTheScreen();
});

// Ana stands in the list for herself and for a department, and just the second entry has its turn.
// The answer therefore has to carry "bar"; taking the first entry with her ID would leave it out.
test('who is asked twice gets the entry whose turn it is, and each decision a comment of its own', async () => {
  approval = {
    ...request,
    approvers: [
      { userID: 'ana', isCurrentApprover: false, ...pending },
      { userID: 'ana', departmentID: 'bar', isCurrentApprover: true, ...pending },
    ],
  };
  await open(details);
  const write = async (text: string) => {
    const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
    await user.type(screen.getByPlaceholderText('Add a comment...'), text);
  };
  // The comment is typed under Reject, which is then closed. It must not be shown or sent with the
  // approval, whose body has an empty comment.
  await press('Reject');
  await wait();
  await write('Too dear');
  await press('Close');
  await wait();
  await press('Approve');
  await wait();
  expect(screen.queryByText('Too dear')).toBeNull();
  // The issue's second status is refused: the answer itself isn't sent again.
  patch.mockResolvedValue(ok({ issueID: '1', status: 'approved' }));
  // The first status gets through and the second is refused. The answer is with the server by
  // then, so the failure is told but the button to submit is gone.
  put.mockResolvedValueOnce(ok()).mockResolvedValue(refused('Not now'));
  await press('Submit');
  await wait();
  expect(bodies(patch)).toEqual([{ issueID: '1', status: 'approved', departmentID: 'bar', comments: '' }]);
  expect(bodies(put)).toMatchObject([{ status: 'in-review' }, { status: 'in-progress' }]);
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
  expect(screen.getByText('Update Failed: Not now')).toBeOnTheScreen();
});

/**
 * What the server holds once Ana has approved: her entry has its status and no turn any more.
 * Reading this after a lost reply shows that the answer arrived.
 */
const answered: IssueApprovalDetails = {
  ...request,
  status: 'approved',
  cancelRequestVisible: false,
  approvers: [{ userID: 'ana', isCurrentApprover: false, status: 'approved' }],
};

// In the second row the reads fail along with the reply, so nobody can know yet whether the answer
// counts. No status may be sent until a read has shown it.
test.each([
  ['at once', true],
  ['as soon as the server can be asked', false],
])('an answer whose reply got lost counts, and the status follows %s', async (_, isReachable) => {
  approval = { ...request, approvers: [{ userID: 'ana', isCurrentApprover: true, ...pending }] };
  status = 'in-review';
  await open(details);
  const answer = get.getMockImplementation()!;
  patch.mockImplementationOnce(async () => {
    approval = answered;
    if (!isReachable) get.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
    throw new NoAnswerError('NETWORK_ERROR');
  });
  // A later attempt would be refused, as the server has the answer already. That refusal must not
  // hide that the first attempt worked.
  patch.mockResolvedValue(refused('This request has your answer already'));
  await press('Approve');
  await wait();
  await press('Submit');
  await wait();
  if (!isReachable) {
    expect(put).not.toHaveBeenCalled();
    get.mockImplementation(answer);
    // Stands for the moment the server can be asked again. The read finds the approval, and the
    // two statuses follow without another press.
    void queryClient.refetchQueries();
    await wait();
  }
  // Both steps are sent although the issue was in review before.
  expect(bodies(put)).toMatchObject([{ status: 'in-review' }, { status: 'in-progress' }]);
  expect(screen.getByText('Issue has been approved!')).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
});

// The write succeeds with an empty body, so the outcome has to come from reading the request
// again.
test('the issue follows an answer whose reply has no status', async () => {
  approval = { ...request, approvers: [{ userID: 'ana', isCurrentApprover: true, ...pending }] };
  await open(details);
  patch.mockImplementation(async () => {
    approval = answered;
    return ok();
  });
  await press('Approve');
  await wait();
  await press('Submit');
  await wait();
  expect(bodies(put)).toMatchObject([{ status: 'in-review' }, { status: 'in-progress' }]);
});

// The entry that is read back has Ana's ID and "approved", just as if she had answered herself.
// What tells the cases apart is the refusal: her own attempt did not count, so she must not set
// the issue's status.
test('where a colleague has answered for the department, nobody else claims it', async () => {
  const turn = { userID: 'ana', departmentID: 'bar' };
  approval = { ...request, approvers: [{ ...turn, isCurrentApprover: true, ...pending }] };
  await open(details);
  patch.mockImplementation(async () => {
    approval = { ...answered, approvers: [{ ...turn, isCurrentApprover: false, status: 'approved' }] };
    return refused('This request has your answer already');
  });
  await press('Approve');
  await wait();
  await press('Submit');
  await wait();
  expect(put).not.toHaveBeenCalled();
});

// With the request gone, there is nothing left to approve or reject. The typed text is still on
// the screen, so that its writer doesn't lose it.
test('what was typed stays when the answer is refused because the request was called off', async () => {
  approval = { ...request, approvers: [{ userID: 'ana', isCurrentApprover: true, ...pending }] };
  await open(details);
  await press('Reject');
  await wait();
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.type(screen.getByPlaceholderText('Add a comment...'), 'Too dear');
  patch.mockImplementation(async () => {
    approval = {};
    return refused('This request was called off');
  });
  await press('Submit');
  await wait();
  expect(screen.queryByRole('button', { name: 'Approve' })).toBeNull();
  expect(screen.getByText('Too dear')).toBeOnTheScreen();
});

// The reply says that the request as a whole is still pending. Ana's own answer shows as
// "Approved", but the issue keeps its status until the last answer is there.
test('nobody is told that the issue is approved while others are still to answer', async () => {
  approval = { ...request, approvers: [{ userID: 'ana', isCurrentApprover: true, ...pending }] };
  await open(details);
  patch.mockResolvedValue(ok({ issueID: '1', ...pending }));
  await press('Approve');
  await wait();
  await press('Submit');
  await wait();
  expect(screen.getByText('Approved')).toBeOnTheScreen();
  expect(screen.queryByText('Issue has been approved!')).toBeNull();
  expect(put).not.toHaveBeenCalled();
});

// Without an address the reads work, and the lost reply is made good at once. With one they fail
// as well until the app has started anew, on either page. In all three cases the request is posted
// once, its draft is emptied and the issue gets its status.
test.each([undefined, details, '/issues/review-request?issueID=1'])(
  'a lost reply to a request and a cancellation, with an answer at once or after a restart at %s',
  async (restart) => {
    enter();
    await open('/issues/review-request?issueID=1');
    const answer = get.getMockImplementation()!;
    post.mockImplementation(async () => {
      if (restart) get.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
      approval = {
        ...request,
        approvalType: 'any',
        comments: 'Please',
        groupedApprovers: [{ userID: 'ben', ...pending }],
      };
      throw new NoAnswerError('NETWORK_ERROR');
    });
    await press('Submit');
    await wait();
    if (restart) {
      // The reads have to work before the page opens again, since it learns from them that the
      // request arrived.
      get.mockImplementation(answer);
      screen.unmount();
      forgetReplies();
      await open(restart);
    }
    expect(bodies(put)).toMatchObject([{ status: 'in-review' }]);
    expect(post).toHaveBeenCalledTimes(1);
    expect(approvalDrafts.get('approval/1').approvers).toEqual([]);

    // The cancellation is done at the server and its reply is lost, too. The missing request
    // proves it, and the issue goes back to "in-progress".
    patch.mockImplementation(async () => {
      approval = {};
      throw new NoAnswerError('NETWORK_ERROR');
    });
    await press('Cancel Approval Request');
    await wait();
    await press('OK');
    await wait();
    expect(bodies(put)).toMatchObject([{ status: 'in-review' }, { status: 'in-progress' }]);
  },
);

// The server has the note "Please", while the draft says "Please soon" by the time this is found
// out. The request is still one's own, so the issue gets its status. The later words stay in the
// draft, because clearSentRequest empties it only when it equals what was sent.
test.each(['is sent again', 'is found on the page of the issue'])(
  'a request that arrived without an answer gets its status, though its note has changed and it %s',
  async (way) => {
    enter();
    await open('/issues/review-request?issueID=1');
    const answer = get.getMockImplementation()!;
    post.mockImplementationOnce(async () => {
      approval = { ...request, approvalType: 'any', comments: 'Please' };
      get.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
      throw new NoAnswerError('NETWORK_ERROR');
    });
    post.mockResolvedValue(refused('This issue waits for an approval already'));
    await press('Submit');
    await wait();
    const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
    await user.type(screen.getByDisplayValue('Please'), ' soon');
    // In the other case the reads still fail at the second press, and the request is found after a
    // restart.
    if (way === 'is sent again') get.mockImplementation(answer);
    await press('Submit');
    await wait();
    if (way !== 'is sent again') {
      get.mockImplementation(answer);
      screen.unmount();
      forgetReplies();
      await open(details);
    }
    expect(bodies(put)).toMatchObject([{ status: 'in-review' }]);
    expect(screen.getByText(/^The request was sent as it was before your last changes/)).toBeOnTheScreen();
    expect(approvalDrafts.get('approval/1').comments).toBe('Please soon');
  },
);

/**
 * Fills the draft that belongs to issue 1 as if somebody had made the choices, so a page opened
 * afterwards starts with them.
 */
const enter = () =>
  approvalDrafts.change('approval/1', { approvalType: 'any', approvers: ['ben'], comments: 'Please' });
const sentRequest = { issueID: '1', approvalType: 'any', approvers: ['ben'], comments: 'Please', attachments: [] };

// A refusal means that no request exists. The status must therefore not change, and the page stays
// open with the note still in it.
test('a refused request leaves the issue and what was entered alone', async () => {
  enter();
  const app = await open('/issues/review-request?issueID=1');
  post.mockResolvedValue(refused('No'));
  await press('Submit');
  await wait();
  expect(put).not.toHaveBeenCalled();
  expect(app.getPathname()).toBe('/issues/review-request');
  expect(screen.getByDisplayValue('Please')).toBeOnTheScreen();
});

// Request and status are two writes, and just the second fails. The draft is emptied and the page
// left all the same, since a second press would ask for the same approval again.
test('an accepted request is sent once, though the issue did not get its status', async () => {
  enter();
  const app = await open('/issues/review-request?issueID=1');
  put.mockResolvedValue(refused('Not now'));
  await press('Submit');
  await wait();
  expect(bodies(post)).toEqual([sentRequest]);
  // "pending" is the request's own.
  expect(bodies(put)).toMatchObject([{ status: 'in-review' }]);
  expect(app.getPathname()).toBe('/issues/details');
  expect(approvalDrafts.get('approval/1').approvers).toEqual([]);
});

// The request page lies between the two issues in the history when the reply comes. It has to
// vanish from there without moving whoever has gone on, so one step back leads to the first issue.
test('who looks at another issue when the request has arrived stays there, and is back at the issue after that', async () => {
  enter();
  const app = await open(details);
  act(() => router.push('/issues/review-request?issueID=1'));
  await wait();
  let accept = () => {};
  // The promise runs its function at once, so accept is the real release before Submit is pressed.
  post.mockReturnValue(new Promise((resolve) => (accept = () => resolve(ok({ status: 'pending' })))));
  await press('Submit');
  act(() => router.push('/issues/details?issueID=2'));
  await wait();
  accept();
  await wait();
  expect(app.getPathnameWithParams()).toBe('/issues/details?issueID=2');
  act(() => router.back());
  await wait();
  expect(app.getPathnameWithParams()).toBe(details);
});

// The post succeeds, but the read that would bring the new request never ends. Without the lock,
// somebody could change the status in that gap.
test('the issue stays locked until the new request is known', async () => {
  enter();
  await open('/issues/review-request?issueID=1');
  const answer = get.getMockImplementation()!;
  get.mockImplementation((path, ...rest) =>
    path.includes('issueApproval') ? new Promise(() => undefined) : answer(path, ...rest),
  );
  await press('Submit');
  await wait();
  for (const name of locked) expect(screen.getByRole('button', { name })).toBeDisabled();
});

// Adding Eve goes first, and its refusal keeps Dan's removal from being sent. The second press
// adds her and fails at the removal, so the third sends the removal alone. That makes four bodies:
// Eve, Eve, Dan, Dan.
test('after half a change of reviewers only the other half is sent, and each failure says which half it was', async () => {
  approval = request;
  await open('/issues/review-request?issueID=1&type=edit');
  await press('Delete Dan');
  await press('User');
  await wait();
  await press(/^Eve/);
  const told: unknown[] = [];
  // Collects the toasts as data. The listener has to be stopped at the end, or it would go on
  // collecting in later tests.
  const stop = onMutationFailure((error, meta) => told.push(failureToast(error, meta, () => undefined)));
  patch.mockResolvedValueOnce(refused('Eve is away'));
  await press('Submit');
  await wait();
  // The path tells the halves apart. After the addition the server lists Eve as well, while Dan is
  // still there.
  patch.mockImplementation(async (path) => {
    if (path.includes('remove')) return refused('Not now');
    approval = {
      ...request,
      groupedApprovers: [...request.groupedApprovers!, { userID: 'eve', approverName: 'Eve', ...pending }],
    };
    return ok();
  });
  await press('Submit');
  await wait();
  await press('Submit');
  await wait();
  stop();
  const removal = { title: 'Failed to remove reviewer', message: 'Not now' };
  expect(told).toEqual([{ title: 'Failed to add reviewer', message: 'Eve is away' }, removal, removal]);
  expect(bodies(patch)).toEqual([{ userID: ['eve'] }, { userID: ['eve'] }, { userID: ['dan'] }, { userID: ['dan'] }]);
});

// The upload list has the same name as the draft, which is how the page knows of its files. A
// photo that is merely expected closes Submit until its arrival has ended.
test('a request waits for files that are still on their way', async () => {
  enter();
  await open('/issues/review-request?issueID=1');
  const files = getUploadList('approval/1');
  act(() => files.expect([{ kind: 'photo', uri: 'photo' }]));
  expect(screen.getByRole('button', { name: 'Submit' })).toBeDisabled();
  act(() => files.endArrival('photo'));
  expect(screen.getByRole('button', { name: 'Submit' })).toBeEnabled();
});

// Both visits use the same screen, first for issue 1 and then for a new issue with a draft of its
// own. Dan's removal must leave no reviewers, type or note behind. The "%2F" is the slash in the
// draft's name.
test('the request of a new issue knows nothing of reviewers that were changed elsewhere', async () => {
  approval = request;
  await open('/issues/review-request?issueID=1&type=edit');
  await press('Delete Dan');
  await press('Submit');
  await wait();
  act(() => router.push('/issues/review-request?type=new&draft=new-issue%2Fapproval'));
  await wait();
  expect(screen.getByRole('button', { name: /^Approval Type: Select/ })).toBeEnabled();
  expect(screen.queryByRole('button', { name: /^Delete/ })).toBeNull();
  expect(screen.getByPlaceholderText('Approval request message')).toHaveDisplayValue('');
});

// Changes on the page stay there until Submit. Going back after taking out Ben leaves both
// approvers in the draft; doing the same again and submitting leaves Cem.
test('whoever goes back leaves the confirmed request of a new issue as it was', async () => {
  const draft = 'new-issue/approval';
  approvalDrafts.change(draft, { approvalType: 'any', approvers: ['ben', 'cem'], isConfirmed: true });
  await open(details);
  const change = async () => {
    act(() => router.push(`/issues/review-request?type=new&draft=${encodeURIComponent(draft)}`));
    await wait();
    await press('Delete Ben');
  };
  await change();
  act(() => router.back());
  await wait();
  expect(approvalDrafts.get(draft).approvers).toEqual(['ben', 'cem']);
  await change();
  await press('Submit');
  await wait();
  expect(approvalDrafts.get(draft).approvers).toEqual(['cem']);
});
