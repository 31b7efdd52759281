import { type QueryKey } from '@tanstack/react-query';
import { atom } from 'jotai';
import { atomWithQuery } from 'jotai-tanstack-query';

import { personalDataEpochAtom } from '@/services/stores/personal-cell';

import { allCategories, useAllCategoryQuery } from './categories';
import { allDepartments, useAllDepartmentQuery } from './departments';
import { allUsers, useAllUsersQuery } from './users';

// A screen calls the provider of a list once, and its selectors read the cell. A screen without the provider finds the
// list as the last one left it. The screens of today read the queries themselves; these are there for whoever calls them.

/** What the query cache holds of a list. To read it fetches nothing. */
const listCell = <Entry>(lookUp: { queryKey: QueryKey; queryFn: () => Promise<Entry[]> }) =>
  atomWithQuery((get) => {
    get(personalDataEpochAtom);
    return { ...lookUp, enabled: false };
  });

const categoriesAtom = listCell(allCategories);
const departmentsAtom = listCell(allDepartments);
const usersAtom = listCell(allUsers);

export const allCategoryDetailsAtom = atom((get) => {
  const { data: categories = [], isLoading } = get(categoriesAtom);
  return { categories, isLoading };
});
export const allDepartmentDetailsAtom = atom((get) => {
  const { data: department = [], isLoading } = get(departmentsAtom);
  return { department, isLoading };
});
export const allUsersDetailsAtom = atom((get) => {
  const { data: users = [], isLoading } = get(usersAtom);
  return { users, isLoading };
});

export const useAllCategoryProvider = () => void useAllCategoryQuery();
export const useAllDepartmentProvider = () => void useAllDepartmentQuery();
export const useAllUsersProvider = () => void useAllUsersQuery();
