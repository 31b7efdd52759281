import { atom, createStore, useAtom } from 'jotai';
import { createContext, type PropsWithChildren, useContext, useEffect, useMemo, useState } from 'react';

import { dayjs } from '@/domain/dates';

/** What a screen tells its calendar. Days are texts, "YYYY-MM-DD". */
export interface CalendarSettings {
  /** For the unit "week" the first weekday (0 is Sunday), else the day on which the month grid begins. */
  periodStart: number;
  /** "week", "month", "quarter" or "year". */
  periodUnit: string;
  /** Days drawn as selected. */
  selected?: Readonly<Record<string, boolean>>;
  /** Days with a dot: those with a truthy value. */
  marked?: Readonly<Record<string, unknown>>;
  onDayPress?: (day: Date) => void;
  /** The date whose week or period is shown. A new one also moves the visible month. */
  visibleDate?: Date;
  /** Hears the visible month at first and whenever it changes. */
  onVisibleDateChange?: (date: Date) => void;
  /** Days of the month grid before it are disabled. */
  enableAfter?: Date;
}

const defaults: CalendarSettings = { periodStart: 1, periodUnit: 'week' };

export const CalendarContext = createContext(defaults);

export function useCalendarController() {
  return useContext(CalendarContext);
}

/** Each calendar has its own copy. */
export const visibleMonthAtom = atom(new Date());

type MonthStore = ReturnType<typeof createStore>;

/** Not the store library's own context: the app's cells must stay in reach of what stands inside a calendar. */
const MonthStoreContext = createContext<MonthStore | undefined>(undefined);

export function MonthNavigationProvider({ children }: PropsWithChildren) {
  const { visibleDate } = useCalendarController();
  const [store] = useState(() => {
    const monthStore = createStore();
    if (visibleDate) {
      monthStore.set(visibleMonthAtom, visibleDate);
    }
    return monthStore;
  });

  useEffect(() => {
    if (visibleDate) {
      store.set(visibleMonthAtom, visibleDate);
    }
  }, [store, visibleDate]);

  return <MonthStoreContext.Provider value={store}>{children}</MonthStoreContext.Provider>;
}

/** Gives its settings to all parts of a calendar inside it. */
export function CalendarProvider({
  periodStart = defaults.periodStart,
  periodUnit = defaults.periodUnit,
  selected,
  marked,
  onDayPress,
  visibleDate,
  onVisibleDateChange,
  enableAfter,
  children,
}: PropsWithChildren<Partial<CalendarSettings>>) {
  const settings = useMemo(
    () => ({
      periodStart,
      periodUnit,
      selected,
      marked,
      onDayPress,
      visibleDate,
      onVisibleDateChange,
      enableAfter,
    }),
    [periodStart, periodUnit, selected, marked, onDayPress, visibleDate, onVisibleDateChange, enableAfter],
  );

  return (
    <CalendarContext.Provider value={settings}>
      <MonthNavigationProvider>{children}</MonthNavigationProvider>
    </CalendarContext.Provider>
  );
}

export function useVisibleMonth() {
  return useAtom(visibleMonthAtom, { store: useContext(MonthStoreContext) });
}

export function useMonthNavigationController() {
  const { onVisibleDateChange } = useCalendarController();
  const [visibleMonth, setVisibleMonth] = useVisibleMonth();

  useEffect(() => {
    onVisibleDateChange?.(visibleMonth);
  }, [visibleMonth, onVisibleDateChange]);

  // The 4th lies in the same month in every time zone.
  const move = (months: number) =>
    setVisibleMonth((month) => dayjs(month).add(months, 'month').startOf('month').add(3, 'day').toDate());

  return { visibleMonth, nextMonth: () => move(1), previousMonth: () => move(-1) };
}
