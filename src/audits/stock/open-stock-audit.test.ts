import { withFinal } from '@/domain/stock-counts';
import { type SKUReport } from '@/domain/stock-report';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import * as uploads from '@/services/files/upload-attachment';
import { authStateRepository } from '@/services/session/auth-state';
import { forgetPersonalData, lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { inventoryRepository } from './inventory-repository';
import { fetchStockReport, type OpenStockAudit, openStockAudit, resetStockReport } from './open-stock-audit';
import { StockWork } from './stock-work';

jest.mock('@/platform/secure-store');

let onServer: SKUReport;
let letGo: () => void;

const pieces = () => storage.keys().filter((name) => name.startsWith('stock-audits/'));
const finals = ({ skuDetails = [] }: { skuDetails?: SKUReport['skuDetails'] }) => skuDetails.map(({ final }) => final);
const count = (audit: OpenStockAudit, place: number, final?: number) =>
  audit.changeProduct(place, (entry) => withFinal(entry, final));
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);

const saveOnServer = async (_: string, { skuDetails }: Pick<SKUReport, 'skuDetails'>) => {
  onServer = JSON.parse(JSON.stringify({ ...onServer, skuDetails, updatedAt: new Date() }));
};
/** By another phone. */
const countElsewhere = (place: number, entered: object) =>
  saveOnServer('', {
    skuDetails: onServer.skuDetails!.map((one, at) => (at === place ? { ...one, ...entered } : one)),
  });

/** As "Continue" and the audit's screen do. */
async function open() {
  const audit = openStockAudit(await fetchStockReport('one'));
  letGo = audit.hold();
  return audit;
}

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers();
  storage.clear();
  authStateRepository.setStatus('authenticated');
  lastSignedInUser.set('ana');
  const product = { name: 'Milk', count: 9, threshold: 5 };
  onServer = {
    reportID: 'one',
    siteID: 'shop',
    scheduleID: 'daily',
    scheduleType: 'opname',
    skuDetails: ['a', 'b', 'c'].map((ID) => ({ ...product, ID, ...{ batch: 7 } })),
  };
  jest.spyOn(inventoryRepository, 'fetchSKUReport').mockImplementation(async () => onServer);
  jest.spyOn(inventoryRepository, 'updateSKUReport').mockImplementation(saveOnServer);
});

afterEach(async () => {
  letGo();
  await jest.runAllTimersAsync();
});

test('a count is on the phone half a second later, and there again after a restart', async () => {
  onServer.skuDetails![2]!.final = 3;
  const audit = await open();
  count(audit, 0, 0);
  count(audit, 2, undefined);
  expect(rootStateStore.get(audit.filledAtom)).toBe(1);
  await pass(500);
  letGo();
  await pass(0);
  onServer.skuDetails![1]!.final = 8;
  const reopened = await open();
  expect(reopened).not.toBe(audit);
  expect(finals(reopened.form.getValues())).toEqual([0, 8, undefined]);
  expect(rootStateStore.get(reopened.filledAtom)).toBe(2);
});

test('a save takes what it holds off the phone, and nothing that was counted meanwhile', async () => {
  const audit = await open();
  count(audit, 0, 1);
  const update = jest.spyOn(inventoryRepository, 'updateSKUReport');
  let arrive = () => undefined as void;
  update.mockImplementationOnce(async (...save) => {
    await new Promise<void>((resolve) => (arrive = resolve));
    await saveOnServer(...save);
  });
  const first = audit.save();
  await pass(0);
  count(audit, 1, 2);
  await pass(500);
  arrive();
  await first;
  expect([...new StockWork('one').readProducts().keys()]).toEqual(['b']);
  await Promise.all([audit.save(), audit.save()]);
  expect(pieces()).toEqual([]);
  expect(update).toHaveBeenCalledTimes(2);
  expect(finals(onServer)).toEqual([1, 2, undefined]);
  expect(onServer.skuDetails![0]).toMatchObject({ batch: 7, isLowStock: true });
  // What the server has is written no more.
  count(audit, 2, 3);
  await pass(500);
  expect(JSON.parse(storage.getString(pieces()[0]!)!).products).toMatchObject([{ ID: 'c', final: 3 }]);
});

test('a save that was answered by a page of the network leaves everything on the phone', async () => {
  jest.mocked(inventoryRepository.updateSKUReport).mockRestore();
  const page = { ok: true, problem: null, status: 200, data: '<html>Sign in to this network</html>' } as never;
  jest.spyOn(apiClient.client, 'patch').mockResolvedValue(page);
  const audit = await open();
  count(audit, 0, 1);
  await expect(audit.save()).rejects.toThrow(NoAnswerError);
  expect(pieces()).toHaveLength(1);
  expect(audit.hasUnsaved()).toBe(true);
});

