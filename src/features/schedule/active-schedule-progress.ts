import { useEffect } from 'react';

import { scheduleQueryKey } from '@/audits/schedules/schedule-query-key';
import { useDateParamController } from '@/audits/schedules/schedule-screen-controller';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { getWeekDays } from '@/domain/calendar-periods';
import { type Dayjs, dayjs } from '@/domain/dates';
import { useIsInFront } from '@/platform/use-is-in-front';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { useQuery } from '@/services/query/queries';

/** A caption that says "this month" is true of the present one only, whatever day the person has chosen. */
function rangeOf(day: Dayjs, periodUnit: string, periodStart: number): [Dayjs, Dayjs] {
  const today = dayjs();
  switch (periodUnit) {
    case 'week': {
      const week = getWeekDays(today.toDate(), { periodUnit, periodStart });
      return [dayjs(week[0]), dayjs(week[6])];
    }
    case 'month':
      return [today.startOf('month'), today.endOf('month')];
    case 'year':
      return [today.startOf('year'), today.endOf('year')];
    default:
      // Its caption names no period.
      return [day, day];
  }
}

/** How much of the organisation's present period is done, in percent. Asked anew whenever the screen gets the focus. */
export function useActiveScheduleProgressQuery() {
  const [day] = useDateParamController();
  // Also pending while it waits for the network, as it does when the app starts.
  const { data: organization, isPending } = useUserOrganizationQuery();
  const { periodUnit = 'week', periodStart = 1 } = organization?.schedule ?? {};
  const isFocused = useIsInFront();

  const query = useQuery({
    queryKey: scheduleQueryKey.GET_ACTIVE_SCHEDULE_PROGRESS,
    queryFn: async () => {
      const [startDate, endDate] = rangeOf(day, periodUnit, periodStart).map((end) => end.format('YYYY-MM-DD'));
      const progress = await scheduleUsecase.getActiveScheduleProgress({ startDate, endDate });
      return { progress, period: periodUnit };
    },
    enabled: !isPending,
  });

  const { refetch } = query;
  useEffect(() => {
    // The first fetch may be under way already.
    if (isFocused && !isPending) void refetch({ cancelRefetch: false });
  }, [isFocused, isPending, refetch]);
  return query;
}
