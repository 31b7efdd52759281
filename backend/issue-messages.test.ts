/*
 * These tests start the back end on a port of its own, sign real Firebase clients in to it and
 * check what arrives over the live database. `databaseOf` makes a signed-in client, `follow`
 * listens to one issue with it, and a test then acts over HTTP and waits in `until` for the
 * messages to show the result. Nothing polls: a snapshot or a refusal from the listener wakes the
 * waiting checks. The apps are collected in one list, because they outlive the single tests and
 * are closed at the end.
 */
import { deleteApp, initializeApp, setLogLevel } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { connectDatabaseEmulator, getDatabase, onValue, orderByChild, query, ref, set } from 'firebase/database';

import { type IssueMessage } from '@/domain/issue-message';

import { type RunningServer } from './server';
import { folder, post, sendAs, start, tokenOf } from './testing';

// Refusals are wanted here.
setLogLevel('error');

const apps: ReturnType<typeof initializeApp>[] = [];
afterAll(async () => {
  // Who stays signed in keeps a timer for the next token.
  await Promise.all(apps.map((app) => signOut(getAuth(app))));
  await Promise.all(apps.map(deleteApp));
});

/** The app's own client, signed in. */
async function databaseOf(server: RunningServer, email: string) {
  // The count makes the name new, so the same person can sign in for several servers. With a name
  // already in use, Firebase would hand back the earlier app, which is bound to another server.
  const app = initializeApp({ apiKey: 'dev', projectId: 'demo' }, `${email} ${apps.length}`);
  apps.push(app);
  const auth = getAuth(app);
  connectAuthEmulator(auth, server.url, { disableWarnings: true });
  await signInWithEmailAndPassword(auth, email, 'demo-password');
  const database = getDatabase(app);
  // The database client wants host and port apart. It uses the port of the HTTP server, as one
  // server answers for both.
  connectDatabaseEmulator(database, '127.0.0.1', Number(new URL(server.url).port));
  return database;
}

const pathOf = (issueID: string, organizationID = 'juniper-corner') => `issueMessage/${organizationID}/${issueID}`;

/** Follows the messages of an issue. `until` waits until they are as told, and gives them in their order. */
async function follow(server: RunningServer, email: string, issueID: string) {
  let messages: (IssueMessage & { key: string })[] = [];
  let error: Error | undefined;
  // Holds one check for each `until` that is still waiting. A check removes itself when it is
  // fulfilled, which a Set allows in the middle of `forEach`.
  const waiting = new Set<() => void>();
  const changed = () => waiting.forEach((check) => check());
  // Children with the same `createdAt` come in the order of their keys, which is what the keys of
  // the back end are made for.
  const place = query(ref(await databaseOf(server, email), pathOf(issueID)), orderByChild('createdAt'));
  const listen = () =>
    onValue(
      place,
      (snapshot) => {
        // A snapshot holds the whole list, so it is built anew. Since this is a new array, what an
        // earlier `until` resolved with stays as it was.
        messages = [];
        // `snapshot.forEach` keeps the order of the query; the object from `val()` on the whole
        // snapshot would not promise it. `void` matters too, because a callback that returns true
        // ends the loop.
        snapshot.forEach((child) => void messages.push({ key: child.key, ...child.val() }));
        changed();
      },
      (reason) => {
        // The error is kept even if a later `listen` succeeds, so a check after that should look
        // at the messages and not at the error.
        error = reason;
        changed();
      },
    );
  listen();
  return {
    listen,
    // Has no time limit of its own: if the condition never comes true, the test runs into its
    // timeout.
    until: (isTrue: (seen: typeof messages, error?: Error) => unknown) =>
      new Promise<typeof messages>((resolve) => {
        const check = () => {
          if (!isTrue(messages, error)) return;
          waiting.delete(check);
          resolve(messages);
        };
        waiting.add(check);
        // What is waited for may be there already. Without this first check, the promise would
        // hang until some later change.
        check();
      }),
  };
}

const says = (text: string) => (messages: IssueMessage[]) => messages.some(({ message }) => message === text);
/**
 * Builds the body that a phone would send. `more` comes last and so replaces any of the fields, as
 * the attachments do below.
 */
const comment = (issueId: string, message: string, more?: object) => ({
  issueId,
  message,
  messageType: 'comment',
  createdAt: new Date().toISOString(),
  updatedAt: new Date().toISOString(),
  // The back end knows better.
  createdBy: 'bram',
  createdByName: 'Bram',
  severity: 'red',
  status: 'resolved',
  entity: { actionType: 'default', payload: '' },
  notificationOptions: { trigger: true, receiver: null, defaultMessage: true },
  attachments: [],
  parentComment: '',
  parentCommentKey: '',
  parentCommentUserName: '',
  ...more,
});
const create = '/issues/issueMessages/create/v2';
const issueID = 'sample-issue-13';

