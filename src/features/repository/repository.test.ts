/*
 * Pins down the rules of the repository's list: how loaded pages become rows, how a change or
 * removal works on pages already loaded, which page is asked for next, what is sent to the server,
 * which actions an entry offers and what a link may set. Most tests call plain functions with
 * small hand-made pages. The two about requests replace get and post of the API client, so nothing
 * goes over the network.
 */
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';

import { getMenuOptions } from './item-actions';
import { readLink } from './repository-place';
import { changeListed, nextPage, toRows } from './repository-queries';
import { type RepositoryEntity, repositoryRepository } from './repository-repository';

/**
 * The name falls back to the id, so a test gives a name only where it has to tell two versions of
 * one entry apart.
 */
const file = (entityID: string, name = entityID): RepositoryEntity => ({ entityID, name, kind: 'file' });

test('folders come first, each entry once, and a day that goes on over two pages has one heading', () => {
  // Here b comes on both pages, as happens when the list shifts between two requests. The expected
  // rows hold it once, in its first place but with the name from the later page.
  const flat = [
    { docs: [file('a'), file('b')], folders: [file('folder')] },
    { docs: [file('b', 'renamed'), file('c')], folders: [] },
  ];
  expect(toRows(flat)).toMatchObject([
    ...[{ entityID: 'folder' }, { entityID: 'a' }, { name: 'renamed' }, { entityID: 'c' }],
  ]);

  // Here docs are days with entities in them. 2026-03-03 ends the first page and starts the
  // second, and still b and c have to stand under a single heading.
  const grouped = [
    {
      docs: [
        { date: '2026-03-04', entities: [file('a')] },
        { date: '2026-03-03', entities: [file('b')] },
      ],
    },
    { docs: [{ date: '2026-03-03', entities: [file('c')] }] },
  ];
  expect(toRows(grouped)).toMatchObject([
    ...[{ date: '2026-03-04' }, { entityID: 'a' }, { date: '2026-03-03' }, { entityID: 'b' }, { entityID: 'c' }],
  ]);
  // An empty heading says that the day isn't known.
  expect(toRows([...grouped, { docs: [{ entities: [file('d')] }] }]).slice(-2)).toMatchObject([
    { date: '' },
    { entityID: 'd' },
  ]);
});

test('a change meets the entry that was sent, wherever it has moved, and an empty day has no heading', () => {
  // Two days on one page: taking out a empties the first day, while taking out c leaves b in the
  // second. So both outcomes can be seen with the same pages.
  const pages = [
    {
      docs: [
        { date: '2026-03-04', entities: [file('a')] },
        { date: '2026-03-03', entities: [file('b'), file('c')] },
      ],
    },
  ];
  // A change that returns undefined takes the entry out. The result goes through toRows, because
  // it is there that a day without entries would show up as a stray heading.
  const without = (id: string) => toRows(changeListed({ pages, pageParams: [1] }, [id], () => undefined).pages);
  expect(without('a')).toMatchObject([{ date: '2026-03-03' }, { entityID: 'b' }, { entityID: 'c' }]);
  expect(without('c')).toMatchObject([
    { date: '2026-03-04' },
    { entityID: 'a' },
    { date: '2026-03-03' },
    { entityID: 'b' },
  ]);
});

test('a filter with several values repeats its name', async () => {
  const get = jest.spyOn(apiClient.client, 'get').mockResolvedValueOnce({ ok: true, data: {} } as never);
  const order = { list: 'myFiles', page: 1, sortBy: 'name', sortType: 'asc' } as const;
  // The & in the last value has to arrive as %26; unescaped it would end qUser and begin another
  // parameter.
  await repositoryRepository.getRepositoryItems({ ...order, qFileType: ['image', 'video'], qUser: ['a&b'] });
  expect(get).toHaveBeenCalledWith(
    '/v1.0/file-repo?list=myFiles&page=1&sortBy=name&sortType=asc&qFileType=image&qFileType=video&qUser=a%26b',
  );
});

