import { QueryObserver } from '@tanstack/react-query';

import { DownloadError } from '@/platform/download-error';
import { downloads } from '@/platform/downloads';
import { queryClient } from '@/services/query/query-client';

import { downloadFile, findExcess, getFileName } from './item-download';
import { repositoryQueryKey } from './repository-queries';

jest.mock('@/platform/downloads', () => ({ downloads: { save: jest.fn() } }));

const save = jest.mocked(downloads.save);

test.each([
  ['../../plan.pdf', 'plan.pdf'],
  ['a\\b.pdf', 'b.pdf'],
  ['Shift plan.pdf', 'Shift plan.pdf'],
  ['..', 'file'],
  ['menus/', 'file'],
  ['Floor plan', 'Floor plan.pdf', 'application/pdf'],
  ['Plan 2.1', 'Plan 2.1', 'application/pdf'],
  ['Notes', 'Notes', 'application/x-unknown'],
])('%s is saved as %s', (name, expected, mimeType = '') => expect(getFileName({ name, mimeType })).toBe(expected));

test.each([
  ['30 of exactly 100 MB', [100_000_000, ...Array(29)], undefined],
  ['one byte more', [100_000_000, 1, undefined], 'bytes'],
  ['31 small ones', Array(31).fill(1), 'items'],
  ['a single large folder', [900_000_000], undefined],
])('of %s, the excess is %s', (_, sizes: (number | undefined)[], expected) =>
  expect(findExcess(sizes.map((size) => ({ size })))).toBe(expected),
);

test('a file whose address has ended comes from the one that the list has now, and once only', async () => {
  const entity = { entityID: 'a', name: 'a.pdf', kind: 'file' as const, signedURL: 'old' };
  const queryKey = repositoryQueryKey.GET_REPOSITORY_ITEMS({ list: 'myFiles', sortBy: 'name', sortType: 'asc' });
  const page = { docs: [{ ...entity, signedURL: 'new' }] };
  const queryFn = jest.fn(async () => ({ pages: [page], pageParams: [1] }));
  const stop = new QueryObserver(queryClient, { queryKey, queryFn }).subscribe(() => {});
  const ended = new DownloadError('refused', 'Status 403', { status: 403 });

  save.mockRejectedValueOnce(ended).mockResolvedValueOnce();
  await downloadFile(entity);
  expect(save.mock.calls.map(([{ address }]) => address)).toEqual(['old', 'new']);

  save.mockReset().mockRejectedValue(ended);
  await expect(downloadFile(entity)).rejects.toBe(ended);
  expect(save).toHaveBeenCalledTimes(2);

  // Another failure doesn't go away with another address.
  save.mockReset().mockRejectedValue(new DownloadError('network', 'No network'));
  await expect(downloadFile(entity)).rejects.toThrow('No network');
  expect(save).toHaveBeenCalledTimes(1);
  stop();
  queryClient.clear();
});
