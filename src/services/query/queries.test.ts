import { type ApiResponse } from '@/services/api/http-client';

import { queryOptions, useMutation, useQuery } from './queries';

const queryKey = ['sites'];
const whole = async () => ({ ok: false, problem: 'CLIENT_ERROR' }) as ApiResponse<string[]>;
const nothing = async (): Promise<string[] | undefined> => undefined;

test('what is no data does not get past the type check, which is the one that fails here', () => {
  const misuses = [
    // @ts-expect-error A refusal would pass for an answer.
    () => queryOptions({ queryKey, queryFn: whole }),
    // @ts-expect-error The same.
    () => useQuery({ queryKey, queryFn: whole }),
    // @ts-expect-error A refused change would pass for an accepted one.
    () => useMutation({ mutationFn: whole }),
    // @ts-expect-error The cache takes no `undefined`.
    () => useQuery({ queryKey, queryFn: nothing }),
  ];
  expect(misuses).toHaveLength(4);
});
