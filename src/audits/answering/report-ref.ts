import { type ReportKey, reportService } from '@/audits/reports/report-service';

/** A report, by the id with which it was opened. It may get another one meanwhile. */
export type ReportRef =
  | { kind: 'single'; reportID: string }
  /** A section of a team's report, with its place from 0. On the phone it is a report of its own. */
  | { kind: 'section'; teamReportID: string; index: number };

/** From an address, or from a key of the phone's store. */
export function refOf({ firebaseReportID, auditType, sectionIndex }: ReportKey): ReportRef {
  if (auditType !== 'team') return { kind: 'single', reportID: firebaseReportID };
  if (sectionIndex === undefined) throw new Error('Section index is required for team audit');
  return { kind: 'section', teamReportID: firebaseReportID, index: sectionIndex };
}

export const keyOf = (ref: ReportRef): ReportKey =>
  ref.kind === 'single'
    ? { firebaseReportID: ref.reportID }
    : { firebaseReportID: ref.teamReportID, auditType: 'team', sectionIndex: ref.index };

/** By the id that the report has now. */
export const presentKeyOf = (key: ReportKey): ReportKey => ({
  ...key,
  firebaseReportID: reportService.getPresentID(key.firebaseReportID),
});
