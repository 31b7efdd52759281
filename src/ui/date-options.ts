import { atom, useAtom } from 'jotai';
import { useDeferredValue, useMemo } from 'react';

import { type Dayjs, dayjs } from '@/domain/dates';
import { useI18nContext } from '@/i18n/i18n-context';

/** The first and the last day of a filter, each "YYYY-MM-DD"; null where none is chosen yet. */
export interface DateRange {
  startDate: string | null;
  endDate: string | null;
}

export interface DateOption {
  key: string;
  label: string;
  /** "YYYY-MM-DD", or empty for a custom range that isn't chosen. */
  startDate: string;
  endDate: string;
  description?: string;
}

/** The custom range of every date filter, until the app stops. */
export const selectedCustomDateAtom = atom<DateRange>({ startDate: null, endDate: null });

export function useCustomDateController() {
  const [customDate, setCustomDate] = useAtom(selectedCustomDateAtom);
  return { customDate, setCustomDate };
}

function describe({ startDate, endDate }: DateRange) {
  return [...new Set([startDate, endDate].filter(Boolean))].join(' - ');
}

/** The ranges that a date filter offers, as seen from the day on which it is first drawn. */
export function useDateOptionsController() {
  const { LL } = useI18nContext();
  const { customDate } = useCustomDateController();

  const options = useMemo<DateOption[]>(() => {
    const labels = LL.schedule.schedule.period;
    const today = dayjs();
    const lastWeek = today.subtract(1, 'week');
    const lastYear = today.subtract(1, 'year');
    const range = (start: Dayjs, end = today) => ({
      startDate: start.format('YYYY-MM-DD'),
      endDate: end.format('YYYY-MM-DD'),
    });

    return [
      { key: 'thisWeek', label: labels.thisWeek(), ...range(today.startOf('week')) },
      { key: 'lastWeek', label: labels.lastWeek(), ...range(lastWeek.startOf('week'), lastWeek.endOf('week')) },
      { key: 'last7Days', label: labels.last7Days(), ...range(today.subtract(7, 'day')) },
      { key: 'last30Days', label: labels.last30Days(), ...range(today.subtract(30, 'day')) },
      { key: 'last90Days', label: labels.last90Days(), ...range(today.subtract(90, 'day')) },
      { key: 'last6Months', label: labels.last6Months(), ...range(today.subtract(6, 'month')) },
      { key: 'last12Months', label: labels.last12Months(), ...range(today.subtract(12, 'month')) },
      { key: 'lastYears', label: labels.lastYears(), ...range(lastYear.startOf('year'), lastYear.endOf('year')) },
      { key: 'monthToDate', label: labels.monthToDate(), ...range(today.startOf('month')) },
      {
        key: 'customDate',
        label: labels.customDate(),
        startDate: customDate.startDate ?? '',
        endDate: customDate.endDate ?? '',
        description: describe(customDate),
      },
    ];
  }, [LL, customDate]);

  return { options: useDeferredValue(options) };
}
