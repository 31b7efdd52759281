import { IssueCardSpeed } from '@/features/issues/list/issue-card-speed';
import { ReportRowSpeed } from '@/features/report/report-row-speed';
import { ScheduleRowSpeed } from '@/features/schedule/schedule-row-speed';
import { KitScreen } from '@/ui/kit-page/kit-screen';

export default function KitRoute() {
  return (
    <KitScreen>
      <IssueCardSpeed />
      <ReportRowSpeed />
      <ScheduleRowSpeed />
    </KitScreen>
  );
}