test('a save whose reply got lost is no failure', async () => {
  const audit = await open();
  count(audit, 0, 1);
  jest.spyOn(inventoryRepository, 'updateSKUReport').mockImplementationOnce(async (...save) => {
    await saveOnServer(...save);
    throw new NoAnswerError('NETWORK_ERROR');
  });
  expect(await audit.save()).toBe(true);
  expect(pieces()).toEqual([]);
  expect(audit.hasUnsaved()).toBe(false);
});

test('"Continue" waits for the save that was begun on leaving', async () => {
  const audit = await open();
  count(audit, 0, 4);
  audit.saveBehind(() => undefined);
  letGo();
  expect(finals(openStockAudit(await fetchStockReport('one')).form.getValues())).toEqual([4, undefined, undefined]);
  expect(finals(onServer)).toEqual([4, undefined, undefined]);
});

test('a newer copy from the server replaces nothing that was entered here', async () => {
  const audit = await open();
  count(audit, 0, 4);
  onServer = { ...onServer, skuDetails: onServer.skuDetails!.map((entry) => ({ ...entry, final: 7 })) };
  await fetchStockReport('one');
  expect(finals(audit.form.getValues())).toEqual([4, 7, 7]);
  await audit.save();
  expect(finals(onServer)).toEqual([4, 7, 7]);
});

test('an older count replaces no newer one of another phone, and a blank one replaces none', async () => {
  const audit = await open();
  count(audit, 0, 5);
  count(audit, 1, 5);
  await pass(60_000);
  letGo();
  await pass(0);
  await countElsewhere(0, { final: 8, note: 'Two are torn' });
  await pass(60_000);
  const reopened = await open();
  expect(finals(reopened.form.getValues())).toEqual([8, 5, undefined]);

  await countElsewhere(2, { final: 9 });
  await pass(60_000);
  count(reopened, 0, 7);
  await reopened.save();
  expect(finals(onServer)).toEqual([7, 5, 9]);
  expect(onServer.skuDetails![0]!.note).toBe('Two are torn');
  expect(finals(reopened.form.getValues())).toEqual([7, 5, 9]);
});

test("a save of this phone that arrives late, without an answer, is nobody else's", async () => {
  const audit = await open();
  count(audit, 0, 5);
  jest.spyOn(inventoryRepository, 'updateSKUReport').mockImplementationOnce(async (...save) => {
    count(audit, 0, 6);
    await pass(60_000);
    await saveOnServer(...save);
    throw new NoAnswerError('TIMEOUT_ERROR');
  });
  await expect(audit.save()).rejects.toThrow(NoAnswerError);
  letGo();
  await pass(0);
  expect(finals(onServer)).toEqual([5, undefined, undefined]);
  expect(finals((await open()).form.getValues())).toEqual([6, undefined, undefined]);
});

test('photos follow the save that names them, and the server gets their keys, whatever is lost on the way', async () => {
  const [milk, tea] = ['inventory/one/milk.jpg', 'inventory/one/tea.jpg'];
  await Promise.all([files.write(milk, ''), files.write(tea, '')]);
  const lost = new NoAnswerError('NETWORK_ERROR');
  const upload = jest.spyOn(uploads, 'uploadAttachment').mockRejectedValueOnce(lost);
  upload.mockImplementation(async ({ name }) => ({ referenceKey: `key of ${name}` }));
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const photos = ({ skuDetails = [] }: Pick<SKUReport, 'skuDetails'>) =>
    skuDetails.slice(0, 2).map((one) => one.photos);

  const audit = await open();
  audit.setFiles(0, 'photos', [milk]);
  audit.setFiles(1, 'photos', [tea]);
  // The save that names the first key doesn't arrive.
  const update = jest.mocked(inventoryRepository.updateSKUReport);
  update.mockImplementationOnce(saveOnServer).mockRejectedValueOnce(lost);
  await audit.save();
  await pass(0);
  expect(photos(onServer)).toEqual([[milk], [tea]]);
  letGo();
  await pass(5_000);
  expect(photos(onServer)).toEqual([['key of milk.jpg'], ['key of tea.jpg']]);
  expect(upload).toHaveBeenCalledTimes(3);

  // This phone goes on showing its own, also after a restart.
  const reopened = await open();
  expect(reopened).not.toBe(audit);
  expect(photos(reopened.form.getValues())).toEqual([[milk], [tea]]);
  expect(reopened.isElsewhere(milk)).toBe(false);
  expect(reopened.hasUnsaved()).toBe(false);
});

