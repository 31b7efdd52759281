/*
 * Renders the hook several times on one query client, as different screens would, and counts what
 * is really sent. The promises of `send` stay open until the test resolves them, so a mutation is
 * on its way for as long as a step needs. What blocks a press is the key in the shared cache, not
 * the state of one component.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { type PropsWithChildren } from 'react';

import { queryClient } from './query-client';
import { useSingleMutation } from './use-single-mutation';

afterAll(() => queryClient.clear());

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a second press sends nothing until the first one is answered, whichever screen it comes from', async () => {
  const replies: (() => void)[] = [];
  const send = jest.fn(() => new Promise<void>((resolve) => replies.push(resolve)));
  const open = (id: string) =>
    renderHook(() => useSingleMutation({ mutationKey: ['send', id], mutationFn: send }), { wrapper }).result;
  const [screen, other, another] = [open('1'), open('1'), open('2')];
  // All three presses fall before the next render, when `isPending` would still be false on each
  // screen.
  await act(async () => {
    screen.current.mutate();
    screen.current.mutate();
    other.current.mutate();
  });
  expect(send).toHaveBeenCalledTimes(1);
  await act(async () => another.current.mutate());
  expect(send).toHaveBeenCalledTimes(2);

  await act(async () => replies.forEach((answer) => answer()));
  await act(async () => other.current.mutate());
  expect(send).toHaveBeenCalledTimes(3);
  // Resolvers of sends that were answered before are still in the list; calling them again does
  // nothing.
  await act(async () => replies.forEach((answer) => answer()));
});

test('one that waits for others is not sent while any of them is on its way', async () => {
  let answer = () => undefined as void;
  const send = jest.fn(() => new Promise<void>((resolve) => (answer = resolve)));
  const open = (id: string) => {
    // The keys of the two differ, but ['submit'] stands for both, as a key matches all that begin
    // with it.
    const options = { mutationKey: ['submit', id], waitsFor: [['submit']], mutationFn: send };
    return renderHook(() => useSingleMutation(options), { wrapper }).result;
  };
  const [one, other] = [open('1'), open('2')];
  await act(async () => one.current.mutate());
  // This press is dropped, not queued: after the answer it takes another one to send.
  await act(async () => other.current.mutate());
  expect(send).toHaveBeenCalledTimes(1);
  await act(async () => answer());
  await act(async () => other.current.mutate());
  expect(send).toHaveBeenCalledTimes(2);
  await act(async () => answer());
});
