/*
 * Checks that a list item becomes a button by itself once the window of its audit opens. The clock
 * is faked to stand shortly before the start, and nothing but the passing of time changes between
 * the two looks at the item.
 */
import { act, screen, userEvent } from '@testing-library/react-native';

import { type SKUSchedule } from '@/domain/stock-schedule';
import { renderInKit } from '@/ui/testing';

import { ScheduleListItem } from './schedule-list-item';

/**
 * The window is given in minutes of the day, 480 to 540, and the zone matches the +07:00 of the
 * faked clock.
 */
const schedule: SKUSchedule = {
  scheduleID: 'bar',
  name: 'Bar',
  timezone: 'Asia/Jakarta',
  endDate: '',
  stockAuditType: 'scheduled',
  scheduleType: 'opname',
  totalScheduled: 1,
  totalCompleted: 0,
  scheduleDetails: {
    frequency: 'daily',
    timeConfig: { hasDeadline: true, startTime: 8 * 60, endTime: 9 * 60 },
    routineConfig: { hasSpecificDays: false },
  },
};

test('who waits for the window of an audit sees it open', async () => {
  jest.useFakeTimers({ now: new Date('2026-12-16T07:59:30+07:00') });
  const begin = jest.fn();
  renderInKit(<ScheduleListItem schedule={schedule} onPress={begin} />);
  expect(screen.getByText('Starts 8:00 AM')).toBeOnTheScreen();
  expect(screen.queryByRole('button')).toBeNull();
  // From 7:59:30 this leads to 8:00:01, just past the turn of the minute. `act` lets React render
  // the change before the press.
  act(() => jest.advanceTimersByTime(31_000));
  // User events wait on timers between their steps, so under fake timers they need a way to
  // advance them, or the press would never end.
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button'));
  expect(begin).toHaveBeenCalled();
});
