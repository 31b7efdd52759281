import { type FullMetadata, uploadBytesResumable } from 'firebase/storage';

import { files } from '@/platform/files';

import { putInStorage } from './cloud-storage';

jest.mock('firebase/storage', () => ({
  ref: (_storage: object, fullPath: string) => ({ fullPath }),
  uploadBytesResumable: jest.fn(),
}));
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: { getStorage: async () => ({}) } }));

const path = 'report/org/site/photo/1/Q001.jpg';

test.each<[string, Partial<FullMetadata>, boolean]>([
  ['a record of the file', { fullPath: path, size: 7 }, true],
  ['one without its size', { fullPath: path }, true],
  ['one of half the file', { fullPath: path, size: 3 }, false],
  ['what somebody else on the way says', {}, false],
])('of a file that was sent, %s is there: %j', async (_, metadata, hasArrived) => {
  jest.spyOn(files, 'lend').mockImplementation((_path, read) => read(new Blob(['content'])));
  const upload = Object.assign(Promise.resolve({ metadata, totalBytes: 7 }), { on: jest.fn() });
  jest.mocked(uploadBytesResumable).mockReturnValue(upload as never);
  const sent = putInStorage('site/1/Q001.jpg', path).then(
    () => true,
    () => false,
  );
  expect(await sent).toBe(hasArrived);
});
