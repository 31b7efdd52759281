import { QueryClient } from '@tanstack/react-query';

import { RefusalError } from '@/services/api/refusal-error';

declare module '@tanstack/react-query' {
  interface Register {
    queryMeta: {
      /** The result is there again after a restart. */
      persist?: boolean;
    };
    mutationMeta: {
      /** The caller tells the person about a failure. */
      skipGlobalError?: boolean;
      /** Says what failed; the reason stands below it. Asked for then: in the language and at the step of that moment. */
      errorMessage?: () => string | undefined;
      /** Stands below it when the server gives no reason. By default, to try again later. */
      errorAdvice?: () => string;
    };
  }
}

type FailedRequest = { response?: { status?: number }; problem?: string } | null;

/** Only what may go better by itself: a session that is being renewed, and the network. After a silence the person decides. */
export function shouldRetry(error: unknown): boolean {
  const { response, problem } = (error as FailedRequest) ?? {};
  if (response) return response.status === 401;
  return problem === 'NETWORK_ERROR';
}

/** Milliseconds. The next screen asks anew for what failed, but not each row that is drawn. */
const FAILURE_MS = 10_000;

export const isFailureOld = ({ errorUpdatedAt }: { errorUpdatedAt: number }) =>
  Date.now() - errorUpdatedAt >= FAILURE_MS;

/** All data from the back end. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      retry: (earlierFailures, error) => earlierFailures < 3 && shouldRetry(error),
      staleTime: 60_000,
      retryOnMount: ({ state }) => !(state.error instanceof RefusalError) || isFailureOld(state),
    },
  },
});
