import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';

import { changeListed, toRows } from './repository-queries';
import { type RepositoryEntity, repositoryRepository } from './repository-repository';

const file = (entityID: string, name = entityID): RepositoryEntity => ({ entityID, name, kind: 'file' });

test('folders come first, each entry once, and a day that goes on over two pages has one heading', () => {
  const flat = [
    { docs: [file('a'), file('b')], folders: [file('folder')] },
    { docs: [file('b', 'renamed'), file('c')], folders: [] },
  ];
  expect(toRows({ pages: flat, pageParams: [1, 2] })).toMatchObject([
    ...[{ entityID: 'folder' }, { entityID: 'a' }, { name: 'renamed' }, { entityID: 'c' }],
  ]);

  const grouped = [
    {
      docs: [
        { date: '2026-03-04', entities: [file('a')] },
        { date: '2026-03-03', entities: [file('b')] },
      ],
    },
    { docs: [{ date: '2026-03-03', entities: [file('c')] }] },
  ];
  expect(toRows({ pages: grouped, pageParams: [1, 2] })).toMatchObject([
    ...[{ date: '2026-03-04' }, { entityID: 'a' }, { date: '2026-03-03' }, { entityID: 'b' }, { entityID: 'c' }],
  ]);
});

test('a change meets the entry that was sent, wherever it has moved, and an empty day has no heading', () => {
  const pages = [
    {
      docs: [
        { date: '2026-03-04', entities: [file('a')] },
        { date: '2026-03-03', entities: [file('b'), file('c')] },
      ],
    },
  ];
  const without = (id: string) => toRows(changeListed({ pages, pageParams: [1] }, id, () => undefined));
  expect(without('a')).toMatchObject([{ date: '2026-03-03' }, { entityID: 'b' }, { entityID: 'c' }]);
  expect(without('c')).toMatchObject([
    { date: '2026-03-04' },
    { entityID: 'a' },
    { date: '2026-03-03' },
    { entityID: 'b' },
  ]);
});

test('an account is made only after a refusal, and once', async () => {
  const get = jest.spyOn(apiClient.client, 'get');
  const post = jest.spyOn(apiClient.client, 'post').mockResolvedValue({ ok: true, data: {} } as never);
  const query = { list: 'myFiles', page: 1, sortBy: 'name', sortType: 'asc' } as const;

  get.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await expect(repositoryRepository.getRepositoryItems(query)).rejects.toThrow(NoAnswerError);
  expect(post).not.toHaveBeenCalled();

  const refused = { ok: false, problem: 'CLIENT_ERROR', data: { message: 'No account' } } as never;
  get.mockResolvedValueOnce(refused).mockResolvedValueOnce({ ok: true, data: { data: { page: 1 } } } as never);
  expect(await repositoryRepository.getRepositoryItems(query)).toEqual({ page: 1 });
  expect(post).toHaveBeenCalledTimes(1);
});
