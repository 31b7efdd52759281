import { QueryClientProvider, useInfiniteQuery } from '@tanstack/react-query';
import { screen, userEvent } from '@testing-library/react-native';

import { queryClient } from '@/services/query/query-client';
import { restartPages } from '@/services/query/restart-pages';
import { Button, Text } from '@/ui';
import { renderInKit } from '@/ui/testing';

import { usePullDown } from './use-pull-down';

const queryKey = ['list'];
const fetchPage = jest.fn();

function List() {
  const { data } = useInfiniteQuery({
    queryKey,
    queryFn: fetchPage,
    initialPageParam: 1,
    getNextPageParam: () => undefined,
  });
  return (
    <>
      <Text>{data?.pages.join()}</Text>
      <Button onPress={usePullDown(() => restartPages(queryKey))}>Pull</Button>
    </>
  );
}

afterAll(() => queryClient.clear());

test('a list that could not be fetched again keeps its rows and says why', async () => {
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
