/*
 * Runs the activity tab of an issue against a mocked live database and a spied API client, mostly
 * to show that a comment is posted once even if its reply is lost. The tests steer the mockStream
 * object: they set what the database holds, whether it answers or refuses, and how far its clock
 * is ahead. Setting its messages alone tells the listener nothing; tell does that. Time is faked,
 * so each step has to advance the timers before its effects can be seen.
 */
import { act, fireEvent, render, screen, userEvent } from '@testing-library/react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { type Issue } from '@/domain/issue';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';

import { getCommentDraft } from './comment-draft';
import { IssueActivity } from './issue-activity';
import { useIssueStream } from './issue-messages';

// Jest lifts these calls above the imports, so the modules under test already load the mocks.
jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/features/attachments/video-player', () => ({}));
jest.mock('@/features/camera/upload-section', () => ({ UploadSection: () => null }));
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: { getDatabase: async () => undefined },
}));

type Messages = Record<string, object>;

/** The live database. */
const mockStream = {
  isRefusing: false,
  isAway: false,
  messages: {} as Messages,
  /** By how many milliseconds its clock is ahead. */
  clock: 0,
  // Does nothing until somebody listens; onValue then puts the function here that passes the
  // messages on.
  tell: () => undefined as void,
};
// A factory may use an outside variable only if its name begins with mock. This one reads
// mockStream inside functions that run later, when the constant has its value.
jest.mock('firebase/database', () => {
  // Imitates just what is read of a snapshot: children with a key and a val(). Without an argument
  // it takes the messages the database holds at that moment.
  const snapshot = (messages = mockStream.messages) => ({
    forEach: (each: (child: object) => void) =>
      Object.entries(messages).forEach(([key, value]) => each({ key, val: () => value })),
  });
  /** What somebody listens to, as it was told last. */
  let told: Messages | undefined;
  return {
    // The path itself serves as the reference, so get and onValue can tell by the string what is
    // asked for.
    ref: (_: unknown, path: string) => path,
    query: () => undefined,
    orderByChild: () => undefined,
    // As the library does it: it asks the server only for what nobody listens to, and waits while there is no line.
    get: async (path: string) => {
      // What is listened to is answered from what was told last, even if the database holds more
      // by now. A comment that arrived silently is therefore not found by reading this path.
      if (told && path.endsWith('/1')) return snapshot(told);
      // Looks again every 100 ms of faked time, so a read hangs until a test sets isAway to false
      // and advances the timers.
      while (mockStream.isAway) await new Promise((resolve) => setTimeout(resolve, 100));
      // An answer from the server also brings the listener up to date.
      if (told) mockStream.tell();
      return snapshot();
    },
    onValue: (path: unknown, onMessages: (messages: object) => void, onError: (error: Error) => void) => {
      // The clock offset is told once, when somebody begins to listen; a later change of
      // mockStream.clock isn't passed on.
      if (path === '.info/serverTimeOffset') return onMessages({ val: () => mockStream.clock });
      mockStream.tell = () => {
        told = mockStream.messages;
        onMessages(snapshot());
      };
      // A refusal is reported as an error, while being away is mere silence: neither callback is
      // called.
      if (mockStream.isRefusing) onError(new Error('permission_denied'));
      else if (!mockStream.isAway) mockStream.tell();
      // With no listener left, the next read goes to the server again.
      return () => (told = undefined);
    },
  };
});

