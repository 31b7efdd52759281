import { act, screen, userEvent } from '@testing-library/react-native';
import { useState } from 'react';

import { type DateRange } from '@/ui/date-filter';
import { renderInKit } from '@/ui/testing';

import { DateFilterRow } from './date-filter-row';

test('saving what the sheet shows when it opens changes nothing, and brings back no range that was cleared', async () => {
  jest.useFakeTimers({ now: new Date('2026-12-17T14:05') });
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const onChange = jest.fn();
  function Filter() {
    const [value, setValue] = useState<DateRange>({ startDate: '2026-12-03', endDate: null });
    onChange.mockImplementation(setValue);
    return <DateFilterRow label="Created" value={value} onChange={onChange} />;
  }
  renderInKit(<Filter />);
  const choose = async (...names: string[]) => {
    await user.press(screen.getByText('Created'));
    await act(async () => jest.advanceTimersByTime(500));
    for (const name of names) await user.press(screen.getByText(name));
    await act(async () => jest.advanceTimersByTime(500));
    return onChange.mock.lastCall[0];
  };
  expect(await choose('Save')).toEqual({ startDate: '2026-12-03', endDate: null });
  expect(await choose('Last Week', 'Save')).toEqual({ startDate: '2026-12-06', endDate: '2026-12-12' });
  expect(await choose('Clear')).toEqual({ startDate: null, endDate: null });
  expect(await choose('Save')).toEqual({ startDate: '2026-12-17', endDate: '2026-12-17' });
});
