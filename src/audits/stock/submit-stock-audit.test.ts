/*
 * Checks the path of a submission against a simulated server: unfit files stop it before anything
 * is sent, then files are uploaded, the report is read again, and the audit is posted with keys in
 * place of paths. Real files, storage and forms are used; only the upload, the post and the fetch
 * are replaced. The last group covers replies that get lost, where the phone must find out from
 * the report whether the server has the audit. The tests share `audit`, which some of them open
 * anew.
 */
import { type SKUReport } from '@/domain/stock-report';
import { files } from '@/platform/files';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import * as upload from '@/services/files/upload-attachment';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { isUnsentWork } from '@/services/stores/unsent-work';

import { InventoryRepository, inventoryRepository } from './inventory-repository';
import { type OpenStockAudit, openStockAudit } from './open-stock-audit';
import { submitStockAudit } from './submit-stock-audit';

jest.mock('@/platform/secure-store');

const folder = 'inventory/one';
/**
 * Sent in this order, as `listFiles` puts photos and videos of products before signatures. A mock
 * for one call therefore meets the shelf.
 */
const [shelf, door, clip, sign] = ['shelf.jpg', 'door.jpg', 'clip.mp4', 'sign.png'].map((name) => `${folder}/${name}`);
const product = { uom: 'box', count: 9, threshold: 5 };
const report: SKUReport = {
  reportID: 'one',
  siteID: 'shop',
  scheduleID: 'daily',
  scheduleType: 'opname',
  checkInAt: '2026-03-07T02:00:00.000Z',
  skuDetails: [
    { ...product, ID: 'a', skuID: 'A', name: 'Milk', final: 0, isLowStock: true, photos: [shelf!, door!] },
    { ...product, ID: 'b', name: 'Tea', videos: [clip!] },
  ],
  signatures: [{ name: 'Ana', position: 'Cook', attachmentID: sign!, isSigned: true }],
  emailTargets: [' owner@demo.test ', 'nobody'].map((email) => ({
    email,
    enabled: true,
    setByAdmin: true,
    status: 'unsent',
  })),
};

let audit: OpenStockAudit;
const send = jest.spyOn(upload, 'uploadAttachment');
const post = jest.spyOn(inventoryRepository, 'submitSkuReport');
const fetchReport = jest.spyOn(inventoryRepository, 'fetchSKUReport');
const submit = (isWithoutUnfit = false) => submitStockAudit(audit, { siteName: 'Sudirman', isWithoutUnfit });
const sentPaths = () => send.mock.calls.map(([{ path }]) => path);

// `clearAllMocks` forgets calls but keeps implementations, so the defaults that tests replace are
// set again here. The audit is opened last, when storage is empty and the user is known, since
// kept entries belong to a user.
beforeEach(async () => {
  jest.clearAllMocks();
  storage.clear();
  authStateRepository.setStatus('authenticated');
  lastSignedInUser.set('ana');
  // Written before each test, because a submission removes them from the phone.
  await Promise.all([shelf!, door!, clip!, sign!].map((path) => files.write(path, path)));
  send.mockImplementation(async ({ name }) => ({ referenceKey: `key of ${name}` }));
  post.mockResolvedValue({});
  fetchReport.mockResolvedValue(report);
  audit = openStockAudit(report);
});

afterEach(() => audit.end());

test('files go first, and the audit names them by their keys', async () => {
  const before = Date.now();
  send.mockImplementation(async ({ name }) => {
    // Sets the clock to one fixed moment, however many files are sent: four uploads still end at
    // ten minutes, not at forty.
    jest.setSystemTime(before + 600_000);
    return { referenceKey: `key of ${name}` };
  });
  // Only the clock is held. Real timers go on, as the asynchronous work of the submission would
  // otherwise never end.
  jest.useFakeTimers({ now: before, doNotFake: ['setTimeout', 'setImmediate', 'nextTick', 'queueMicrotask'] });
  const result = await submit();
  jest.useRealTimers();

  // `toMatchObject` still compares the lengths of lists, so the single address also proves that
  // "nobody" was dropped, and the other one trimmed.
  expect(post.mock.calls[0]![1]).toMatchObject({
    skuDetails: [
      { ID: 'a', photos: ['key of shelf.jpg', 'key of door.jpg'] },
      { ID: 'b', videos: ['key of clip.mp4'] },
    ],
    signatures: [{ name: 'Ana', attachmentID: 'key of sign.png' }],
    emailTargets: [{ email: 'owner@demo.test' }],
    checkInAt: report.checkInAt,
    // What the files took is no work at the site.
    checkOutAt: new Date(before).toISOString(),
    submittedAt: new Date(before + 600_000).toISOString(),
  });
  // The server has told nothing of it.
  const lowStockSkus = [{ skuName: 'Milk', skuID: 'A', count: 0, uom: 'box' }];
  // Milk was counted as 0, which is a count: it is the one product checked, and low. Tea has a
  // video but no count, so it isn't among them.
  expect(result).toMatchObject({
    state: 'submitted',
    payoff: { siteName: 'Sudirman', totalSkusChecked: 1, lowStockTotal: 1, lowStockSkus },
  });
  expect(await files.exists(shelf!)).toBe(false);
});

