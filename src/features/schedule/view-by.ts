import { scheduleListController } from '@/audits/schedules/schedule-list-controller';
import { useDateParamController, useScheduleParam } from '@/audits/schedules/schedule-screen-controller';
import { dayjs } from '@/domain/dates';
import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { organizationSettingsController } from '@/services/organization/organization-settings';

/** How the day is grouped: an `ActiveScheduleViewByEnum`; any other value means not at all. */
export function useViewByController() {
  const [viewBy, setViewBy] = useScheduleParam<string>('viewBy', {
    initial: ActiveScheduleViewByEnum.NONE,
    parse: String,
  });
  return { viewBy, setViewBy };
}

/** The audits of the chosen day by group, in the order in which they are shown. */
export function useGroupsOfDay() {
  const [day] = useDateParamController();
  const { data } = scheduleListController.useDailyQuery();
  return data?.details.find(({ date }) => dayjs(date).isSame(day, 'day'))?.schedules;
}

/** Whether the organisation tells single audits from those of a team in its lists. */
export function useHasTeamAuditFilter(): boolean {
  const { data } = organizationSettingsController.useFeaturesQuery();
  return data?.features?.devFeatures?.teamAudit?.TEAM_AUDIT_FILTER ?? false;
}
