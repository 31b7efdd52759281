import { QueryClientProvider } from '@tanstack/react-query';
import { type PropsWithChildren, useEffect, useState } from 'react';

import { currentLL } from '@/i18n/i18n-context';
import { failureToast, onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { keepQueriesStored } from '@/services/query/stored-queries';
import { AuthError, translateAuthError } from '@/services/session/auth-error';
import { useToastController } from '@/ui';

/** The query cache with what it kept from the last run, and one toast for every change that fails. */
export function ServerStateProvider({ children }: PropsWithChildren) {
  const toast = useToastController();
  // Before anything below draws: no query may run ahead of the stored results.
  useState(keepQueriesStored);

  useEffect(
    () =>
      onMutationFailure((error, meta) => {
        const failure = failureToast(error, meta, (failure) =>
          failure instanceof AuthError ? translateAuthError(failure.code, currentLL()) : undefined,
        );
        if (failure) {
          toast.show(failure.title, {
            message: failure.message,
            preset: 'error',
          });
        }
      }),
    [toast],
  );

  return <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>;
}
