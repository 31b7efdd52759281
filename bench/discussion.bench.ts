/*
 * Measures how long a new comment takes to reach somebody else's screen, and whether one more
 * comment makes the app ask for files again. A writer and a reader sign in to the app, while a
 * bare page listens to the same thread with nothing but the database client; each comment is timed
 * on both readers at once, so their ratio shows what the app adds. Afterwards the thread is filled
 * with messages, and the file requests of the reader's page are counted around one further
 * comment. The delays have to be measured first, because the filling makes the thread much longer.
 */
import { type Browser, chromium, type Page } from '@playwright/test';
import { build } from 'esbuild';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { show, typical } from './stopwatch';

const rounds = 20;
/** How many times as long as on a bare page a comment may take until it is seen. */
const limit = 1.5;
const messages = 500;
const files = 200;

const issueID = 'sample-issue-11';
const path = `issueMessage/juniper-corner/${issueID}`;

/** Listens with the app's client, and does nothing else. */
const barePage = `
  import { initializeApp } from 'firebase/app';
  import { connectAuthEmulator, getAuth, signInWithEmailAndPassword } from 'firebase/auth';
  import { connectDatabaseEmulator, getDatabase, onValue, orderByChild, query, ref } from 'firebase/database';
  const app = initializeApp({ apiKey: 'dev', projectId: 'demo' });
  const auth = getAuth(app);
  connectAuthEmulator(auth, location.origin, { disableWarnings: true });
  const database = getDatabase(app);
  connectDatabaseEmulator(database, location.hostname, Number(location.port));
  signInWithEmailAndPassword(auth, 'member@demo.test', 'demo-password').then(() =>
    onValue(query(ref(database, '${path}'), orderByChild('createdAt')), (stream) => {
      const texts = [];
      stream.forEach((child) => void texts.push(child.val().message));
      document.body.textContent = texts.join(' ');
    }),
  );
`;

/**
 * Milliseconds since 1970: the clocks of Node and of the page count from different starts, and
 * adding `timeOrigin` makes their times comparable.
 */
const now = () => performance.timeOrigin + performance.now();

/** Resolves with the time at which the page shows the text. */
const seen = (page: Page, text: string) =>
  page.evaluate(
    (wanted) =>
      new Promise<number>((resolve) => {
        const look = () => {
          if (!document.body.textContent?.includes(wanted)) return;
          observer.disconnect();
          resolve(performance.timeOrigin + performance.now());
        };
        const observer = new MutationObserver(look);
        observer.observe(document.body, { subtree: true, childList: true, characterData: true });
        // The text may be there already, and then perhaps no change would come to wake the
        // observer.
        look();
      }),
    text,
  );

async function openComments(browser: Browser, address: string, email: string) {
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
  // Named functions sent to the page can call `__name`, a helper of esbuild's that the page lacks;
  // this one returns the function as it is. It has to be there before `seen` runs.
  await page.addInitScript('globalThis.__name = (named) => named');
  // Listens before the sign-in starts, or the first request with an authorization header could
  // pass unnoticed. `fill` later sends that header with its own requests.
  const signedIn = page.waitForRequest(
    (request) => !!request.headers().authorization && request.url().includes('/v1.0/'),
  );
  await sendSignIn(page, email, address);
  const { authorization } = (await signedIn).headers();
  await page.waitForURL(/home-page/);
  await page.goto(`${address}/issues/details?issueID=${issueID}`);
  await page.getByRole('tab', { name: 'Activity' }).click();
  await page.getByRole('button', { name: 'Comments', exact: true }).click();
  return { page, authorization: authorization! };
}

const bar = (page: Page) => page.getByRole('button', { name: 'Add a comment...' });

async function measureDelay(writer: Page, readers: Page[]): Promise<number[][]> {
  const times: number[][] = readers.map(() => []);
  for (let round = 0; round < rounds; round++) {
    const text = `Round ${round}.`;
    await bar(writer).click();
    await writer.getByRole('textbox').fill(text);
    // The readers watch before the comment is sent, since a watch that began late would record its
    // own start as the arrival.
    const arrivals = readers.map((reader) => seen(reader, text));
    const submit = writer.getByRole('button', { name: 'Submit' });
    // Waits until the sheet stands still.
    await submit.hover();
    // Pressing and releasing are separate because a click happens on release: the clock starts
    // between the two, just before the browser fires it.
    await writer.mouse.down();
    const begin = now();
    await writer.mouse.up();
    (await Promise.all(arrivals)).forEach((end, place) => times[place]!.push(end - begin));
    await submit.waitFor({ state: 'detached' });
  }
  return times;
}

