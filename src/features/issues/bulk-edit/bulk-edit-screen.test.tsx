/*
 * Renders the bulk edit screen in a test router, with the API client's get and put replaced by
 * spies, and checks which fields are offered, what is sent and where the user ends up. The helper
 * open seeds the query cache with a user and the organization's settings before it renders, then
 * lets the fake clock run. Default replies are set before each test, so a test that needs other
 * ones sets them itself before the press that sends.
 */
import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { RoleResources } from '@/domain/resources';
import { issueQueryKey } from '@/features/issues/data/issue-cache';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { hrefText } from '@/services/navigation/href';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { BulkEdit } from './bulk-edit-screen';
import { namingIssues } from './edited-issues';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

const put = jest.spyOn(apiClient.client, 'put');
const get = jest.spyOn(apiClient.client, 'get');
/**
 * Runs 300 ms of fake time inside act, so that timers, promises and the updates they cause have
 * settled before the next assertion.
 */
const wait = () => act(async () => void (await jest.advanceTimersByTimeAsync(300)));

const {
  ISSUETRACKER_ISSUES_UPDATE_STATUS: STATUS,
  ISSUETRACKER_ISSUES_CHANGE_DUE_DATE: DUE_DATE,
  ISSUETRACKER_ISSUES_ASSIGN_USER: USER,
  ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT: DEPARTMENT,
} = RoleResources;

/**
 * What is left out falls back to the defaults in open: a supervisor without rights, in an
 * organization that lets the dates be edited.
 */
interface Person {
  role?: string;
  rights?: { resource: string }[];
  isMetaOpen?: boolean;
}

async function open(query: string, { role = 'supervisor', rights = [], isMetaOpen = true }: Person) {
  // A resource that isn't listed has no entry at all, rather than one with edit set to false.
  const permissionMap = Object.fromEntries(rights.map(({ resource }) => [resource, { edit: true }]));
  // The id has to be the one that beforeEach signs in with, and organizationID has to match the
  // key of the priorities below; otherwise the screen wouldn't find the seeded data.
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), {
    userID: 'ana',
    role,
    organizationID: 'demo',
    roleDetails: { permissionMap },
  });
  queryClient.setQueryData(['get-organization-priorities', 'demo'], { allowAuditorEditIssueMeta: isMetaOpen });
  // The other routes render nothing. They only give the navigation somewhere to go.
  const app = renderRouter(
    {
      _layout: () => <Stack />,
      'issues/bulkEdit': () => (
        <AppFrame>
          <BulkEdit />
        </AppFrame>
      ),
      'home/issues': () => null,
      'issues/details': () => null,
    },
    { initialUrl: `/issues/bulkEdit${query}` },
  );
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  // The client is shared by all tests here, so users and lists seeded by one would otherwise reach
  // the next.
  queryClient.clear();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  // The reset also drops implementations and one-time replies that a test has left behind.
  get.mockReset().mockResolvedValue({ ok: true, data: { data: [] } } as never);
  put.mockReset().mockResolvedValue({ ok: true, data: {} } as never);
});

const all = [STATUS, DUE_DATE, USER, DEPARTMENT];
test.each<[string, Person, string[]]>([
  ['no rights', {}, ['Flag (Severity)']],
  ['all rights', { rights: all }, ['Status', 'Flag (Severity)', 'Due Date', 'Assigned Department', 'Assigned User']],
  [
    'all rights, but closed dates',
    { rights: all, isMetaOpen: false },
    ['Status', 'Flag (Severity)', 'Assigned Department', 'Assigned User'],
  ],
  [
    'the rights of an auditor, but closed dates',
    { role: 'auditor', rights: [STATUS, DUE_DATE], isMetaOpen: false },
    ['Flag (Severity)'],
  ],
])('whoever has %s can change no more at once than in one issue', async (_, person, expected) => {
  await open('?issueIds=1', person);
  // An empty field is labelled like "Status: Select the status", so the pattern finds the unfilled
  // choices in the order in which they stand on the screen.
  const fields = screen.getAllByRole('button', { name: /: Select/ }).map(({ props }) => props['aria-label']);
  // Comparing whole arrays makes an extra field or another order fail just as a missing field
  // does.
  expect(fields).toEqual(expected.map((label) => expect.stringContaining(label)));
});

test('what is sent names the issues and holds the chosen fields alone; without issues nothing is sent', async () => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await open('?issueIds=1&issueIds=2', { rights: [STATUS] });
  // Two issues are named, but no field is chosen yet.
  expect(screen.getByRole('button', { name: 'Update Issue(s)' })).toBeDisabled();
  await user.press(screen.getByRole('button', { name: 'High' }));
  await user.press(screen.getByRole('button', { name: /^Status/ }));
  await wait();
  await user.press(screen.getByRole('button', { name: 'Invalid' }));
  await user.press(screen.getByRole('button', { name: 'Update Issue(s)' }));
  await wait();
  // "High" is sent as p0 and "Invalid" as blocked. Comparing the list of all calls also shows that
  // there was a single request.
  expect(put.mock.calls.map(([, body]) => body)).toEqual([
    { data: { priorityV2: 'p0', status: 'blocked', triggerNotification: true }, issueIDs: ['1', '2'] },
  ]);
  screen.unmount();

  await open('', {});
  // With a field chosen, only the lack of issues can keep the button disabled.
  await user.press(screen.getByRole('button', { name: 'High' }));
  expect(screen.getByRole('button', { name: 'Update Issue(s)' })).toBeDisabled();
});

