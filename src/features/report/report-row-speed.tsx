/*
 * Gives RowSpeed 200 sample reports, a function that draws each as a real ReportListItem, and one
 * that lists the same row's texts in four groups.
 */
import { RowSpeed } from '@/ui/kit-page/speed-example';

import { ReportListItem } from './report-list-item';

/**
 * The number in the name is all that differs between rows.
 */
const reports = Array.from({ length: 200 }, (_, place) => ({
  scheduledDate: '04 Mar 2026',
  questionnaireName: `Store Standards Audit ${place}`,
  siteName: 'Corner Shop Kota Tua',
  flagCount: { green: 12, yellow: 1, red: 0 },
  scoreTotal: 20,
  submittedAt: '2026-03-04T03:30:00.000Z',
}));

/**
 * The row requires a handler; here a press has no effect.
 */
const nothing = () => undefined;

export const ReportRowSpeed = () => (
  <RowSpeed
    name={`${reports.length} report rows`}
    rows={reports}
    draw={(report) => <ReportListItem report={report} onDownload={nothing} />}
    textsOf={({ scheduledDate, questionnaireName, siteName, flagCount, scoreTotal, submittedAt }) => [
      [scheduledDate],
      [questionnaireName],
      [...Object.values(flagCount), scoreTotal],
      [siteName, submittedAt],
    ]}
  />
);
