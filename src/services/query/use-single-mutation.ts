import { type MutationKey, useMutation, type UseMutationOptions } from '@tanstack/react-query';
import { useCallback, useRef } from 'react';

import { type WithoutReply } from '@/services/api/data-of';

import { queryClient } from './query-client';

/** Whether something of one of these keys is on its way, whoever has sent it. A key stands for all that begin with it. */
export const isUnderWay = (...keys: MutationKey[]): boolean =>
  keys.some((mutationKey) => queryClient.isMutating({ mutationKey }) > 0);

type Options<Data, Variables> = UseMutationOptions<Data, Error, Variables> & {
  mutationKey: MutationKey;
  /** Other keys of which nothing may be on its way either. */
  waitsFor?: MutationKey[];
};

/**
 * A mutation that is never sent while one of the same key is on its way: a second press comes before the button is drawn
 * as disabled.
 */
export function useSingleMutation<Data, Variables = void>({
  waitsFor = [],
  ...options
}: Options<Data, Variables> & WithoutReply<Data>) {
  const { mutate: send, ...mutation } = useMutation(options as UseMutationOptions<Data, Error, Variables>);
  const keys = useRef<MutationKey[]>([]);
  keys.current = [options.mutationKey, ...waitsFor];
  const mutate = useCallback<typeof send>(
    (...call) => {
      if (!isUnderWay(...keys.current)) send(...call);
    },
    [send],
  );
  return { ...mutation, mutate };
}
