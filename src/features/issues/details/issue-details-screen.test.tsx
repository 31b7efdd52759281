import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { type Issue } from '@/domain/issue';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { type PermissionsMap } from '@/services/users/authed-user';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { IssueDetailsScreen } from './issue-details-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));
jest.mock('@/features/attachments/video-player', () => ({}));
/** Saves this time at the next opening. */
let mockTime = '';
/** What the sheet proposed. */
let mockProposal = '';
jest.mock('@/ui/date-time-sheet', () => ({
  CustomDateTimeSheet: (sheet: { open: boolean; value: string; onSave: (time: string) => void }) => {
    const { useEffect, useEffectEvent } = jest.requireActual('react');
    const { open, value, onSave } = sheet;
    const save = useEffectEvent(() => {
      mockProposal = value;
      onSave(mockTime);
    });
    useEffect(() => {
      if (open) save();
    }, [open]);
    return null;
  },
}));

const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = (error: string) => ({ ok: false, problem: 'CLIENT_ERROR', status: 404, data: { error } }) as never;

const now = '2026-03-04T03:30:00.000Z';
const issue = (issueID: string, fields: Partial<Issue> = {}): Issue => ({
  issueID,
  issueSequenceID: `JC-${issueID}`,
  type: 'report-scheduled',
  status: 'open',
  severity: 'red',
  priorityV2: { key: 'p2' },
  questionText: `Question ${issueID}`,
  memberDetails: { ana: { name: 'Ana' }, ben: { name: 'Ben' }, cem: { name: 'Cem' } },
  dueDate: 'N/A',
  createdAt: '2026-03-01T03:30:00.000Z',
  ...fields,
});

/** What the server holds. */
let issues: Record<string, Issue>;
const get = jest.spyOn(apiClient.client, 'get');
const put = jest.spyOn(apiClient.client, 'put');

const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
};
const sent = () => put.mock.calls.map(([, body]) => body as Record<string, unknown>);

async function open(issueID: string) {
  renderRouter(
    {
      _layout: () => (
        <AppFrame>
          <Stack />
        </AppFrame>
      ),
      'issues/details': IssueDetailsScreen,
    },
    { initialUrl: `/issues/details?issueID=${issueID}` },
  );
  await wait();
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(now) });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  queryClient.clear();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  const rights = { view: true, edit: true, create: true, delete: true };
  const permissionMap: PermissionsMap = new Proxy({}, { get: () => rights });
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), {
    userID: 'ana',
    role: 'supervisor',
    organizationID: 'demo',
    roleDetails: { permissionMap },
  });
  queryClient.setQueryData(['get-organization-priorities', 'demo'], { allowAuditorEditIssueMeta: true });
  issues = { 1: issue('1'), 2: issue('2') };
  get.mockReset().mockImplementation(async (path) => {
    const issueID = /issues\/v2\/(.*)/.exec(path)?.[1];
    return issueID ? (issues[issueID] ? ok(issues[issueID]) : refused('Issue not found')) : ok([]);
  });
  put.mockReset().mockImplementation(async () => ok());
});

test('one issue never stands in for another', async () => {
  await open('1');
  expect(screen.getByText('Question 1')).toBeOnTheScreen();
  get.mockReturnValue(new Promise(() => undefined));
  act(() => router.setParams({ issueID: '2' }));
  await wait();
  expect(screen.queryByText('Question 1')).toBeNull();
  expect(screen.getByText('Loading')).toBeOnTheScreen();
});

test('an issue is marked as read once a visit, whatever the server says of it afterwards', async () => {
  const post = jest.spyOn(apiClient.client, 'post').mockResolvedValue(ok());
  issues[1] = issue('1', { unreadStatus: true });
  await open('1');
  for (const unreadStatus of [false, true]) {
    issues[1] = issue('1', { unreadStatus });
    void queryClient.refetchQueries();
    await wait();
  }
  expect(post.mock.calls.map(([, body]) => body)).toEqual([{ hasRead: true, issueIDs: ['1'] }]);
});

test('an issue that could not be fetched says why, and comes with another try', async () => {
  await open('3');
  expect(screen.getByText('Issue not found')).toBeOnTheScreen();
  issues[3] = issue('3');
  await press('Retry');
  await wait();
  expect(screen.getByText('Question 3')).toBeOnTheScreen();
});

test('without a network it says so at once, and the issue comes with the network', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  await open('1');
  expect(screen.getByText('You Are Offline')).toBeOnTheScreen();
  await act(async () => connectivityStateRepository.setEnabledOfflineMode(false));
  await wait();
  expect(screen.getByText('Question 1')).toBeOnTheScreen();
});

