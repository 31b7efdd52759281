import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { lastSignedInUser } from '@/services/session/personal-data';

import { createFolder } from './new-folder';

jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));

test('a folder whose reply got lost is made once, and is no failure', async () => {
  lastSignedInUser.set('ana');
  const post = jest.spyOn(apiClient.client, 'post');
  const get = jest.spyOn(apiClient.client, 'get');
  const folder = { entityID: 'new', name: 'Repairs', kind: 'folder', updatedAt: new Date().toISOString() };
  const older = { ...folder, entityID: 'old', updatedAt: new Date(Date.now() - 30_000).toISOString() };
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
