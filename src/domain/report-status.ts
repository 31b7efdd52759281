/** The status of a schedule's report as a number. */
export enum ReportStatusLevel {
  COMPLETE = 2,
  DRAFT = 1,
  NO_REPORT = 0,
}