test('quick changes are shown at once, reach the server in their order, and leave each other alone', async () => {
  await open('1');
  const replies: (() => void)[] = [];
  put.mockImplementation((_, body) => {
    const { priorityV2, members } = body as { priorityV2?: string; members?: Record<string, true> };
    return new Promise((resolve) =>
      replies.push(() => {
        const memberDetails = members && Object.fromEntries(Object.keys(members).map((id) => [id, { name: id }]));
        issues[1] = {
          ...issues[1]!,
          ...(priorityV2 && { priorityV2: { key: priorityV2 } }),
          ...(memberDetails && { memberDetails }),
        };
        resolve(ok());
      }),
    );
  });
  await press('High');
  await press('Delete Ana');
  await press('Delete Ben');
  await wait();
  expect(screen.getByText('Members (1)')).toBeOnTheScreen();
  expect(put).toHaveBeenCalledTimes(1);

  for (const reply of [0, 1, 2]) {
    replies[reply]!();
    await wait();
    expect(screen.getByText('Members (1)')).toBeOnTheScreen();
  }
  expect(sent()).toMatchObject([
    { priorityV2: 'p0' },
    { members: { ben: true, cem: true } },
    { members: { cem: true } },
  ]);
  expect(sent()[2]).toEqual({
    members: { cem: true },
    issueID: '1',
    type: 'report-scheduled',
    version: 'v2',
    triggerNotification: true,
  });
  expect(screen.getByRole('button', { name: 'High' })).toBeSelected();
});

test('whoever has joined since the issue was loaded stays when somebody else is taken out', async () => {
  await open('1');
  issues[1] = issue('1', { memberDetails: { ...issues[1]!.memberDetails, dan: { name: 'Dan' } } });
  await press('Delete Ana');
  await wait();
  expect(sent()).toMatchObject([{ members: { ben: true, cem: true, dan: true } }]);
});

test('a refused change gives way to what the server has, also to a request for approval', async () => {
  await open('1');
  const answer = get.getMockImplementation()!;
  const turn = { userID: 'ana', isCurrentApprover: true, status: 'pending' };
  get.mockImplementation(async (path, ...rest) =>
    path.includes('issueApproval') ? ok({ _id: '1', status: 'pending', approvers: [turn] }) : answer(path, ...rest),
  );
  put.mockResolvedValue(refused('It waits for an approval'));
  await press('High');
  await wait();
  expect(screen.getByRole('button', { name: 'Low' })).toBeSelected();
  expect(screen.getByRole('button', { name: 'Approve' })).toBeEnabled();
});

test.each([
  ['High', { priorityV2: { key: 'p0' } }, 'Issue updated successfully'],
  ['Delete Ana', { memberDetails: { ben: { name: 'Ben' }, cem: { name: 'Cem' } } }, 'Issue updated successfully'],
  ['Resolve', { status: 'resolved' }, 'Issue resolved successfully'],
] as const)('"%s" is told as done though its reply got lost', async (name, fields, success) => {
  await open('1');
  if (name === 'Resolve') await press('Resolve This Issue');
  put.mockImplementation(async () => {
    issues[1] = issue('1', fields as Partial<Issue>);
    return { ok: false, problem: 'NETWORK_ERROR' } as never;
  });
  await press(name);
  await wait();
  expect(screen.getByText(success)).toBeOnTheScreen();
  expect(screen.queryByText('Update Failed')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Resolve' })).toBeNull();
});

test('the due date is changed from the stored day and time on', async () => {
  const dueDate = '2026-03-17T14:40:00.000Z';
  issues[1] = issue('1', { dueDate });
  await open('1');
  await press(/^Due Date and Time/);
  expect(mockProposal).toBe(dueDate);
});

const generic: Partial<Issue> = {
  type: 'generic',
  startDate: '2026-03-02T00:00:00.000Z',
  endDate: '2026-03-08T00:00:00.000Z',
};
const startField = /^Start Date and Time/;
const endField = /^End Date and Time/;

test.each<[RegExp, string, Partial<Issue>, string | undefined]>([
  [/^Due Date and Time/, '2026-03-04T03:00:00.000Z', {}, 'Invalid Time'],
  // The minute that the sheet proposes is over when it is saved.
  [/^Due Date and Time/, '2026-03-04T03:29:00.000Z', {}, undefined],
  [startField, '2026-03-09T00:00:00.000Z', generic, 'Start date and time must be before end date and time'],
  [startField, '2026-03-08T00:00:00.000Z', generic, undefined],
  [
    startField,
    '2026-01-28T03:00:00.000Z',
    generic,
    'Start date and time must be at most one month before created date and time',
  ],
  [endField, '2026-03-01T00:00:00.000Z', generic, 'End date and time must be after start date and time'],
  [
    endField,
    '2026-03-04T03:00:00.000Z',
    { ...generic, startDate: undefined },
    'End date and time must be after start date and time',
  ],
  [endField, '2026-03-02T00:00:00.000Z', generic, undefined],
])('the field %s takes %s or says why not', async (field, time, fields, reason) => {
  issues[1] = issue('1', fields);
  await open('1');
  mockTime = time;
  await press(field);
  await wait();
  expect(Object.values(sent()[0] ?? {})).toEqual(reason ? [] : expect.arrayContaining([time]));
  if (reason) expect(screen.getByText(reason)).toBeOnTheScreen();
});

test('a resolved issue can only be opened again', async () => {
  issues[1] = issue('1', { status: 'resolved' });
  await open('1');
  await press('High');
  for (const name of [/^Flag/, /^Assigned User/, /^Due Date/, 'Add Member', 'Issue Resolved']) {
    expect(screen.getByRole('button', { name })).toBeDisabled();
  }
  expect(screen.queryByRole('button', { name: /^Delete/ })).toBeNull();
  expect(put).not.toHaveBeenCalled();
  await press(/^Status/);
  await wait();
  await press(/^Open/);
  await wait();
  expect(sent()).toMatchObject([{ status: 'open' }]);
});
