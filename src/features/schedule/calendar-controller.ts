/*
 * Joins what a calendar needs: the chosen day, whether the calendar is open, its period settings
 * and the marks on its days. The chosen day lives in the screen's parameters, while visibility and
 * the visible date are atoms that the callers of the hook share. Leafing calls setVisibleDate,
 * which moves the range of the indicator query and so brings new marks, without changing the
 * chosen day.
 */
import { atom, useAtom, useAtomValue, useSetAtom } from 'jotai';
import { useCallback, useMemo } from 'react';

import { scheduleQueryKey } from '@/audits/schedules/schedule-query-key';
import { useDateParamController } from '@/audits/schedules/schedule-screen-controller';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { useToday } from '@/audits/schedules/use-today';
import { getDateRange } from '@/domain/calendar-periods';
import { dayjs } from '@/domain/dates';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { useQuery } from '@/services/query/queries';
import { personalCell } from '@/services/stores/personal-cell';
import { useAuthedUser } from '@/services/users/use-authed-user';

const calendarVisibleAtom = personalCell(false);

/** The date whose period the calendar shows. */
const visibleDateAtom = atom(new Date());

/**
 * The day as the phone's own time zone has it, without a time.
 */
const toText = (date: Date | string) => dayjs(date).format('YYYY-MM-DD');

/**
 * Until the organisation's settings arrive, this falls back to a week, so isLoading tells whether
 * the values are the real ones.
 */
function useCalendarConfig() {
  const { data, isLoading } = useUserOrganizationQuery();
  const { periodUnit = 'week', periodStart = 0 } = data?.schedule ?? {};
  // The calendar can't show a quarter: it leafs through the months.
  return { isLoading, periodUnit: periodUnit === 'quarter' ? 'year' : periodUnit, periodStart };
}

/** By day, "YYYY-MM-DD": whether the person has audits then, for the period that the calendar shows. */
function useActiveScheduleIndicatorQuery() {
  const userID = useAuthedUser().data?.userID;
  const { periodUnit, periodStart = 1 } = useUserOrganizationQuery().data?.schedule ?? {};
  const visibleDate = useAtomValue(visibleDateAtom);

  // The range becomes text by day, so two dates within one period give equal params.
  const params = useMemo(() => {
    // Here no period is assumed: until both the user and the period are known, nothing is asked.
    if (!userID || !periodUnit) return undefined;
    const { startDate, endDate } = getDateRange({ periodUnit, periodStart }, visibleDate);
    return { startDate: startDate.format('YYYY-MM-DD'), endDate: endDate.format('YYYY-MM-DD'), users: [userID] };
  }, [userID, periodUnit, periodStart, visibleDate]);

  return useQuery({
    queryKey: params ? scheduleQueryKey.GET_ACTIVE_SCHEDULE_INDICATOR(params) : [],
    // The "!" rests on the enabled flag below, which keeps the query from starting while params
    // are undefined.
    queryFn: () => scheduleUsecase.getActiveScheduleIndicator(params!),
    enabled: params !== undefined,
  });
}

export function useCalendarController() {
  const [day, setDay] = useDateParamController();
  const today = useToday();
  const [isVisible, setIsVisible] = useAtom(calendarVisibleAtom);
  // The visibleDate handed out is made from today, not read from the atom that setVisibleDate
  // writes; only the indicator query reads that one.
  return {
    day,
    selectDate: useCallback((date: Date) => setDay(toText(date)), [setDay]),
    isVisible,
    // Flips the value of the last render, so two calls before the next render count as one.
    toggleIsVisible: () => setIsVisible(!isVisible),
    calendarConfig: useCalendarConfig(),
    markedDates: useActiveScheduleIndicatorQuery(),
    /** An app that stays open into the next period shows that one. */
    visibleDate: useMemo(() => dayjs(today).toDate(), [today]),
    setVisibleDate: useSetAtom(visibleDateAtom),
  };
}
