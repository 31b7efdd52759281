import { type ReactNode } from 'react';

import { LeaveReport } from '@/features/questionnaire/leave-report';
import { ReportProvider, useReportOfScreen } from '@/features/questionnaire/report-provider';

/** For screens that are opened from the questions. Nobody has anything to look at when the report has left the phone. */
export function ReportScreen({ children }: { children: ReactNode }) {
  const report = useReportOfScreen();
  return report ? <ReportProvider report={report}>{children}</ReportProvider> : <LeaveReport />;
}
