import { waitFor } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { attachmentRepository } from './attachment-repository';
import { getUploadList, type ListedFile, UploadList } from './upload-list';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('./attachment-repository', () => ({ attachmentRepository: { uploadProfilePicture: jest.fn() } }));

const upload = jest.mocked(attachmentRepository.uploadProfilePicture) as unknown as jest.Mock;
const arrived = (referenceKey?: string) => ({
  ok: true,
  status: 200,
  data: { data: { attachment: { referenceKey } } },
});

/** Until it is cancelled. */
const onItsWay = (_: unknown, { signal }: { signal: AbortSignal }) =>
  new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(new Error('Cancelled'))));

beforeEach(() => upload.mockReset().mockResolvedValue(arrived('key')));

let count = 0;
async function file(name: string, size = 4): Promise<ListedFile> {
  const path = `uploads/ayu/${++count}-${name}`;
  await files.write(path, new Uint8Array(size));
  return { path, name, type: '' };
}

const statesOf = (list: UploadList) => Object.values(list.get()).map(({ file, status }) => [file.name, status]);

test('each file that is added is checked by itself, and one that is refused leaves the phone', async () => {
  upload.mockImplementation(onItsWay);
  const list = new UploadList('ayu', 'rules', { maxFiles: 3, additionalValidTypes: ['ppt'] });
  const added = [
    await file('notes.txt'),
    await file('Photo.JPG', 7_000_000),
    await file('a.pdf', 7_000_001),
    await file('plan.ppt'),
    await file('b.pdf'),
    await file('c.pdf'),
  ];
  const faults = [];
  for (const each of added) faults.push(await list.add(each));
  expect(faults).toEqual([
    'FILE_TYPE_INVALID',
    undefined,
    'FILE_SIZE_EXCEEDED',
    undefined,
    undefined,
    'FILE_COUNT_EXCEEDED',
  ]);
  await waitFor(async () =>
    expect(await Promise.all(added.map(({ path }) => files.exists(path)))).toEqual([
      ...[false, true, false, true, true, false],
    ]),
  );
  list.clear();
});

test('a failed upload is shown, goes again when asked to, and stops no other', async () => {
  const list = new UploadList('ayu', 'failures');
  upload
    .mockRejectedValueOnce(new Error('No answer'))
    .mockResolvedValueOnce({ ok: false, status: 500, data: { message: 'Full' } })
    // What has no key can't be named by anyone.
    .mockResolvedValueOnce(arrived());
  for (const name of ['a.pdf', 'b.pdf', 'c.pdf', 'd.pdf']) await list.add(await file(name));
  await waitFor(() =>
    expect(statesOf(list)).toEqual([
      ['a.pdf', 'error'],
      ['b.pdf', 'error'],
      ['c.pdf', 'error'],
      ['d.pdf', 'completed'],
    ]),
  );
  list.retry(Object.keys(list.get())[1]!);
  await waitFor(() => expect(statesOf(list)[1]).toEqual(['b.pdf', 'completed']));
  expect(upload).toHaveBeenCalledTimes(5);
});

test('a file whose reply gets lost is stored once, and is no failure', async () => {
  const stored = new Map<string, string>();
  let isLost = true;
  upload.mockImplementation(async (_, { headers = {} }: { headers?: Record<string, string> }) => {
    const requestID = headers['X-Request-ID'] ?? crypto.randomUUID();
    stored.set(requestID, stored.get(requestID) ?? `key ${stored.size}`);
    if (isLost) throw new NoAnswerError('NETWORK_ERROR');
    return arrived(stored.get(requestID));
  });
  const list = new UploadList('ayu', 'lost reply');
  await list.add(await file('a.pdf'));
  await waitFor(() => expect(statesOf(list)).toEqual([['a.pdf', 'error']]));
  isLost = false;
  list.retry(Object.keys(list.get())[0]!);
  await waitFor(() => expect(statesOf(list)).toEqual([['a.pdf', 'completed']]));

  upload.mockImplementationOnce(async (...call) => {
    await upload.getMockImplementation()!(...call);
    throw new NoAnswerError('NETWORK_ERROR');
  });
  await list.add(await file('b.pdf'));
  await waitFor(() => expect(statesOf(list)[1]).toEqual(['b.pdf', 'completed']));
  expect(stored.size).toBe(2);
});

test('a file that is deleted on its way never comes back', async () => {
  const list = new UploadList('ayu', 'deleted');
  let arrive = (_: unknown) => {};
  upload.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  const [gone, kept] = [await file('gone.pdf'), await file('kept.pdf')];
  void list.add(gone);
  await waitFor(() => expect(upload).toHaveBeenCalledTimes(1));
  const [, { signal }] = upload.mock.calls[0];
  void list.add(kept);
  list.delete(Object.keys(list.get())[0]!);
  expect(signal.aborted).toBe(true);
  arrive(arrived('late'));
  await waitFor(() => expect(statesOf(list)).toEqual([['kept.pdf', 'completed']]));
  await waitFor(async () => expect(await files.exists(gone.path)).toBe(false));
});

test('a photo is on the list before it is made smaller, so that a restart loses nothing', async () => {
  let end = (_: Error) => {};
  const resize = jest.spyOn(pictures, 'resize').mockReturnValueOnce(new Promise((_, reject) => (end = reject)));
  const before = new UploadList('ayu', 'photos');
  const original = await file('1.original.heic', 9_000_000);
  expect(await before.add({ ...original, name: '1.jpg' })).toBeUndefined();
  await waitFor(() => expect(resize).toHaveBeenCalled());

  await files.write('small.jpg', 'small');
  resize.mockResolvedValue(files.uri('small.jpg'));
  const after = new UploadList('ayu', 'photos');
  end(new Error('The app has ended'));
  // Until the list is stored that names the smaller copy, the next start needs the original.
  let store = () => {};
  const settled = jest.spyOn(storage, 'settled').mockReturnValue(new Promise((resolve) => (store = resolve)));
  await waitFor(() => expect(statesOf(after)).toEqual([['1.jpg', 'completed']]));
  expect(await files.exists(original.path)).toBe(true);
  settled.mockRestore();
  store();
  const [sent] = Object.values(after.get());
  expect(await files.readText(sent!.file.path)).toBe('small');
  await waitFor(async () => expect(await files.exists(original.path)).toBe(false));
  after.clear();
});

test('after a restart a draft has its files, unsent ones go now, and what no draft holds leaves the phone', async () => {
  const before = new UploadList('ayu', 'comment');
  upload.mockResolvedValueOnce(arrived('first')).mockImplementationOnce(onItsWay);
  await before.add(await file('a.pdf'));
  await before.add(await file('b.pdf'));
  await waitFor(() => expect(statesOf(before)[0]).toEqual(['a.pdf', 'completed']));
  const forgotten = await file('forgotten.jpg');
  const strangers = 'uploads/budi/1.jpg';
  await files.write(strangers, '');

  lastSignedInUser.set('ayu');
  const after = getUploadList('comment');
  await waitFor(() =>
    expect(Object.values(after.get())).toMatchObject([
      { status: 'completed', uploadedFile: { referenceKey: 'first' } },
      { status: 'completed', uploadedFile: { referenceKey: 'key' } },
    ]),
  );
  await waitFor(async () => expect(await files.exists(forgotten.path)).toBe(false));
  expect(await files.exists(strangers)).toBe(true);
  expect(getUploadList('comment')).toBe(after);

  after.clear();
  before.clear();
  expect(new UploadList('ayu', 'comment').get()).toEqual({});
});