const ana = { userID: 'ana', displayName: 'Ana', role: 'supervisor', organizationID: 'demo' };
const issue = { issueID: '1', type: 'generic', status: 'open', createdAt: '' } as Issue;
const post = jest.spyOn(apiClient.client, 'post');
const put = jest.spyOn(apiClient.client, 'put');
const get = jest.spyOn(apiClient.client, 'get');
const ok = (data?: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;

/**
 * Advances the faked time inside act, so that timers, promises and the state changes they cause
 * are done before the next line.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp) => {
  // userEvent waits between its events, and with faked timers it would hang unless it can advance
  // them itself.
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  // Several buttons may bear the same name; the last one in the tree is pressed.
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
const tell = async (messages: Messages) => {
  mockStream.messages = messages;
  await act(async () => mockStream.tell());
  await wait();
};
const field = () => screen.getByPlaceholderText('Add a comment...');

const Tab = () => <IssueActivity selectedIssue={issue} stream={useIssueStream('1')} />;
const open = async () => {
  render(
    <SafeAreaProvider
      initialMetrics={{
        frame: { x: 0, y: 0, width: 390, height: 844 },
        insets: { top: 0, left: 0, right: 0, bottom: 0 },
      }}
    >
      <AppFrame>
        <Tab />
      </AppFrame>
    </SafeAreaProvider>,
  );
  await wait();
};

beforeEach(() => {
  // The clock stands at 03:30 UTC, half an hour after the comments that some tests put into the
  // database.
  jest.useFakeTimers({ now: new Date('2026-03-04T03:30:00.000Z') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  queryClient.clear();
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  lastSignedInUser.set('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), ana);
  // The spies live as long as the file, so each is reset here; otherwise calls and answers of one
  // test would count in the next. The issue has the members ana and cem, and every other path
  // gives an empty list.
  get
    .mockReset()
    .mockImplementation(async (path) =>
      path.includes('/issues/v2/') ? ok({ ...issue, memberDetails: { ana: {}, cem: {} } }) : ok([]),
    );
  put.mockReset().mockResolvedValue(ok());
  post.mockReset().mockResolvedValue(ok());
  Object.assign(mockStream, { isRefusing: false, isAway: false, messages: {}, clock: 0 });
});

test('a listener that was refused comes with another try', async () => {
  mockStream.isRefusing = true;
  await open();
  expect(screen.getByText('Something went wrong, please try again after sometime')).toBeOnTheScreen();
  expect(screen.queryByRole('progressbar')).toBeNull();
  // The database would answer again from here on, but the refused listener is gone until Retry
  // starts a new one.
  mockStream.isRefusing = false;
  mockStream.messages = { a: { messageType: 'comment', message: 'Here', createdAt: '2026-03-04T03:00:00Z' } };
  await press('Retry');
  expect(screen.getByText('Here')).toBeOnTheScreen();
});

async function write(text: string) {
  await open();
  await press('Comments');
  await press('Add a comment...');
  fireEvent.changeText(field(), text);
  await wait();
}
const written = () => getCommentDraft('comment/1').text;
/** The comment arrives, and then neither its reply nor the stream can be read. */
function loseReply() {
  post.mockImplementationOnce(async (_, body) => {
    mockStream.messages = { a: body as object };
    // From now on reads wait as well, so the app can't find out whether the comment arrived.
    mockStream.isAway = true;
    return { ok: false, problem: 'NETWORK_ERROR' } as never;
  });
}

test('what is typed after a lost reply is never posted by itself, and what has arrived never again', async () => {
  await write('The gate');
  loseReply();
  await press('Submit');
  fireEvent.changeText(field(), 'The gate is');
  await wait();

  mockStream.isAway = false;
  await tell(mockStream.messages);
  expect(post).toHaveBeenCalledTimes(1);
  // 'The gate' was sent and 'The gate is' stood in the field: once the comment is known to have
  // arrived, its text is cut off the front and only the rest stays.
  expect(written()).toBe('is');

  fireEvent.changeText(field(), 'It is open');
  await press('Submit');
  expect(post.mock.calls.map(([, body]) => body)).toMatchObject([{ message: 'The gate' }, { message: 'It is open' }]);
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
});

test('a comment that had arrived is known before the stream tells of it, and not posted again while the stream is silent', async () => {
  await write('The gate');
  post.mockImplementationOnce(async (_, body) => {
    mockStream.messages = { a: body as object };
    return { ok: false, problem: 'NETWORK_ERROR' } as never;
  });
  // The test doesn't call tell here, so the app has to ask for the comment itself.
  await press('Submit');
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();

  await press('Add a comment...');
  fireEvent.changeText(field(), 'The door');
  loseReply();
  await press('Submit');
  await wait(5_000);
  await press('Submit');
  await wait(5_000);
  // One post for each of the two comments: pressing Submit again after five seconds adds none
  // while the database is silent, and the text stays as written.
  expect(post).toHaveBeenCalledTimes(2);
  expect(written()).toBe('The door');
});

test('a comment is posted once, though the live database tells its time only after it', async () => {
  await write('The gate');
  post.mockImplementationOnce(async (_, body) => {
    // The clock jumps ten minutes (600,000 ms) ahead only once the comment is in the database, so
    // its createdAt was made without that offset.
    Object.assign(mockStream, { messages: { a: body as object }, clock: 600_000 });
    return { ok: false, problem: 'NETWORK_ERROR' } as never;
  });
  await press('Submit');
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
  expect(written()).toBe('');
});

test('a reaction that arrived without an answer is no failure', async () => {
  const comment = { messageType: 'comment', message: 'Here', createdAt: '2026-03-04T03:00:00Z', issueId: '1' };
  mockStream.messages = { a: comment };
  await open();
  await press('Comments');
  put.mockImplementation(async (_, body) => {
    mockStream.messages = { a: { ...comment, ...(body as object) } };
    // The reaction is stored first and the error comes after, so the put looks failed though it
    // worked.
    throw new NoAnswerError('NETWORK_ERROR');
  });
  const fail = jest.fn();
  const stop = onMutationFailure(fail);
  await press('React');
  await press('👍');
  stop();
  expect(put).toHaveBeenCalledTimes(1);
  expect(fail).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: /^👍 1/ })).toBeOnTheScreen();
});

