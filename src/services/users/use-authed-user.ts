import { useAtomValue } from 'jotai';

import { isSilence } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { useQuery } from '@/services/query/queries';
import { authState } from '@/services/session/auth-state';

import { userQueryKey } from './user-query-key';
import { userUsecase } from './user-usecase';

/** Gives back an id that can be used in a request, and throws for any other. */
export function createUserId(id: string | null | undefined): string {
  if (!id || id === 'null' || id === 'undefined' || id.trim() !== id) {
    throw new Error('Invalid user ID provided');
  }
  return id;
}

/**
 * For what rarely changes: it is there right after a restart, and fetched again only when someone asks for that. While it
 * is missing, each new screen asks anew.
 */
export const keptUntilSignOut = {
  retry: (earlierFailures: number, error: Error) =>
    earlierFailures < 3 && !(error instanceof RefusalError) && !isSilence(error),
  staleTime: Infinity,
  gcTime: Infinity,
  refetchOnMount: false,
  refetchOnWindowFocus: false,
  meta: { persist: true },
} as const;

/** The signed-in user with their permissions; no data while nobody is signed in. */
export function useAuthedUser() {
  const token = useAtomValue(authState.accessTokenAtom);
  const storedId = useAtomValue(authState.userIdAtom);
  const id = token && storedId ? createUserId(storedId) : undefined;

  return useQuery({
    ...keptUntilSignOut,
    queryKey: id ? userQueryKey.GET_USER_BY_ID(id) : ['user-disabled'],
    // `refetch` also works on a query that isn't enabled: without an id it fails before any request.
    queryFn: () => userUsecase.getUserWithRoleById(createUserId(id)),
    enabled: id !== undefined,
  });
}
