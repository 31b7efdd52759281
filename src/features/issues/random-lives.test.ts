/*
 * Plays random lives of somebody who comments, takes photos and adds issues while the line fails
 * and the app ends, and checks what has reached the server. Server and the mocked database stand
 * for the other side and last for a whole life, while the app is started again after each end.
 * live draws fifteen steps with time passing between them, then ends the trouble, sends what is
 * left and compares what arrived with its own records of what was done.
 */
import { type Issue } from '@/domain/issue';
import { type IssueMessage } from '@/domain/issue-message';
import { type ApiRequest } from '@/services/api/send-request';
import { type AuthedUser } from '@/services/users/authed-user';
import { MortalPhone } from '@/testing/mortal-phone';
import { type Life, testLives } from '@/testing/random-lives';

jest.mock('@/platform/secure-store');
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: { getDatabase: async () => ({}) } }));

/** The live database. */
const mockDatabase = { messages: [] as IssueMessage[], clock: 0, isThere: () => true };
// Jest lifts this call above the imports and lets its factory use only those variables of this
// module whose names begin with mock, so mockDatabase and mockPhone must keep that prefix.
jest.mock('firebase/database', () => {
  const ask = async <Answer>(answer: () => Answer) => {
    // Asked once, when the call begins: with a line the answer comes after 100 ms, without one the
    // call fails after 10 seconds. The answer is worked out after the wait, so it includes
    // messages that came in meanwhile.
    const isThere = mockDatabase.isThere();
    await new Promise((resolve) => setTimeout(resolve, isThere ? 100 : 10_000));
    if (!isThere) throw new Error('No line');
    return answer();
  };
  return {
    ref: (_: unknown, path: string) => path,
    // Gives all messages whatever the path. Their index serves as the key and stays the same, as
    // messages are only appended within a life.
    get: () =>
      ask(() => ({
        forEach: (each: (child: object) => void) =>
          mockDatabase.messages.forEach((message, key) => each({ key: String(key), val: () => message })),
      })),
    onValue: (_: unknown, notify: (value: object) => void, onError: (error: Error) => void) =>
      void ask(() => notify({ val: () => mockDatabase.clock })).catch(onError),
  };
});

/** What the phone's gallery and its pictures give. */
const mockPhone = { picked: '', read: (path: string) => path };
jest.mock('@/platform/file-pickers', () => ({
  filePickers: { pickMedia: async () => [{ uri: mockPhone.picked, name: mockPhone.picked, isImage: true }] },
}));
jest.mock('@/platform/pictures', () => ({
  pictures: {
    resize: async (path: string) => {
      // Takes time, so that an end of the app can fall between taking a photo and having it
      // stored.
      await new Promise((resolve) => setTimeout(resolve, 200));
      return mockPhone.read(path);
    },
  },
}));

const ana = { userID: 'ana', displayName: 'Ana', organizationID: 'demo' } as AuthedUser;
const issue = { issueID: '1', severity: 'red', status: 'open' } as Issue;
/**
 * The names of the two drafts; texts and upload lists are both looked up by them.
 */
const [comment, form] = ['comment/1', 'new-issue'];

type NewIssue = { questionText: string; attachments: string[] };

/** Knows no request ids, but for files: nobody can look for them. */
class Server {
  readonly issues: (NewIssue & { createdAt: string })[] = [];
  /** Their names, by their keys. */
  readonly files = new Map<string, string>();
  /**
   * The server's clock is the phone's plus the offset that onValue tells the app. With 90_000 it
   * is a minute and a half ahead.
   */
  private readonly now = () => new Date(Date.now() + mockDatabase.clock).toISOString();

  serve = ({ method, url, data, headers }: ApiRequest): unknown => {
    // A file is kept under its request id, which is also the reference key in the answer. Sent
    // again with the same id, it replaces itself and the map doesn't grow.
    if (data instanceof FormData) {
      const referenceKey = String(headers?.['X-Request-ID']);
      this.files.set(referenceKey, (data.get('file') as File).name);
      return { data: { attachment: { referenceKey } } };
    }
    // Comments go to the database, any other POST makes a new issue, and what remains is taken as
    // a search for issues by their time. Nothing here drops a repeated one, so a second request
    // shows up as a duplicate at the end.
    if (url.includes('issueMessages/create')) mockDatabase.messages.push(data as IssueMessage);
    else if (method === 'POST') this.issues.push({ ...(data as NewIssue), createdAt: this.now() });
    else {
      const query = new URL(url, 'http://server').searchParams;
      const [from, to] = ['startDate', 'endDate'].map((edge) => query.get(`createdAt[${edge}]`)!);
      // Both edges belong to the range. createdAt comes from toISOString, so the order of the
      // texts is the order in time if the edges have the same form.
      const found = this.issues.filter(({ createdAt }) => createdAt >= from! && createdAt <= to!);
      return { data: found.map((one) => ({ ...one, createdBy: { name: 'Ana' } })) };
    }
    return {};
  };
}