test('reactions come as a list, a list with gaps or a record, and all of them count', async () => {
  const [bo, cem] = ['bo', 'cem'].map((userID) => ({ userID, userName: userID }));
  // The same kind of data in three forms: a record with the keys 1 and 4, a list with a gap, and
  // an empty list. updatedAt lies among them and is no reaction.
  const reactions = { like: { 1: bo, 4: cem }, fire: [null, bo], clap: [], updatedAt: '2026-03-04T03:00:00Z' };
  const comment = { messageType: 'comment', message: 'Here', createdAt: '2026-03-04T03:00:00Z', issueId: '1' };
  mockStream.messages = { a: { ...comment, reactions } };
  await open();
  await press('Comments');
  expect(screen.getByRole('button', { name: /^🔥 1/ })).toBeOnTheScreen();
  await press(/^👍 2/);
  // Two stored likes and the one of ana make three, now as a plain list. The gap in fire is gone
  // too, while the other entries come back unchanged.
  const like = [bo, cem, { userID: 'ana', userName: 'Ana' }];
  expect(put.mock.calls[0]![1]).toMatchObject({ reactions: { ...reactions, like, fire: [bo] } });
});

test('a colleague without a name is mentioned by address, or not at all', async () => {
  get.mockImplementation(async (path) =>
    ok(path.includes('/issues/') ? issue : [{ userID: 'bo', email: 'bo@demo.test' }, { userID: 'cem' }]),
  );
  await write('@');
  // changeText doesn't move the caret, so it is placed by hand at 1, right behind the '@'.
  fireEvent(field(), 'selectionChange', { nativeEvent: { selection: { start: 1, end: 1 } } });
  await wait();
  expect(screen.getByText('bo@demo.test')).toBeOnTheScreen();
});

test('after a restart, a comment that had arrived is known', async () => {
  await write('The gate');
  loseReply();
  await press('Submit');
  screen.unmount();
  // Unmounting and emptying the query cache stand for a restart. The signed-in user was in that
  // cache and has to be put back.
  queryClient.clear();
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), ana);
  mockStream.isAway = false;
  await open();
  await press('Comments');
  // The button's label is the same with or without a draft; its text shows the placeholder only if
  // the draft is empty.
  expect(screen.getByRole('button', { name: 'Add a comment...' })).toHaveTextContent('Add a comment...');
  expect(post).toHaveBeenCalledTimes(1);
});

test('a comment bears the time of the server, and what is typed while it is on its way stays', async () => {
  mockStream.clock = 600_000;
  await write('Yes');
  let arrive: () => void = () => undefined;
  // The post stays pending until arrive is called, which leaves time to type while the comment is
  // on its way.
  post.mockImplementationOnce(() => new Promise((resolve) => (arrive = () => resolve(ok()))));
  await press('Submit');
  fireEvent.changeText(field(), 'Yes, tomorrow');
  arrive();
  await wait();
  const { createdAt } = post.mock.calls[0]![1] as { createdAt: string };
  // The offset is 600,000 ms; the limit is 10,000 lower because faked time goes on after the
  // comment was made.
  expect(Date.parse(createdAt) - Date.now()).toBeGreaterThan(590_000);
  // 'Yes' was sent, so of 'Yes, tomorrow' the part after it remains.
  expect(written()).toBe(', tomorrow');
});

test('a comment whose answer got lost is posted once, and whom it mentions joins those who are members now', async () => {
  await write('x');
  // As a picked name stands in the text.
  fireEvent.changeText(field(), 'Thanks @[Bo](bo)');
  await wait();
  // Each post fails, not just the first, so a second attempt would show up in the count below.
  post.mockRejectedValue(new Error('No answer'));
  await press('Submit');
  expect(screen.getByRole('button', { name: 'Submit' })).toBeEnabled();

  const [, sent] = post.mock.calls[0]!;
  expect(sent).toMatchObject({ message: 'Thanks @Bo', createdBy: 'ana', issueId: '1' });
  await tell({ a: sent as object });
  expect(post).toHaveBeenCalledTimes(1);
  // Matching against a list of one also checks that there was exactly one put. It adds bo to ana
  // and cem, the members that the mocked issue has.
  expect(put.mock.calls.map(([, body]) => body)).toMatchObject([{ members: { ana: true, cem: true, bo: true } }]);
  expect(screen.queryByRole('button', { name: 'Submit' })).toBeNull();
  expect(screen.getByRole('button', { name: 'Add a comment...' })).toHaveTextContent('Add a comment...');
});

test('a comment that was begun is there again', async () => {
  await open();
  await press('Comments');
  await press('Add a comment...');
  fireEvent.changeText(field(), 'Half a thou');
  await press('Close');
  await press('All');
  // The whole tree goes, so the text can't come from component state when it is opened again.
  screen.unmount();
  await open();
  await press('Comments');
  expect(screen.getByText('Half a thou')).toBeOnTheScreen();
});