test.each([
  ['no slots', { signatures: null, selfieSignatures: null, emailTargets: null }],
  ['empty slots', { selfieSignatures: [{ title: 'Cook', attachmentID: null }], emailTargets: [{ email: null }] }],
])('the photos of products are sent though the server sends null for %s', async (_, review) => {
  const reply = { ok: true, problem: null, status: 200, data: { data: { ...report, ...review, reportID: 'two' } } };
  jest.spyOn(apiClient.client, 'get').mockResolvedValue(reply as never);
  // A new repository, since `fetchSKUReport` of the shared one is replaced by the mock. The real
  // method has to turn the server's nulls into something that the audit can work with.
  const sparse = await new InventoryRepository().fetchSKUReport('two');
  fetchReport.mockResolvedValue(sparse);
  audit = openStockAudit(sparse);
  expect(await submit()).toMatchObject({ state: 'submitted' });
  // The signature may be among the paths or not: the second case keeps it, the first has none.
  expect(sentPaths()).toEqual(expect.arrayContaining([shelf, door, clip]));
});

test('after a failed file nothing is posted, and the next press sends only the rest', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  send.mockRejectedValueOnce(new Error('Refused'));
  expect(await submit()).toEqual({ state: 'files-failed' });
  expect(post).not.toHaveBeenCalled();
  // One failure doesn't hold up the other three files; their keys are kept for the next press.
  expect(sentPaths()).toHaveLength(4);

  send.mockClear();
  post.mockRejectedValueOnce(new Error('Closed for stocktaking'));
  await expect(submit()).rejects.toThrow('Closed for stocktaking');
  expect(sentPaths()).toEqual([shelf]);
  expect(await submit()).toMatchObject({ state: 'submitted' });
  // Nothing was cleared since the press before, so the single path shows that the third press sent
  // no file at all. The failed post has cost no keys.
  expect(sentPaths()).toEqual([shelf]);
});

test('what another phone counts while the files are on their way is submitted, too', async () => {
  // The other phone's count reaches the server during the first upload, so it can be in the post
  // only if the report is fetched again after the files.
  send.mockImplementationOnce(async ({ name }) => {
    const [milk, tea] = report.skuDetails!;
    fetchReport.mockResolvedValue({ ...report, skuDetails: [milk!, { ...tea!, final: 7 }] });
    return { referenceKey: `key of ${name}` };
  });
  await submit();
  expect(post.mock.calls[0]![1].skuDetails.map(({ final }) => final)).toEqual([0, 7]);
});

test('a photo that is gone can be left out, a signature is made again', async () => {
  await Promise.all([files.remove(door!), files.remove(sign!)]);
  const missingDoor = { kind: 'photos', path: door, place: 0, reason: 'lost' };
  const missingSign = { kind: 'signatures', path: sign, place: 0, reason: 'lost' };
  expect(await submit()).toEqual({ state: 'files-unfit', unfit: [missingDoor, missingSign] });
  expect(send).not.toHaveBeenCalled();
  // The name stays, but the slot is empty and unsigned, so the person has to sign again. A lost
  // signature can't be left out like a photo, which is why the next submission lists the door
  // alone.
  expect(audit.form.getValues().signatures[0]).toMatchObject({ name: 'Ana', attachmentID: '', isSigned: false });

  const again = `${folder}/again.png`;
  await files.write(again, again);
  audit.form.setValue(['signatures', 0, 'attachmentID'], again);
  expect(await submit()).toEqual({ state: 'files-unfit', unfit: [missingDoor] });
  expect(await submit(true)).toMatchObject({ state: 'submitted' });
  expect(post.mock.calls[0]![1].skuDetails[0]!.photos).toEqual(['key of shelf.jpg']);
});

test.each([
  [413, 'files-unfit'],
  // The person may be allowed to send it soon.
  [403, 'files-failed'],
])('a photo that the server refuses with %s ends the submission as "%s"', async (status, state) => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  send.mockImplementation(async ({ path, name }) => {
    if (path === door) throw new RefusalError('Too large', true, status);
    return { referenceKey: `key of ${name}` };
  });
  // Nobody has read of it yet, so nobody can have given it up.
  expect(await submit(true)).toMatchObject({ state });
  // After a 403 the door is tried again with each press, and permission to leave out unfit files
  // changes nothing, as this one isn't unfit.
  if (state === 'files-failed') return expect(await submit(true)).toMatchObject({ state });
  expect(await submit()).toEqual({ state, unfit: [{ kind: 'photos', path: door, place: 0, reason: 'refused' }] });
  send.mockClear();
  expect(await submit(true)).toMatchObject({ state: 'submitted' });
  expect(post.mock.calls[0]![1].skuDetails[0]!.photos).toEqual(['key of shelf.jpg']);
  // The keys of the other files are kept from the first press, and a file refused for good isn't
  // offered again.
  expect(sentPaths()).toEqual([]);
});

