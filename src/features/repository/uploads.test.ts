import { files } from '@/platform/files';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { shrinkPicked } from '@/services/files/attachment-intake';
import { sendInPieces } from '@/services/files/piece-upload';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { repositoryQueryKey } from './repository-queries';
import { type RepositoryItemsPage, repositoryRepository } from './repository-repository';
import {
  expectFiles,
  findBatchFault,
  findLostUploads,
  forgetFailedUploads,
  forgetLostUploads,
  lostUploadsAtom,
  takeIn,
  UnreadablePhotoError,
  upload,
  uploadsAtom,
} from './uploads';

jest.mock('@/services/files/attachment-intake', () => ({ shrinkPicked: jest.fn() }));
jest.mock('@/services/files/piece-upload', () => ({ sendInPieces: jest.fn() }));
jest.mock('@/services/api/persevere', () => ({ persevere: (work: () => unknown) => work() }));
jest.mock('@/services/error-reports/observability-sentry');

const send = jest.mocked(sendInPieces);
const create = jest.spyOn(repositoryRepository, 'createFile');
jest.spyOn(repositoryRepository, 'getUploadURL').mockResolvedValue('address');

const uploads = () => rootStateStore.get(uploadsAtom);

beforeEach(() => {
  lastSignedInUser.set('ayu');
  send.mockReset().mockResolvedValue();
  create.mockReset().mockImplementation(async ({ name }, entityID) => [{ entityID, name, kind: 'file' }]);
});

afterAll(() => queryClient.clear());

async function pick(name: string, parentID = '') {
  await files.write(`picked/${name}`, 'content');
  const file = { uri: files.uri(`picked/${name}`), name, isImage: false };
  const [id = ''] = expectFiles([file], parentID);
  await takeIn(file, id);
  return id;
}

test.each([
  ['eleven files', Array(11).fill({ name: 'a.pdf' }), 0, 'FILE_COUNT_EXCEEDED'],
  ['one file beside ten', [{ name: 'a.pdf' }], 10, 'FILE_COUNT_EXCEEDED'],
  ['100 MB', [{ name: 'a.pdf', size: 100_000_000 }], 0, undefined],
  ['a byte more in one of two', [{ name: 'a.pdf' }, { name: 'b.xyz', size: 100_000_001 }], 0, 'FILE_SIZE_EXCEEDED'],
  ['an unknown kind', [{ name: 'a.xyz' }], 0, 'FILE_TYPE_INVALID'],
  ['an unknown kind beside a known one', [{ name: 'a.xyz' }, { name: 'B.PPTX' }], 0, undefined],
])('%s', (_, picked, underWay, fault) => expect(findBatchFault(picked, underWay)).toBe(fault));

test.each([
  ['keeps its kind when a JPEG would be larger', 'label.png', 'a larger one', 'label.png'],
  ['becomes a JPEG, however large, when its kind is refused', 'label.webp', 'a larger one', 'label.jpg'],
  ['goes as it is when it gives no JPEG', 'label.jpg', undefined, 'label.jpg'],
  ['is refused when its kind is, and it gives no JPEG', 'label.heic', undefined, undefined],
])('a photo %s', async (_, name, jpeg, expected) => {
  await files.write('picked/photo', 'content');
  await files.write('picked/jpeg', jpeg ?? '');
  jest.mocked(shrinkPicked).mockImplementation(async () => {
    if (!jpeg) throw new Error('No picture');
    return files.uri('picked/jpeg');
  });
  const photo = { uri: files.uri('picked/photo'), name, isImage: true, size: 7 };
  const [id = ''] = expectFiles([photo], '');
  const taking = takeIn(photo, id, true);
  if (expected) await taking;
  else await expect(taking).rejects.toThrow(UnreadablePhotoError);
  expect(uploads().map(({ file }) => file.name)).toEqual(expected ? [expected] : []);
  if (expected) await upload(id);
});

test('a photo whose JPEG finds no place is not called unreadable', async () => {
  await files.write('picked/photo', 'content');
  await files.write('picked/jpeg', 'a smaller one');
  jest.mocked(shrinkPicked).mockResolvedValue(files.uri('picked/jpeg'));
  jest.spyOn(files, 'copy').mockRejectedValueOnce(new Error('No room'));
  const photo = { uri: files.uri('picked/photo'), name: 'label.webp', isImage: true, size: 7 };
  const [id = ''] = expectFiles([photo], '');
  await expect(takeIn(photo, id, true)).rejects.toThrow('No room');
  expect(uploads()).toEqual([]);
});

