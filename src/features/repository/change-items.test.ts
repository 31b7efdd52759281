/*
 * Tests how changeItems behaves when answers get lost, and how afterChange adjusts a cached list.
 * A small server is played by the server array: put changes it, get lists it one entry a page, and
 * isAway makes each lookup fail. Single calls are made to fail by queueing a one-time answer on
 * put before the call; once the queue is empty, put falls back to the normal change. The signed-in
 * user matters too, since an unsettled change is remembered for the person who made it.
 */
import { QueryObserver } from '@tanstack/react-query';

import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { afterChange, changeItems } from './change-items';
import { repositoryQueryKey } from './repository-queries';
import { type RepositoryChange, type RepositoryEntity } from './repository-repository';

const file = (entityID: string): RepositoryEntity => ({ entityID, name: entityID, kind: 'file' });
/**
 * One shared instance, so that toBe can prove that this very error reaches the caller and not a
 * new one.
 */
const noAnswer = new NoAnswerError('NETWORK_ERROR');
const ok = (data?: unknown) => ({ ok: true, data: { data } }) as never;

/** What the server lists, one entry a page. */
let server: RepositoryEntity[];
let isAway: boolean;
const put = jest.spyOn(apiClient.client, 'put');
const get = jest.spyOn(apiClient.client, 'get');

/** Knows no request ids. */
const change = async (_: string, body: unknown) => {
  const { entityIDs, operation, sharedUserIDs } = body as RepositoryChange;
  // Once an entry is trashed, the same request gets a 404. That is what a repeated request meets
  // when the first one did arrive.
  const isThere = server.some(({ entityID }) => entityIDs.includes(entityID));
  if (!isThere) {
    return { ok: false, problem: 'CLIENT_ERROR', status: 404, data: { message: 'No longer there' } } as never;
  }
  // Entries that aren't named stay as they are, sharing replaces the whole list of users, and any
  // other operation takes the entry out.
  server = server.flatMap((entity) => {
    if (!entityIDs.includes(entity.entityID)) return [entity];
    return operation === 'share' ? [{ ...entity, sharedUsers: sharedUserIDs }] : [];
  });
  return ok();
};
/**
 * The change takes effect and only its answer is lost. A plain rejection with noAnswer differs:
 * there the server stays as it was.
 */
const losingReply = async (...call: Parameters<typeof change>) => {
  await change(...call);
  throw noAnswer;
};

beforeEach(() => {
  lastSignedInUser.set('ayu');
  // Each entry fills one page, so bill stands on page 2, and a lookup that read only the first
  // page would miss it.
  [server, isAway] = [[file('plan'), file('bill')], false];
  // The reset also drops one-time answers that an earlier test may have left in the queue.
  put.mockReset().mockImplementation(change);
  get.mockReset().mockImplementation(async (path) => {
    if (isAway) throw noAnswer;
    // The host only makes the path a complete URL that can be parsed. Pages count from 1: page 2
    // gives slice(1, 2), which is bill.
    const page = Number(new URL(path, 'http://server').searchParams.get('page'));
    return ok({ docs: server.slice(page - 1, page), page, totalPages: server.length });
  });
  const queryKey = repositoryQueryKey.GET_REPOSITORY_ITEMS({ list: 'myFiles', sortBy: 'name', sortType: 'asc' });
  queryClient.setQueryData(queryKey, { pages: server.map((entity) => ({ docs: [entity] })), pageParams: [1, 2] });
  // The list is on the screen.
  new QueryObserver(queryClient, { queryKey, queryFn: () => null, staleTime: Infinity }).subscribe(() => undefined);
});

afterAll(() => queryClient.clear());

const trash = (entityID = 'bill') => changeItems({ operation: 'trash', entityIDs: [entityID] });

test('a change that arrived without an answer is no failure, and one that got lost is sent again', async () => {
  put.mockImplementationOnce(losingReply);
  await trash();
  expect(put).toHaveBeenCalledTimes(1);

  // This request never reaches the server, so plan is still listed. The server can only end up
  // empty if the change is sent again.
  put.mockRejectedValueOnce(noAnswer);
  await trash('plan');
  expect(server).toEqual([]);
});

