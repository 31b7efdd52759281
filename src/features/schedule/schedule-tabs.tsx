import { ScheduleTabType, useScheduleTabController } from '@/audits/schedules/schedule-screen-controller';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Tabs } from '@/ui';

export function ScheduleTabs() {
  const { LL } = useI18nContext();
  const { activeTab, setActiveTab } = useScheduleTabController();
  const { runWithConnectivityCheck } = useConnectivity();
  const { DAILY, ACTIVE_PERIOD } = ScheduleTabType;
  return (
    <Tabs<string>
      activeTab={activeTab}
      tabs={[
        { value: DAILY, label: LL.schedule.schedule.tab.daily(), onPress: () => setActiveTab(DAILY) },
        {
          value: ACTIVE_PERIOD,
          label: LL.schedule.schedule.tab.activeSchedules(),
          onPress: runWithConnectivityCheck(() => setActiveTab(ACTIVE_PERIOD)),
        },
      ]}
    />
  );
}
