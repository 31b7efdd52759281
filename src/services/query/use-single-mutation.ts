import { hashKey, type MutationKey, useMutation, type UseMutationOptions } from '@tanstack/react-query';
import { useCallback } from 'react';

import { type WithoutReply } from './queries';
import { queryClient } from './query-client';

type Options<Data, Variables> = UseMutationOptions<Data, Error, Variables> & { mutationKey: MutationKey };

/**
 * A mutation that is never sent while one of the same key is on its way: a second press comes before the button is drawn
 * as disabled.
 */
export function useSingleMutation<Data, Variables = void>(options: Options<Data, Variables> & WithoutReply<Data>) {
  const { mutate: send, ...mutation } = useMutation(options);
  const key = hashKey(options.mutationKey);
  const mutate = useCallback<typeof send>(
    (...call) => {
      const isSame = ({ options: { mutationKey } }: { options: { mutationKey?: MutationKey } }) =>
        mutationKey !== undefined && hashKey(mutationKey) === key;
      if (queryClient.isMutating({ predicate: isSame }) === 0) send(...call);
    },
    [key, send],
  );
  return { ...mutation, mutate };
}
