import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { useAtomValue } from 'jotai';
import { type PropsWithChildren } from 'react';

import apiClient from '@/services/api/api-client';
import { HydrateAtoms } from '@/services/query/hydrate-atoms';
import { queryClient } from '@/services/query/query-client';
import { forgetPersonalData } from '@/services/session/personal-data';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { useAllDepartmentQuery, useOverAllDepartmentQuery } from './departments';
import { allUsersDetailsAtom, useAllUsersProvider } from './look-up-providers';
import { useAllUsersQuery, useGetIssueReviewerUsers, useOverAllUsersQuery } from './users';

jest.mock('@/platform/secure-store');

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <RootStoreProvider>
      <HydrateAtoms>{children}</HydrateAtoms>
    </RootStoreProvider>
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

test('a cell shows what its provider has fetched, also later, but not to the next person', async () => {
  let answer = () => {};
  get.mockReturnValue(new Promise((resolve) => (answer = () => resolve(ok({ data: [{ userID: 'ana' }] })))));
  const open = () => renderHook(() => useAtomValue(allUsersDetailsAtom), { wrapper });
  const early = open();
  expect(early.result.current).toEqual({ users: [], isLoading: false });
  expect(get).not.toHaveBeenCalled();

  const provider = renderHook(useAllUsersProvider, { wrapper });
  await waitFor(() => expect(early.result.current).toEqual({ users: [], isLoading: true }));
  answer();
  await waitFor(() => expect(early.result.current).toEqual({ users: [{ userID: 'ana' }], isLoading: false }));
  provider.unmount();
  early.unmount();
  const later = open();
  expect(later.result.current.users).toHaveLength(1);
  later.unmount();

  forgetPersonalData({ keepSession: false });
  const next = open();
  expect(next.result.current.users).toEqual([]);
  get.mockResolvedValue(ok({ data: [{ userID: 'ben' }] }));
  const nextProvider = renderHook(useAllUsersProvider, { wrapper });
  await waitFor(() => expect(next.result.current.users).toEqual([{ userID: 'ben' }]));
  next.unmount();
  nextProvider.unmount();
});
