import { waitFor } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { lastSignedInUser } from '@/services/session/personal-data';

import { attachmentRepository } from './attachment-repository';
import { type SendableFile } from './upload-attachment';
import { getUploadList, UploadList } from './upload-list';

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
async function file(name: string, size = 4): Promise<SendableFile> {
  const path = `uploads/ayu/${++count}-${name}`;
  await files.write(path, name);
  return { path, name, type: '', size };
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
  expect(added.map((each) => list.add(each))).toEqual([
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
  for (const name of ['a.pdf', 'b.pdf', 'c.pdf', 'd.pdf']) list.add(await file(name));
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

test('a file that is deleted on its way never comes back', async () => {
  const list = new UploadList('ayu', 'deleted');
  let arrive = (_: unknown) => {};
  upload.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  const [gone, kept] = [await file('gone.pdf'), await file('kept.pdf')];
  list.add(gone);
  await waitFor(() => expect(upload).toHaveBeenCalledTimes(1));
  const [, { signal }] = upload.mock.calls[0];
  list.add(kept);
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
  expect(before.add({ ...original, name: '1.jpg' })).toBeUndefined();
  await waitFor(() => expect(resize).toHaveBeenCalled());

  await files.write('small.jpg', 'small');
  resize.mockResolvedValue(files.uri('small.jpg'));
  const after = new UploadList('ayu', 'photos');
  end(new Error('The app has ended'));
  await waitFor(() => expect(statesOf(after)).toEqual([['1.jpg', 'completed']]));
  const [sent] = Object.values(after.get());
  expect(await files.readText(sent!.file.path)).toBe('small');
  await waitFor(async () => expect(await files.exists(original.path)).toBe(false));
  after.clear();
});

test('after a restart a draft has its files, unsent ones go now, and what no draft holds leaves the phone', async () => {
  const before = new UploadList('ayu', 'comment');
  upload.mockResolvedValueOnce(arrived('first')).mockImplementationOnce(onItsWay);
  before.add(await file('a.pdf'));
  before.add(await file('b.pdf'));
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
