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
      /** Says what failed; the reason stands below it. */
      errorMessage?: string;
      /** Stands below it when the server gives no reason. By default, that the work stays on the phone. */
      errorAdvice?: string;
    };
  }
}

type FailedRequest = { response?: { status?: number }; problem?: string } | null;

/** Only what may go better by itself: a session that is being renewed, and the network. */
export function shouldRetry(error: unknown): boolean {
  const { response, problem } = (error as FailedRequest) ?? {};
  if (response) return response.status === 401;
  return problem === 'NETWORK_ERROR' || problem === 'TIMEOUT_ERROR';
}

/** For so long a refusal stands, in milliseconds. */
const REFUSAL_MS = 10_000;

/** All data from the back end. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      retry: (earlierFailures, error) => earlierFailures < 3 && shouldRetry(error),
      staleTime: 60_000,
      // The next screen asks anew, but not each row that is drawn.
      retryOnMount: ({ state }) =>
        !(state.error instanceof RefusalError) || Date.now() - state.errorUpdatedAt >= REFUSAL_MS,
    },
  },
});
