import { type ReportKey, reportService } from '@/audits/reports/report-service';

/** A screen may know its report by the id that it had before it reached the server. */
export const presentReport = <Key extends ReportKey>(report: Key): Key => ({
  ...report,
  firebaseReportID: reportService.getPresentID(report.firebaseReportID),
});