test('colleagues see at once what is said and done; nobody else does, and nobody writes past the back end', async () => {
  const server = await start();
  const reader = await follow(server, 'leader@demo.test', issueID);
  // The sample issue has one message from the start. It has to be seen first, and it is why a new
  // message is found at index 1 below.
  await reader.until((messages) => messages.length === 1);

  const form = new FormData();
  form.append('file', new File(['fake'], 'cup/1.jpg', { type: 'image/jpeg' }));
  const headers = { Authorization: await tokenOf(server, 'ayu') };
  const upload = { method: 'POST', body: form, headers };
  const uploaded = await (await fetch(`${server.url}/v1.0/miscellaneous/upload-file/attachment`, upload)).json();
  const attachments = [uploaded.data.attachment.referenceKey];
  await sendAs(server, 'ayu', 'POST', create, comment(issueID, 'Look', { attachments }));
  const [, said] = await reader.until(says('Look'));
  // The body claimed Bram, red and resolved; the stored message has Ayu, yellow and open, taken
  // from her account and the issue. The attachment went in as a reference key and comes out as a
  // path, with the slash of `cup/1.jpg` replaced.
  expect(said).toMatchObject({
    createdBy: 'ayu',
    createdByName: 'Ayu Lestari',
    status: 'open',
    severity: 'yellow',
    attachments: [`issue/juniper-corner/${issueID}/photo/${attachments[0]}/cup_1.jpg`],
  });
  await expect(sendAs(server, 'bram', 'POST', create, comment(issueID, 'Mine', { attachments }))).rejects.toThrow(
    '400',
  );

  const change = {
    issueID,
    type: 'report',
    version: 'v2',
    triggerNotification: true,
    status: 'in-progress',
    severity: 'red',
    members: { ayu: true, bram: true },
    dueDate: '2030-03-31T02:53:00Z',
  };
  await sendAs(server, 'ayu', 'PUT', '/issues/issues/update', change);
  // The four are the first message, 'Look', and two from this single update: the status has a
  // message of its own, and the other changes share one.
  const history = (await reader.until((messages) => messages.length === 4)).slice(2);
  expect(history).toMatchObject([
    { messageType: 'status', entity: { payload: ['open', 'in-progress'] } },
    // By the clock of the organisation.
    { message: expect.stringMatching(/from yellow to red. Added Bram Wijaya .* due date to 31 Mar 2030, 09:53\.$/) },
  ]);

  const stranger = await follow(server, 'nils@harbour.test', issueID);
  await stranger.until((_, error) => error?.message.includes('permission_denied'));
  // The auditor may read this issue, as the last of the live tests shows, so it is the writing
  // alone that is refused here.
  const place = ref(await databaseOf(server, 'auditor@demo.test'), `${pathOf(issueID)}/mine`);
  await expect(set(place, { message: 'Past the back end' })).rejects.toThrow('PERMISSION_DENIED');
});

test('two who react at the same moment both stay, and nobody reacts for another', async () => {
  const server = await start();
  await sendAs(server, 'ayu', 'POST', create, comment(issueID, 'Done'));
  const reader = await follow(server, 'leader@demo.test', issueID);
  const messageKey = (await reader.until(says('Done')))[1]!.key;
  // Sends the whole list as this person sees it. The names are mere IDs, so the display names
  // expected below must come from the back end.
  const react = (userID: string, like: string[]) =>
    sendAs(server, userID, 'PUT', '/issues/issueMessages/update', {
      issueId: issueID,
      messageKey,
      reactions: { like: like.map((id) => ({ userID: id, userName: id })) },
    });
  // Either may come first.
  const likedBy = (names: string[]) =>
    reader.until(
      (messages) => `${messages[1]?.reactions?.like?.map(({ userName }) => userName).sort()}` === `${names}`,
    );

  // Neither list has the other person in it, yet both reactions must stay. Citra, whom Bram names,
  // must not appear.
  await Promise.all([react('ayu', ['ayu']), react('bram', ['bram', 'citra'])]);
  await likedBy(['Ayu Lestari', 'Bram Wijaya']);
  await react('ayu', []);
  await likedBy(['Bram Wijaya']);
});

test('a client comes back after a restart and a broken line; a refused one when it listens again', async () => {
  const dataFile = `${folder}/restarted.json`;
  const first = await start({ dataFile });
  const port = Number(new URL(first.url).port);
  const reader = await follow(first, 'leader@demo.test', issueID);
  await reader.until((messages) => messages.length === 1);
  await first.close();
  // The same file brings the messages back, and the same port lets the client reconnect by itself
  // to the address it knows.
  const server = await start({ dataFile, port });
  await sendAs(server, 'ayu', 'POST', create, comment(issueID, 'After the restart'));
  await reader.until(says('After the restart'));

  await post(`${server.url}/_dev/faults`, { method: 'GET', path: '/.ws', times: 1, drop: true });
  await sendAs(server, 'ayu', 'POST', create, comment(issueID, 'After the break'));
  await reader.until(says('After the break'));

  await post(`${server.url}/_dev/faults`, { method: 'LISTEN', path: '/issueMessage/*', times: 1, status: 403 });
  const refused = await follow(server, 'auditor@demo.test', issueID);
  await refused.until((_, error) => error);
  // Firebase drops a listener that was refused and doesn't try again, unlike after a lost
  // connection. The fault counts for one time, so this second attempt gets through.
  refused.listen();
  await refused.until(says('After the break'));
}, 20_000);

test('a text comes back in the language that was asked for', async () => {
  const server = await start();
  const body = { comment: 'Done', issue_message_id: 'any', target_language: 'ko' };
  expect((await sendAs(server, 'ayu', 'POST', '/vertex-ai/translation/v1', body)).data.translated_text).toBe(
    '[ko] Done',
  );
});
