import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { useAtomValue } from 'jotai';
import { type PropsWithChildren } from 'react';

import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { useAllDepartmentQuery, useOverAllDepartmentQuery } from './departments';
import { allUsersDetailsAtom, useAllUsersProvider } from './look-up-providers';
import { useAllUsersQuery, useGetIssueReviewerUsers, useOverAllUsersQuery } from './users';

jest.mock('@/platform/secure-store');

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>{children}</RootStoreProvider>
  </QueryClientProvider>
);

const ok = (body: unknown) => ({ ok: true, problem: null, status: 200, data: body }) as never;
const get = jest.spyOn(apiClient.client, 'get');

beforeEach(() => get.mockReset());
afterEach(() => queryClient.clear());

test('the lists that data visibility limits stay apart from the whole ones', async () => {
  get.mockImplementation(async (_path, query) => ok({ data: query ? ['mine', 'theirs'] : ['mine'] }));
  const { result, unmount } = renderHook(
    () => [
      useAllUsersQuery().data,
      useOverAllUsersQuery().data,
      useAllDepartmentQuery().data,
      useOverAllDepartmentQuery().data,
    ],
    { wrapper },
  );
  await waitFor(() => expect(result.current).toEqual([['mine'], ['mine', 'theirs'], ['mine'], ['mine', 'theirs']]));
  unmount();
});

test('reviewers come with or without the envelope, for each requester apart, and for nobody not at all', async () => {
  const reviewer = (id: string) => ({ _id: id, displayName: id, email: '' });
  get.mockImplementation(async (_path, query) => {
    const { requesterID } = query as { requesterID: string };
    const list = [reviewer(`reviews ${requesterID}`)];
    return ok(requesterID === 'ana' ? list : { data: list });
  });
  const { result, rerender, unmount } = renderHook((id: string) => useGetIssueReviewerUsers(id).data, {
    wrapper,
    initialProps: '',
  });
  expect(get).not.toHaveBeenCalled();

  for (const id of ['ana', 'ben']) {
    rerender(id);
    expect(result.current).toBeUndefined();
    await waitFor(() => expect(result.current).toEqual([reviewer(`reviews ${id}`)]));
  }
  unmount();
});

test('a provider fills its cell, which outlives the screen but not the session', async () => {
  get.mockResolvedValue(ok({ data: [{ userID: 'ana' }] }));
  const provider = renderHook(useAllUsersProvider, { wrapper });
  const reader = renderHook(() => useAtomValue(allUsersDetailsAtom), { wrapper });
  expect(reader.result.current).toEqual({ users: [], isLoading: true });
  await waitFor(() => expect(reader.result.current).toEqual({ users: [{ userID: 'ana' }], isLoading: false }));

  provider.unmount();
  expect(reader.result.current.users).toHaveLength(1);
  reader.unmount();
  resetPersonalCells();
  expect(renderHook(() => useAtomValue(allUsersDetailsAtom), { wrapper }).result.current.users).toEqual([]);
});