test.each([403, 404, 500])('an account is made only after a refusal, with %i too, and once', async (status) => {
  const get = jest.spyOn(apiClient.client, 'get');
  // The spy may be the one from the run with another status. The reset drops the calls counted
  // there, without which the checks for none and for one could fail.
  const post = jest
    .spyOn(apiClient.client, 'post')
    .mockReset()
    .mockResolvedValue({ ok: true, data: {} } as never);
  const query = { list: 'myFiles', page: 1, sortBy: 'name', sortType: 'asc' } as const;

  // No answer at all doesn't tell whether an account exists, so the error has to reach the caller
  // without any post.
  get.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await expect(repositoryRepository.getRepositoryItems(query)).rejects.toThrow(NoAnswerError);
  expect(post).not.toHaveBeenCalled();

  const refused = { ok: false, problem: 'CLIENT_ERROR', status, data: { message: 'No account' } } as never;
  // The two answers are used up in order: the first get is refused, the post makes the account,
  // and the second get brings the page that the caller receives.
  get.mockResolvedValueOnce(refused).mockResolvedValueOnce({ ok: true, data: { data: { page: 1 } } } as never);
  expect(await repositoryRepository.getRepositoryItems(query)).toEqual({ page: 1 });
  expect(post).toHaveBeenCalledTimes(1);
});

test('after entries have left the list, it goes on with the page in which it now ends', () => {
  const page = (number: number, ids: string[]) => ({
    page: number,
    totalPages: 5,
    received: 3,
    docs: ids.map((id) => file(id)),
  });
  // Six entries at three to a page end exactly with page 2, so page 3 comes next.
  const list = { pages: [page(1, ['a', 'b', 'c']), page(2, ['d', 'e', 'f'])], pageParams: [1, 2] };
  const nextOf = ({ pages }: typeof list) => nextPage(pages.at(-1)!, pages);
  expect(nextOf(list)).toBe(3);
  // A rename keeps the count at six, so the next page must stay 3.
  const renamed = changeListed(list, ['a'], (entity) => ({ ...entity, name: 'new' }));
  expect(nextOf(renamed as typeof list)).toBe(3);
  // Without b five entries are left. On the server d has moved up to page 1 and page 2 now starts
  // with e, so going on with page 3 would skip g. Page 2 has to be asked for again.
  const shorter = changeListed(list, ['b'], () => undefined) as typeof list;
  expect(nextOf(shorter)).toBe(2);
  // That page brings what had moved up, and ends the gap.
  expect(nextOf({ ...shorter, pages: [...shorter.pages, page(2, ['e', 'f', 'g'])] })).toBe(3);
});

// What is offered depends on three things: whether it is a file or a folder, whose it is, and the
// tab in which it is listed.
test('each entry offers only what can be done with it where it is listed', () => {
  const own = file('a');
  const folder = { ...own, kind: 'folder' as const };
  const shared = { ...own, isSharedWithMe: true };
  expect(getMenuOptions(own, 'myFiles')).toEqual([
    ...['open', 'download', 'rename', 'starred', 'copy-link', 'share', 'move_to', 'trash'],
  ]);
  // A file of one's own can be moved from myFiles but not from recent. The folder below keeps
  // move_to even there, and has no open in its menu.
  expect(getMenuOptions(own, 'recent')).not.toContain('move_to');
  expect(getMenuOptions(folder, 'recent')).toEqual([
    ...['download', 'rename', 'starred', 'copy-link', 'share', 'move_to', 'trash'],
  ]);
  // An entry shared by someone else loses rename, move_to and trash. As it is starred already,
  // remove_starred takes the place of starred.
  expect(getMenuOptions({ ...shared, isStarred: true }, 'starred')).toEqual([
    ...['open', 'download', 'remove_starred', 'copy-link', 'share'],
  ]);
  // In the trash the kind no longer matters: only the way back and the final removal are left.
  expect(getMenuOptions(folder, 'trash')).toEqual(['restore', 'hard_delete']);
});

test('a link chooses a tab, a folder and filters, and nothing else in it becomes a filter', () => {
  // The tab isn't one that can be opened, and neither action nor qLocation is taken over, so
  // nothing is left of this link.
  expect(readLink({ action: 'new-folder', tab: 'folder', qLocation: 'a', qUser: '' })).toEqual({});
  // A filter given once arrives as a plain string and comes out as an array of one, so that
  // readers of the filters meet one shape. The search text stays a string.
  expect(readLink({ tab: 'search', search: 'plan', qFileType: ['image', 'video'], qUser: 'bram' })).toEqual({
    tab: 'search',
    search: 'plan',
    qFileType: ['image', 'video'],
    qUser: ['bram'],
  });
});
