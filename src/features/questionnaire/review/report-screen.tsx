import { type ReactNode } from 'react';

import { ReportProvider, useReportOfScreen } from '@/features/questionnaire/report-provider';
import { ReturnToSchedules } from '@/features/questionnaire/return-to-schedules';

/** For screens that are opened from the questions. Nobody has anything to look at when the report has left the phone. */
export function ReportScreen({ children }: { children: ReactNode }) {
  const report = useReportOfScreen();
  return report ? <ReportProvider report={report}>{children}</ReportProvider> : <ReturnToSchedules />;
}