test('photos of another phone are submitted if the server has them, and never left out unasked', async () => {
  const elsewhere = `${folder}/elsewhere.jpg`;
  const [milk, tea] = report.skuDetails!;
  // Nothing was written at `elsewhere` on this phone, so the path can only stand for a file on
  // another one.
  const shared = { ...report, skuDetails: [{ ...milk!, photos: ['its-key', elsewhere] }, tea!] };
  fetchReport.mockResolvedValue(shared);
  const unfit = [{ kind: 'photos', path: elsewhere, place: 0, reason: 'lost' }];
  expect(await submit()).toEqual({ state: 'files-unfit', unfit });
  expect(audit.isElsewhere(elsewhere)).toBe(true);

  // The other phone has uploaded its photo, and the key has replaced the path. The submission then
  // passes without permission to leave anything out.
  const arrived = { ...milk!, photos: ['its-key', 'the-other-key'] };
  fetchReport.mockResolvedValue({ ...shared, skuDetails: [arrived, tea!] });
  expect(await submit()).toMatchObject({ state: 'submitted' });
  expect(post.mock.calls[0]![1].skuDetails[0]!.photos).toEqual(['its-key', 'the-other-key']);
});

describe('after a lost reply', () => {
  const lost = new NoAnswerError('NETWORK_ERROR');
  let onServer = report;
  let failure: Error;
  const addAddress = () =>
    audit.form.setValue(['emailTargets', 2], { ...report.emailTargets![0]!, email: 'new@demo.test' });

  beforeEach(() => {
    onServer = report;
    failure = lost;
    fetchReport.mockImplementation(async () => onServer);
    // The server takes the submission and only then the call fails: the phone sees an error though
    // all has arrived. `fetchReport` reads `onServer` at each call, so it tells the truth from
    // then on.
    post.mockImplementation(async (_, submission) => {
      onServer = { ...report, ...submission, updatedAt: submission.submittedAt };
      throw failure;
    });
  });

  test('the phone reads that the audit has arrived', async () => {
    expect(await submit()).toMatchObject({ state: 'submitted', payoff: { totalSkusChecked: 1, isWithoutLast: false } });
    expect(storage.keys().filter(isUnsentWork)).toEqual([]);
  });

  test.each([
    ['no answer', lost],
    ['a server in trouble', new ServerError(504, undefined)],
  ])('with %s, what was entered since is never told as submitted, also after a restart', async (_, error) => {
    failure = error;
    // Held like a screen that is still open, so that the audit outlives the submission and can
    // take one more entry.
    const letGo = audit.hold();
    // Before the files, after them, and after the submission.
    fetchReport.mockResolvedValueOnce(report).mockResolvedValueOnce(report);
    // The question whether the submission arrived gets lost as well, so the phone can neither end
    // the audit nor call it failed.
    fetchReport.mockRejectedValueOnce(lost);
    expect(await submit()).toEqual({ state: 'unanswered' });
    addAddress();
    await audit.keep();
    letGo();
    // Lets the work that follows the last hold finish before the audit is opened again.
    await new Promise(setImmediate);
    const { form } = audit;
    audit = openStockAudit(report);
    // A different form shows that the audit was built anew from what the phone had kept, as after
    // a restart, and not found in memory.
    expect(audit.form).not.toBe(form);
    expect(await submit()).toMatchObject({ state: 'submitted', payoff: { isWithoutLast: true } });
    // The second press finds the audit submitted and doesn't post it again, so the new address
    // stays out and the payoff has to say so.
    expect(post).toHaveBeenCalledTimes(1);
  });

  test.each([200, 204])('an empty %s is none, and the phone gives nothing away for it', async (status) => {
    // Puts the real method back behind the mock, so that its own judgement of an empty reply is
    // tested.
    post.mockImplementation(InventoryRepository.prototype.submitSkuReport.bind(inventoryRepository));
    const empty = { ok: true, problem: null, status, data: '' };
    jest.spyOn(apiClient.client, 'post').mockResolvedValue(empty as never);
    // Here the report can be fetched and isn't submitted, so the error is passed on instead of the
    // state "unanswered".
    await expect(submit()).rejects.toThrow(NoAnswerError);
    expect(await files.exists(shelf!)).toBe(true);
    onServer = { ...report, submittedAt: report.checkInAt };
    expect(await submit()).toMatchObject({ state: 'submitted' });
  });

  test('a file is sent again under its id', async () => {
    send.mockRejectedValueOnce(lost);
    await submit();
    await submit();
    const ids = send.mock.calls.map(([{ requestID }]) => requestID);
    // Four files in the first press and one in the second make five calls. The fifth repeats the
    // shelf under its first id, so only four ids differ, and a server that knows the id can store
    // the file once.
    expect(ids).toHaveLength(5);
    expect(ids[4]).toBe(ids[0]);
    expect(new Set(ids).size).toBe(4);
  });
});