test('hundreds of issues fit into the address, and a lost reply is no failure', async () => {
  // At 25 characters or more each, the ids alone would take over 9,000 characters, so the limit
  // below holds only if the address carries a key instead of them.
  const issueIDs = Array.from({ length: 370 }, (_, place) => `0a6f8a52-6d1c-4f0e-9d39-${place}`);
  const address = hrefText({ pathname: '', query: namingIssues(issueIDs) });
  expect(address.length).toBeLessThan(1_000);

  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await open(address, {});
  // Forgets the requests made while opening, so the count below covers only what the change
  // causes.
  get.mockClear();
  // Only the first attempt is lost; the next one gets the default reply.
  put.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await user.press(screen.getByRole('button', { name: 'High' }));
  await user.press(screen.getByRole('button', { name: 'Update Issue(s)' }));
  await wait();
  // The server knows the second request by its id. Nobody asks for hundreds of issues.
  const [[, body, options], second] = put.mock.calls as [[string, object, object], unknown[]];
  expect(body).toMatchObject({ issueIDs });
  expect(options).toHaveProperty('headers.X-Request-ID');
  // Leaves out the path and compares body and options, so the repeat must carry the same request
  // id.
  expect(second?.slice(1)).toEqual([body, options]);
  expect(get.mock.calls.length).toBeLessThan(5);
  // Back in the list.
  expect(screen.queryByRole('button', { name: 'Update Issue(s)' })).toBeNull();
});

// No put is ever answered here, so only reading an issue back can tell. It reads p0: if the list
// knew p1, the change shows and the screen closes; if the list knew p0 already, that proves
// nothing and the screen stays.
test.each([
  ['done, when the list knew an issue otherwise', 'p1', true],
  ['a failure, when nothing shows a difference', 'p0', false],
])('a change without any answer is %s', async (_, before, isDone) => {
  const issue = (priority: string) => ({ issueID: '1', priorityV2: { key: priority } });
  queryClient.setQueryData(issueQueryKey.GET_ALL_ISSUES({}), { pages: [[issue(before)]], pageParams: [1] });
  // Only issue 1 can be read back, so the outcome rests on it although two issues are edited.
  get.mockImplementation(
    async (path) => ({ ok: true, data: { data: path.includes('issues/v2/1') ? issue('p0') : [] } }) as never,
  );
  put.mockRejectedValue(new NoAnswerError('NETWORK_ERROR'));
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await open('?issueIds=1&issueIds=2', {});
  await user.press(screen.getByRole('button', { name: 'High' }));
  await user.press(screen.getByRole('button', { name: 'Update Issue(s)' }));
  await wait();
  expect(screen.queryByRole('button', { name: 'Update Issue(s)' }) === null).toBe(isDone);
});

test('nothing can be chosen that the change on its way leaves out', async () => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await open('?issueIds=1', {});
  // A promise that never settles keeps the change on its way for the rest of the test.
  put.mockReturnValueOnce(new Promise(() => undefined));
  await user.press(screen.getByRole('button', { name: 'High' }));
  await user.press(screen.getByRole('button', { name: 'Update Issue(s)' }));
  await user.press(screen.getByRole('button', { name: 'Low' }));
  // Had the press on "Low" got through, "High" would no longer be selected.
  expect(screen.getByRole('button', { name: 'High' })).toBeSelected();
});

test('who looks at an issue when the change has arrived stays there', async () => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  const app = await open('?issueIds=1', {});
  // The promise's executor replaces this at once with the real resolver, which lets the test
  // decide when the reply arrives.
  let accept = () => {};
  put.mockReturnValueOnce(new Promise((resolve) => (accept = () => resolve({ ok: true, data: {} } as never))));
  await user.press(screen.getByRole('button', { name: 'High' }));
  await user.press(screen.getByRole('button', { name: 'Update Issue(s)' }));
  // Puts another screen in front while the request is still open, which is the moment the test is
  // about.
  act(() => router.push('/issues/details'));
  await wait();
  accept();
  await wait();
  expect(app.getPathname()).toBe('/issues/details');
});

test.each([
  ['pending', 'Status: JC-2: In Review'],
  // Somebody has set this status by hand.
  [undefined, 'Status: Select the status'],
])('one issue in review, with a request that is %s: "%s"', async (status, label) => {
  // Only the second issue is in review, hence JC-2 in the expected label.
  const issues = ['open', 'in-review'].map((each, index) => ({
    issueID: `${index + 1}`,
    issueSequenceID: `JC-${index + 1}`,
    status: each,
  }));
  queryClient.setQueryData(issueQueryKey.GET_ALL_ISSUES({}), { pages: [issues], pageParams: [1] });
  // Answers for the approval of issue 2 alone. The undefined case is a request that exists but
  // isn't pending, which leaves the status open to change.
  get.mockImplementation(
    async (path) => ({ ok: true, data: { data: path.includes('issueApproval/v2/2') ? { status } : [] } }) as never,
  );
  await open('?issueIds=1&issueIds=2', { rights: [STATUS] });
  const field = screen.getByRole('button', { name: label });
  if (status) expect(field).toBeDisabled();
  else expect(field).toBeEnabled();
});