test('a file that has arrived stands in the list of its folder alone, and its copy has left the phone', async () => {
  const keyOf = (parentID?: string) =>
    repositoryQueryKey.GET_REPOSITORY_ITEMS({
      ...(parentID ? { list: 'folder', parentID } : { list: 'myFiles' }),
      sortBy: 'name',
      sortType: 'asc',
    });
  const page: RepositoryItemsPage = { docs: [], folders: [] };
  for (const key of [keyOf(), keyOf('menus'), keyOf('other')]) {
    queryClient.setQueryData(key, { pages: [page], pageParams: [1] });
  }
  const id = await pick('메뉴.pdf'.normalize('NFD'), 'menus');
  const { path } = uploads()[0]!.file;
  expect(await files.exists(path)).toBe(true);
  await upload(id);
  const listed = [keyOf(), keyOf('menus'), keyOf('other')].map(
    (key) => queryClient.getQueryData<{ pages: RepositoryItemsPage[] }>(key)!.pages[0]!.docs!.length,
  );
  expect(listed).toEqual([0, 1, 0]);
  expect(create.mock.calls[0]![0].name).toBe('메뉴.pdf');
  expect(uploads()).toEqual([]);
  expect(await files.exists(path)).toBe(false);
});

test('a folder is asked for again when the server has taken a file and says nothing of it', async () => {
  const queryKey = repositoryQueryKey.GET_REPOSITORY_ITEMS({ list: 'myFiles', sortBy: 'name', sortType: 'asc' });
  queryClient.setQueryData(queryKey, { pages: [{ docs: [] }], pageParams: [1] });
  create.mockResolvedValueOnce([]);
  expect(await upload(await pick('plan.pdf'))).toBe('plan.pdf');
  expect(queryClient.getQueryState(queryKey)?.isInvalidated).toBe(true);
});

test('"Retry" begins anew, but a file of which only the last answer was lost is never made twice', async () => {
  const id = await pick('plan.pdf');
  send.mockRejectedValueOnce(new Error('Refused'));
  await expect(upload(id)).rejects.toThrow('Refused');
  expect(uploads()).toMatchObject([{ hasFailed: true }]);
  expect(create).not.toHaveBeenCalled();

  create.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await expect(upload(id)).rejects.toThrow(NoAnswerError);
  await upload(id);
  expect(send).toHaveBeenCalledTimes(2);
  expect(create.mock.calls[1]![1]).toBe(create.mock.calls[0]![1]);
  expect(uploads()).toEqual([]);
});

test('what the server no longer has is sent again', async () => {
  const id = await pick('plan.pdf');
  create.mockRejectedValueOnce(new Error('Not all of this file has arrived'));
  await expect(upload(id)).rejects.toThrow('Not all');
  await upload(id);
  expect(send).toHaveBeenCalledTimes(2);
});

test('failed files leave when their folder is asked for anew, and those of others stay', async () => {
  const [here, there] = [await pick('a.pdf', 'here'), await pick('b.pdf', 'there')];
  send.mockRejectedValue(new Error('Refused'));
  await expect(upload(here)).rejects.toThrow();
  await expect(upload(there)).rejects.toThrow();
  forgetFailedUploads(({ parentID }) => parentID === 'here');
  expect(uploads()).toMatchObject([{ id: there }]);
  forgetFailedUploads(() => true);
});

test('an upload ends with the session, and nothing of it comes to the next person', async () => {
  const id = await pick('secret.pdf');
  const { path } = uploads()[0]!.file;
  send.mockImplementationOnce(
    (_address, _file, { cancelled }) =>
      new Promise((_, reject) => cancelled.addEventListener('abort', () => reject(new NoAnswerError('CANCEL_ERROR')))),
  );
  const ended = upload(id);
  await Promise.resolve();
  await Promise.resolve();
  authStateRepository.beginSession();
  resetPersonalCells();
  expect(await ended).toBeUndefined();
  expect(create).not.toHaveBeenCalled();
  expect(uploads()).toEqual([]);
  expect(await files.exists(path)).toBe(false);

  const findLost = async () => {
    await findLostUploads();
    return rootStateStore.get(lostUploadsAtom).map(({ name }) => name);
  };
  lastSignedInUser.set('bram');
  expect(await findLost()).toEqual([]);
  lastSignedInUser.set('ayu');
  expect(await findLost()).toEqual(['secret.pdf']);
  forgetLostUploads();
  expect(await findLost()).toEqual([]);
});

test('a file of which only the entry was missing when the app ended arrives at the next start', async () => {
  const id = await pick('plan.pdf', 'menus');
  create.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await expect(upload(id)).rejects.toThrow(NoAnswerError);
  resetPersonalCells();
  await findLostUploads();
  expect(rootStateStore.get(lostUploadsAtom)).toEqual([]);
  const [first, second] = create.mock.calls;
  expect(second).toEqual([expect.objectContaining({ name: 'plan.pdf' }), first![1], 'menus']);
  await findLostUploads();
  expect(create).toHaveBeenCalledTimes(2);
});
