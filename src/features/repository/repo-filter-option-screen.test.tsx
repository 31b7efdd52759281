import { userEvent } from '@testing-library/react-native';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { RepoFilterOptionScreen } from './repo-filter-option-screen';
import { repositoryFiltersAtom } from './repository-place';

jest.mock('@/platform/secure-store');

test('one picked day lists that day alone, and stays ticked', async () => {
  jest.useFakeTimers({ now: new Date('2026-12-17T14:05') });
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  const press = async (element: () => Parameters<typeof user.press>[0]) => {
    await user.press(element());
    await act(async () => void (await jest.advanceTimersByTimeAsync(500)));
  };
  const Filter = () => (
    <AppFrame>
      <RepoFilterOptionScreen />
    </AppFrame>
  );
  renderRouter({ index: Filter });
  await press(() => screen.getByText('Date Range'));
  await press(() => screen.getByText('Custom Date'));
  await press(() => screen.getByText('3'));
  await press(() => screen.getByText('Save'));
  expect(rootStateStore.get(repositoryFiltersAtom)).toEqual({ qStartDate: '2026-12-03', qEndDate: '2026-12-03' });

  await press(() => screen.getByText('Date Range'));
  expect(screen.getByRole('button', { name: /2026-12-03/ })).toBeSelected();
});