test('a photo that was not made smaller before the app ended is so before it is sent', async () => {
  const [unsent, sent] = ['inventory/one/rice.original.jpg', 'inventory/one/salt.original.jpg'];
  await Promise.all([files.write(unsent, ''), files.write(sent, ''), files.write('small.jpg', '')]);
  jest.spyOn(pictures, 'resize').mockResolvedValue(files.uri('small.jpg'));
  const upload = jest.spyOn(uploads, 'uploadAttachment').mockResolvedValue({ referenceKey: 'key' });
  const audit = await open();
  audit.setFiles(0, 'photos', [unsent]);
  audit.setFiles(1, 'photos', [sent]);
  await audit.upload(sent);
  await pass(500);
  letGo();
  await pass(0);
  await (await open()).save();
  await pass(0);
  expect(upload.mock.calls.map(([{ path }]) => path)).toEqual([sent, 'inventory/one/rice.jpg']);
});

test('a sign-out leaves the counts to their own person', async () => {
  count(await open(), 0, 4);
  await pass(500);
  letGo();
  await pass(0);
  forgetPersonalData({ keepSession: false });
  lastSignedInUser.set('budi');
  expect(finals((await open()).form.getValues())).toEqual([undefined, undefined, undefined]);
  letGo();
  lastSignedInUser.set('ana');
  expect(finals((await open()).form.getValues())).toEqual([4, undefined, undefined]);
});

test('what the phone refused comes along the next time, and what it can no longer read blocks nothing', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const audit = await open();
  jest.spyOn(storage, 'set').mockImplementationOnce(() => {
    throw new Error('No room');
  });
  count(audit, 0, 1);
  await pass(500);
  expect(rootStateStore.get(audit.isFailingAtom)).toBe(true);
  count(audit, 1, 2);
  await pass(500);
  count(audit, 2, 3);
  await pass(500);
  storage.set(pieces().at(-1)!, '{"products":');
  letGo();
  await pass(0);
  expect(finals((await open()).form.getValues())).toEqual([1, 2, undefined]);
});

test('a count that the phone refused is not lost when an earlier write ends after that', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const audit = await open();
  count(audit, 0, 4);
  jest.spyOn(storage, 'settled').mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 300)));
  void audit.keep();
  count(audit, 0, undefined);
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  await audit.keep();
  await pass(300);
  letGo();
  await pass(0);
  refuse.mockRestore();
  expect(finals((await open()).form.getValues())[0]).toBeUndefined();
});

test('no product code leads a file out of the folder of its audit', async () => {
  onServer.skuDetails![0]!.skuID = '../CF/003';
  expect((await open()).getFileBase(0)).toBe('inventory/one/CF003');
});

describe('a reset', () => {
  const [cutOff, silence] = [new NoAnswerError('NETWORK_ERROR'), new NoAnswerError('TIMEOUT_ERROR')];
  const there = { ok: true, status: 200, data: { data: { reportID: 'one' } } };
  const gone = { ok: false, problem: 'CLIENT_ERROR', status: 404, data: {} };
  const done = { ok: true, status: 200, data: {} };

  /** Each request to reset it ends with the next of `resets`, each look at the server with the next of `looks`. */
  async function reset(resets: object[], looks: object[]) {
    const answer = (method: 'delete' | 'get', replies: object[]) =>
      jest.spyOn(apiClient.client, method).mockImplementation(async () => {
        const reply = replies.shift();
        if (!reply || reply instanceof Error) throw reply ?? new Error('Nobody expected this request');
        return reply as never;
      });
    answer('get', looks);
    answer('delete', resets);
    const audit = await open();
    count(audit, 0, 1);
    audit.form.setValue(['signatures'], [{ name: 'Ana', position: '', attachmentID: 'a.png', isSigned: true }]);
    await pass(500);
    count(audit, 1, 1);
    return resetStockReport('one').finally(() => pass(500));
  }

  test.each([
    ['its reply got lost', [cutOff], [gone]],
    ['it got lost itself', [cutOff, done], [there]],
    ['nobody answered for long', [silence], [gone]],
    ['the server answers without the report', [silence], [done]],
  ])('leaves nothing of the audit on the phone, though %s', async (_, resets, looks) => {
    const remove = jest.spyOn(files, 'remove').mockResolvedValue();
    await reset(resets, looks);
    expect(pieces()).toEqual([]);
    expect(remove).toHaveBeenCalledWith('inventory/one');
  });

  test('leaves the counts there while nobody knows whether it arrived', async () => {
    await expect(reset([cutOff, gone], [silence, silence])).rejects.toThrow(cutOff);
    expect([...new StockWork('one').readProducts().keys()]).toEqual(['a', 'b']);
  });
});
