import { useSetAtom } from 'jotai';
import { useEffect } from 'react';

import { personalCell } from '@/services/stores/personal-cell';
import { type ServerUser } from '@/services/users/authed-user';

import { type Category, useAllCategoryQuery } from './categories';
import { type Department, useAllDepartmentQuery } from './departments';
import { useAllUsersQuery } from './users';

// A screen calls the provider of a list once, and its selectors read the cell. A screen without the provider finds the
// list as the last one left it.

export const allCategoryDetailsAtom = personalCell({ categories: [] as Category[], isLoading: false });
export const allDepartmentDetailsAtom = personalCell({ department: [] as Department[], isLoading: false });
export const allUsersDetailsAtom = personalCell({ users: [] as ServerUser[], isLoading: false });

export function useAllCategoryProvider() {
  const { data, isLoading } = useAllCategoryQuery();
  const setDetails = useSetAtom(allCategoryDetailsAtom);
  useEffect(() => setDetails({ categories: data ?? [], isLoading }), [data, isLoading, setDetails]);
}

export function useAllDepartmentProvider() {
  const { data, isLoading } = useAllDepartmentQuery();
  const setDetails = useSetAtom(allDepartmentDetailsAtom);
  useEffect(() => setDetails({ department: data ?? [], isLoading }), [data, isLoading, setDetails]);
}

export function useAllUsersProvider() {
  const { data, isLoading } = useAllUsersQuery();
  const setDetails = useSetAtom(allUsersDetailsAtom);
  useEffect(() => setDetails({ users: data ?? [], isLoading }), [data, isLoading, setDetails]);
}
