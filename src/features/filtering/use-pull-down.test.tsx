/*
 * Pulls down a small paged list whose second fetch fails, with the real query client and hooks.
 * The error has to appear while the rows of the first fetch are still there.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { screen, userEvent } from '@testing-library/react-native';

import { queryClient } from '@/services/query/query-client';
import { usePagedQuery } from '@/services/query/use-paged-query';
import { Button, Text } from '@/ui';
import { renderInKit } from '@/ui/testing';

import { usePullDown } from './use-pull-down';

const fetchPage = jest.fn<Promise<string>, []>();
const join = (pages: string[]) => pages.join();

function List() {
  // Without a next page a restart fetches one page, so the pull uses up exactly one of the mocked
  // replies.
  const { query, restart } = usePagedQuery({ queryKey: ['list'], fetchPage, getNextPage: () => undefined, join });
  return (
    <>
      <Text>{query.data}</Text>
      <Button onPress={usePullDown(restart)}>Pull</Button>
    </>
  );
}

// The client is shared by the module, so its cached list is dropped at the end.
afterAll(() => queryClient.clear());

test('a list that could not be fetched again keeps its rows and says why', async () => {
  // In the order of the calls: the first reply is for the mount, the refusal for the pull.
  fetchPage.mockResolvedValueOnce('Old rows').mockRejectedValueOnce(new Error('Being rebuilt'));
  renderInKit(
    <QueryClientProvider client={queryClient}>
      <List />
    </QueryClientProvider>,
  );
  await screen.findByText('Old rows');
  await userEvent.press(screen.getByText('Pull'));
  expect(await screen.findByText('Being rebuilt')).toBeOnTheScreen();
  expect(screen.getByText('Old rows')).toBeOnTheScreen();
});