/**
 * Imports the app when called and not at the top, so that phone.start decides when its modules
 * load.
 */
async function loadApp() {
  const { drafts } = await import('@/services/session/drafts');
  const { postComment, findPostedComment, isEmpty } = await import('./activity/post-comment');
  const { changeCommentDraft, getCommentDraft } = await import('./activity/comment-draft');
  const { addIssue } = await import('./create/add-issue');
  const { toServerTime } = await import('@/services/firebase/server-time');
  const { arrivalNote } = await import('@/services/files/arrival-note');
  const { pickImages, storeCapture } = await import('@/services/files/attachment-intake');
  const { getReferenceKeys, getUploadFolder, getUploadList } = await import('@/services/files/upload-list');
  return {
    arrivalNote,
    pickImages,
    storeCapture,
    getReferenceKeys,
    getUploadFolder,
    getUploadList,
    drafts,
    postComment,
    findPostedComment,
    isEmpty,
    changeCommentDraft,
    getCommentDraft,
    addIssue,
    toServerTime,
  };
}

async function live(life: Life) {
  const { choose } = life;
  const server = new Server();
  const phone = new MortalPhone(life, server.serve);
  // The mocks are shared by all lives in this module, so each life has to begin by setting them
  // afresh.
  Object.assign(mockDatabase, {
    messages: [],
    clock: choose(0, 0, 90_000, -90_000),
    isThere: () => phone.isLineGood || choose(true, true, false),
  });
  mockPhone.read = (path) => String(phone.files.get(path));
  let photos = 0;
  let toldAsLost = 0;
  // Serves the first start and those after an end. The losses are added up before they are
  // forgotten, and forgotten so that the next start doesn't count them again.
  const start = async () => {
    const started = await phone.start(loadApp);
    toldAsLost += started.arrivalNote.countLost();
    started.arrivalNote.forgetLost();
    [comment, form].forEach((draft) => started.getUploadList(draft));
    return started;
  };
  let app = await start();
  // Whoever reads what others say about an issue has been told the server's time.
  const { isThere } = mockDatabase;
  // The line is held good for this one call and becomes random again after it.
  mockDatabase.isThere = () => true;
  await life.finish(app.toServerTime(''));
  mockDatabase.isThere = isThere;
  // Each word is written once, as w0, w1 and so on, so a missing, doubled or misplaced one makes
  // the posted text differ from the joined words.
  const words: string[] = [];
  let enteredAt = 0;
  /** By the forms in which they were written: after an end of the app, one may be told twice. */
  const added = new Map<number, string>();
  // The number is stored with the form's draft. A form taken up again after an end keeps it, and
  // so sets its old entry in added instead of making a second.
  let forms = 0;
  const posting = { issue, user: ana, draft: comment, onPosted: () => undefined };

  const addPhoto = async (draft: string) => {
    const uri = `photo-${(photos += 1)}.jpg`;
    enteredAt = Date.now();
    life.note(`adds ${uri} to ${draft}`);
    const list = app.getUploadList(draft);
    const place = { base: `${app.getUploadFolder()}/file`, position: 0 };
    list.expect([{ uri, kind: 'photo' }]);
    // Either the camera or the gallery. Both ways the list hears of the photo before the storing
    // and again when it is stored.
    if (choose(true, false)) {
      const stored = await app.storeCapture({ uri, kind: 'photo', capturedAt: '' }, place);
      await list.arrive(uri, { ...stored, name: uri });
    } else {
      mockPhone.picked = uri;
      await app.pickImages({
        ...place,
        limit: 1,
        onStored: (stored) => void list.arrive(uri, { ...stored, name: uri }),
      });
    }
  };
  /** Nothing can be sent before its files are at the server. */
  const finishUploads = async (draft: string) => {
    const list = app.getUploadList(draft);
    const isUnfinished = () => Object.values(list.get()).some(({ status }) => status !== 'completed');
    // Tries every file again and waits a second, until all are completed. An empty list is done at
    // once.
    while (isUnfinished()) {
      Object.keys(list.get()).forEach((id) => list.retry(id));
      await life.wait(1_000);
    }
    return Object.values(app.getReferenceKeys(list.get()));
  };

  const steps = {
    photograph: () => addPhoto(comment),
    async write() {
      const word = `w${words.length}`;
      words.push(word);
      enteredAt = Date.now();
      // trim takes off the space that an empty draft would leave in front of its first word.
      app.changeCommentDraft(comment, { text: `${app.getCommentDraft(comment).text} ${word}`.trim() });
      life.note(`wrote ${word}`);
    },
    async post() {
      if (app.isEmpty(comment)) return;
      // Photos alone are no comment.
      if (!app.getCommentDraft(comment).text) await steps.write();
      await finishUploads(comment);
      life.note('posts');
      await app.postComment(posting);
    },
    look: () => app.findPostedComment(posting),
    /** There may be a second one with the same words. */
    async add() {
      const written = app.drafts.read(form) as { number: number; questionText: string } | undefined;
      const values = written ?? {
        number: (forms += 1),
        questionText: choose('The lamp is broken', 'The door is stuck'),
      };
      // Written before any photo or request, so that after an end of the app the next add finds
      // this form and goes on with it.
      await app.drafts.write(form, values);
      if (!written && choose(true, false)) await addPhoto(form);
      const attachments = await finishUploads(form);
      const { number, questionText } = values;
      life.note(`adds "${questionText}"`);
      await app.addIssue({
        ...{ draft: form, content: { values, attachments }, reporter: 'Ana' },
        complete: () => ({ questionText, comment: '', category: 'tasks', priorityV2: 'p1', assignedTo: '' }),
      });
      // Reached only when addIssue hasn't thrown; otherwise the draft and its files stay for the
      // next try.
      app.drafts.remove(form);
      app.getUploadList(form).clear();
      added.set(number, questionText);
      life.note('told that it is added');
    },
    async end() {
      // A browser stores what was typed or taken a moment later.
      if (Date.now() < enteredAt + phone.storingTime) await life.pass(phone.storingTime);
      app = await start();
    },
  };
  // A step that fails is noted and no more, because failing belongs to such a life; the comparison
  // at the end decides.
  const press = async (step: keyof typeof steps) => {
    await life.finish<unknown>(steps[step]()).catch((error: unknown) => life.note(`${step}: ${String(error)}`));
  };

  for (let count = 0; count < 15; count += 1) {
    const step = choose<keyof typeof steps>(
      'write',
      'write',
      'photograph',
      'post',
      'post',
      'look',
      'add',
      'add',
      'end',
    );
    if (step === 'end' || choose(true, true, true, false)) await press(step);
    else {
      // Somebody goes on before the step has ended, or the app does.
      const under = press(step);
      await life.pass(10, 30, 500, 2_000);
      await press(choose('write', 'end'));
      await under;
    }
    await life.pass(3_000, 20_000, 200_000);
  }
  phone.endTrouble();
  await press('post');
  if (app.drafts.has(form)) await press('add');
  // A comment of photos alone may have no message; the empty array lets it drop out, so it leaves
  // no extra space in the joined text.
  const posted = mockDatabase.messages.flatMap(({ message }) => message || []).join(' ');
  if (posted !== words.join(' ')) life.fault(`Posted: ${posted}`);
  const there = server.issues.map(({ questionText }) => questionText);
  const told = [...added.values()];
  const sent = [...mockDatabase.messages, ...server.issues].flatMap(({ attachments = [] }) =>
    attachments.map((key) => server.files.get(String(key))),
  );
  // One that was lost with the end of the app may have reached the server before.
  const known = sent.length + toldAsLost;
  // A photo sent twice makes the set smaller than the list. With five taken, four sent and one
  // told as lost, known is 5 and nothing is wrong; had none been told as lost, 5 > 4 would be a
  // fault.
  if (new Set(sent).size < sent.length || server.files.size > known || photos > known) {
    life.fault(`Photos: ${sent.join()}; stored: ${[...server.files.values()].join()}; told as lost: ${toldAsLost}`);
  }
  // Sorted, because issues may arrive in another order than they were told. Equal texts stay in
  // both lists, so two issues with the same words have to be there twice.
  if (String(there.sort()) !== String(told.sort())) life.fault(`Issues: ${there.join()}; told: ${told.join()}`);
}

testLives('whatever happens while somebody comments and adds issues, all of it reaches the server, once', 6, live);
