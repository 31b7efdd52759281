import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { isSameSchedule } from '@/domain/same-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { personalCell } from '@/services/stores/personal-cell';

import { scheduleListController } from './schedule-list-controller';

/** The row that was pressed last. It stays when its sheet closes. */
export const selectedScheduleAtom = personalCell<SiteScheduleDetail | null>(null);

/**
 * The selection, and what the list of the calling screen says about it now: nothing once it has no such row. While the
 * list is fetched, as after a letter in its search, the row is as it was when it was pressed.
 */
export function useSelectedSchedule() {
  const selectedSchedule = useAtomValue(selectedScheduleAtom);
  const { mode } = scheduleListController.useScheduleType();
  const { data: ofDay } = scheduleListController.useAllForDateQuery();
  const { data: ofPeriod } = scheduleListController.useActivePeriodSectionQuery();
  const rows = mode === 'daily' ? ofDay : ofPeriod?.schedules;
  const schedule = useMemo(
    () => selectedSchedule && (rows ? rows.find((row) => isSameSchedule(row, selectedSchedule)) : selectedSchedule),
    [rows, selectedSchedule],
  );
  return { selectedSchedule, schedule: schedule ?? undefined };
}