/** What the app sends with each comment. */
const commentFacts = {
  issueId: issueID,
  messageType: 'comment',
  createdBy: 'ayu',
  createdByName: 'Ayu Lestari',
  severity: 'red',
  status: 'open',
  entity: { actionType: 'default', payload: '' },
  notificationOptions: { trigger: false, receiver: null, defaultMessage: true },
  parentComment: '',
  parentCommentKey: '',
  parentCommentUserName: '',
};

/** Fills the issue's messages: the newest ones have a file each. */
async function fill(address: string, headers: { authorization: string }): Promise<void> {
  for (let index = 0; index < messages; index++) {
    const attachments: string[] = [];
    // With 500 messages and 200 files, indexes 300 to 499 get an upload first, whose reference key
    // then goes into the message.
    if (index >= messages - files) {
      const form = new FormData();
      form.append('file', new File([`${index}`], `${index}.pdf`, { type: 'application/pdf' }));
      const reply = await fetch(`${address}/v1.0/miscellaneous/upload-file/attachment`, {
        method: 'POST',
        headers,
        body: form,
      });
      attachments.push((await reply.json()).data.attachment.referenceKey);
    }
    const message = `Message ${index}.`;
    // Adding the index keeps the times rising even when two messages fall within one millisecond,
    // so the order by `createdAt` is that of the numbers.
    const createdAt = new Date(Date.now() + index).toISOString();
    const body = JSON.stringify({ ...commentFacts, message, createdAt, updatedAt: createdAt, attachments });
    const reply = await fetch(`${address}/v1.0/issues/issueMessages/create/v2`, { method: 'POST', headers, body });
    if (!reply.ok) throw new Error(`A message was refused: ${reply.status}`);
  }
}

runScript(async () => {
  const executablePath = await provideChromium();
  const web = await builtApp();
  const backend = await startBackend({ web, data: '.data/bench-discussion.json', fresh: true });
  const { address } = backend;
  const browser = await chromium.launch({ executablePath, args: quietly });
  const writer = await openComments(browser, address, 'auditor@demo.test');
  const reader = await openComments(browser, address, 'leader@demo.test');
  const bare = await browser.newPage();
  await bare.addInitScript('globalThis.__name = (named) => named');
  // The bundled script takes the emulators' address from `location`, so the page has to come from
  // the back end first.
  await bare.goto(`${address}/health`);
  const bundle = await build({
    stdin: { contents: barePage, resolveDir: '.' },
    bundle: true,
    write: false,
    format: 'iife',
  });
  await bare.addScriptTag({ content: bundle.outputFiles[0]!.text });
  // Seeing a message shows that the bare page has signed in and is listening; otherwise the first
  // round could include its start.
  await seen(bare, 'The night shift');

  const [inApp, onBarePage] = (await measureDelay(writer.page, [reader.page, bare])).map(typical) as [number, number];

  await fill(address, { authorization: writer.authorization });
  // Nobody learns where a file is.
  const requests: string[] = [];
  const asksForFile = /\/v0\/b\//;
  // Only notes the address and leaves the request unanswered, so none of these files arrives on
  // the page.
  await reader.page.route(asksForFile, (route) => void requests.push(route.request().url()));
  const opened = now();
  await reader.page.reload();
  await reader.page.getByRole('tab', { name: 'Activity' }).click();
  const toTexts = (await seen(reader.page, `Message ${messages - 1}.`)) - opened;
  await reader.page.waitForTimeout(1000);
  // The first requests have had a second to go out. Whatever is added from here on counts as
  // repeated, because the message to come has no file of its own.
  const before = requests.length;
  await bar(writer.page).click();
  await writer.page.getByRole('textbox').fill('One more.');
  await writer.page.getByRole('button', { name: 'Submit' }).click();
  await seen(reader.page, 'One more.');
  await reader.page.waitForTimeout(1000);
  const repeated = requests.length - before;

  await browser.close();
  await backend.stop();
  const share = inApp / onBarePage;
  console.log(`
From "Submit" until somebody else sees the comment (lower quartiles of ${rounds})
  on a bare page    ${show(onBarePage)}
  in the app        ${show(inApp)}  ${share.toFixed(2)} times as long, the limit is ${limit}
${messages} messages with ${files} files, none of which can be found
  texts shown ${show(toTexts)} after a reload
  one more message without a file asked for ${repeated} files, the limit is 0`);
  return share <= limit && repeated === 0 ? 0 : 1;
});
