import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { lastSignedInUser } from '@/services/session/personal-data';

import { createFolder } from './new-folder';

jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));

test('a folder whose reply got lost is made once, and is no failure', async () => {
  lastSignedInUser.set('ana');
  const post = jest.spyOn(apiClient.client, 'post');
  const get = jest.spyOn(apiClient.client, 'get');
  // Nobody has told the server's time yet, and this phone is ahead of it.
  const before = (ms: number) => new Date(Date.now() - ms).toISOString();
  const folder = { entityID: 'new', name: 'Repairs', kind: 'folder', updatedAt: before(10_000) };
  const older = { ...folder, entityID: 'old', updatedAt: before(90_000) };
  const list = { ok: true, data: { data: { folders: [folder, older] } } } as never;
  const noAnswer = new NoAnswerError('NETWORK_ERROR');

  post.mockReset().mockRejectedValueOnce(noAnswer);
  get.mockReset().mockResolvedValueOnce(list);
  expect(await createFolder('Repairs', '')).toEqual([folder]);

  // Nobody can tell at first.
  post.mockRejectedValueOnce(noAnswer);
  get.mockRejectedValueOnce(noAnswer).mockResolvedValueOnce(list);
  await expect(createFolder('Repairs', '')).rejects.toThrow(noAnswer);
  expect(await createFolder('Repairs', '')).toEqual([folder]);
  expect(post).toHaveBeenCalledTimes(2);
});