test('what nobody could look up at first is known with the next press, and a first refusal is told', async () => {
  // With lookups failing too, nobody can tell whether bill was trashed, so the caller gets the
  // original error.
  isAway = true;
  put.mockImplementationOnce(losingReply).mockRejectedValueOnce(noAnswer);
  await expect(trash()).rejects.toBe(noAnswer);
  isAway = false;
  // For budi the 404 is an ordinary refusal, since the open question belongs to ayu. When ayu
  // presses again, the same 404 confirms the earlier change and the call succeeds.
  lastSignedInUser.set('budi');
  await expect(trash()).rejects.toThrow('No longer there');
  lastSignedInUser.set('ayu');
  await trash();

  // ayu has no unsettled change for plan, so here the 404 is told to her as well.
  server = [];
  await expect(trash('plan')).rejects.toThrow('No longer there');
});

test('a request that never arrived is a failure, also when the entry is on a later page', async () => {
  // Every attempt fails, and the lookup still finds bill on page 2, which shows that the change
  // didn't happen.
  put.mockRejectedValue(noAnswer);
  await expect(trash()).rejects.toBe(noAnswer);
});

test('who shares something changes only whom they ticked or cleared', async () => {
  server = [file('plan'), { ...file('bill'), sharedUsers: ['bram', 'eva', 'cem'] }];
  const share = (sharedUserIDs: string[], knownUserIDs?: string[]) =>
    changeItems({ operation: 'share', entityIDs: ['bill'], sharedUserIDs, knownUserIDs });
  // Compared with the known bram and eva, the person cleared eva and ticked dia. The server also
  // has cem, whom the person didn't know of, so cem stays and the result is bram, cem, dia.
  expect(await share(['bram', 'dia'], ['bram', 'eva'])).toMatchObject({ sharedUserIDs: ['bram', 'cem', 'dia'] });
  expect(put.mock.calls.map(([, body]) => body)).toEqual([
    { operation: 'share', entityIDs: ['bill'], sharedUserIDs: ['bram', 'cem', 'dia'] },
  ]);

  // Somebody waits: only the page is read on which it stands.
  expect(get).toHaveBeenCalledTimes(1);

  // Everybody else has been taken away meanwhile, and doesn't come back.
  server = [file('plan'), file('bill')];
  // bram was ticked before and after, which is no change, so only dia is added to the now empty
  // list.
  expect(await share(['bram', 'dia'], ['bram', 'eva'])).toMatchObject({ sharedUserIDs: ['dia'] });
  // Clears the recorded calls but keeps the implementation, so the last check counts only what
  // follows.
  put.mockClear();

  // Nobody is taken away while it can't be read with whom it is shared.
  isAway = true;
  await expect(share(['dia'], ['bram'])).rejects.toBe(noAnswer);
  expect(put).not.toHaveBeenCalled();
});

test('an accepted change takes out of each list only what no longer belongs there', () => {
  const entity = file('a');
  // Gives undefined when the entry leaves the list, the very same object when nothing about it
  // changes, and otherwise a copy with the new values. Hence the mix of toBe and toMatchObject.
  const listed = (change: object, query: object) =>
    afterChange(entity, { entityIDs: ['a'], ...change } as never, query as never);
  // The same move is tried on several lists: it takes the entry out of a plain myFiles, but not
  // out of a search there, the target folder or the starred list.
  const move = { operation: 'move_to', parentID: 'folder' };
  expect(listed(move, { list: 'myFiles' })).toBeUndefined();
  expect(listed(move, { list: 'myFiles', qSearch: 'a' })).toBe(entity);
  expect(listed(move, { list: 'folder', parentID: 'folder' })).toBe(entity);
  expect(listed({ operation: 'move_to', parentID: '' }, { list: 'myFiles' })).toBe(entity);
  expect(listed(move, { list: 'starred' })).toBe(entity);
  expect(listed({ operation: 'remove_starred' }, { list: 'starred' })).toBeUndefined();
  expect(listed({ operation: 'remove_starred' }, { list: 'myFiles' })).toMatchObject({ isStarred: false });
  expect(listed({ operation: 'share', sharedUserIDs: ['b'] }, { list: 'myFiles' })).toMatchObject({
    sharedUsers: ['b'],
  });
});
