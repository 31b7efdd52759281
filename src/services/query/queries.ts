import {
  type DataTag,
  queryOptions as libraryOptions,
  type QueryKey,
  useMutation as useLibraryMutation,
  type UseMutationOptions,
  type UseMutationResult,
  useQuery as useLibraryQuery,
  type UseQueryOptions,
  type UseQueryResult,
} from '@tanstack/react-query';

import { type WithoutReply } from '@/services/api/data-of';

/** The cache takes no `undefined`: an empty reply is an empty list, or an error with words. */
export type Cacheable<Data> = WithoutReply<Data> &
  (Extract<Data, undefined | void> extends never ? unknown : 'Say what an empty reply means');

type Options<Fetched, Data, Key extends QueryKey> = UseQueryOptions<Fetched, Error, Data, Key> & Cacheable<Fetched>;

// These are the library's own, but for the data that they accept.

export const useQuery = useLibraryQuery as <Fetched, Data = Fetched, Key extends QueryKey = QueryKey>(
  options: Options<Fetched, Data, Key>,
) => UseQueryResult<Data>;

/** For a query that several places use. */
export const queryOptions = libraryOptions as <Fetched, Data = Fetched, const Key extends QueryKey = QueryKey>(
  options: Options<Fetched, Data, Key>,
) => Omit<UseQueryOptions<Fetched, Error, Data, Key>, 'queryFn' | 'queryKey'> & {
  queryFn: () => Promise<Fetched>;
  queryKey: DataTag<Key, Fetched>;
};

export const useMutation = useLibraryMutation as <Data, Variables = void>(
  options: UseMutationOptions<Data, Error, Variables> & WithoutReply<Data>,
) => UseMutationResult<Data, Error, Variables>;
