import { type Coordinates } from './coordinates';
import { type ScheduleSiteStatus } from './schedule-status';
import { type ScheduleDetailTypes } from './schedule-types';
import { type SelfieSignature } from './signatures';

/** Done by one auditor, or by a team that shares the sections. */
export type AuditType = 'single' | 'team';

/** When a schedule may be checked in and out, in minutes after midnight at the site. */
export interface ScheduleWindow {
  startTime?: number | null;
  /** Nothing and 0 mean 23:59. */
  endTime?: number | null;
  enforceCheckIn?: boolean;
  enforceCheckOut?: boolean;
}

/**
 * One row of the schedule lists: an audit that is due at a site on a day.
 * The ids of schedules, questionnaires and sites hold no "_", so that ids joined with it can be taken apart again.
 */
export interface SiteScheduleDetail extends ScheduleWindow {
  scheduleID: string;
  /** The `questionnaireIndexID` of the questionnaire. */
  questionnaireID: string;
  questionnaireName?: string;
  siteID: string;
  siteName?: string;
  /** "YYYY-MM-DD" */
  scheduledDate: string;
  scheduleType: ScheduleDetailTypes;
  auditType?: AuditType;
  status: ScheduleSiteStatus;
  /** It stands in today's list because it was begun on another day and isn't submitted yet. */
  isOfEarlierDay?: boolean;
  /** The report on this phone waits for its upload. */
  isPendingUpload?: boolean;
  /** The server's id has 24 characters, exactly one of them "_"; a report started offline has a longer one without. */
  firebaseReportID?: string;
  totalAnswered?: number;
  totalQuestion?: number;
  /** The window as shown. */
  scheduleDuration?: string;
  teamAuditDetails?: { totalSection: number; completedSection: number };
  siteTimezone?: string;
  siteCoordinates?: Coordinates | null;
  /** As `radius` and `radiusCustom` of the site. */
  siteRadius?: string;
  siteRadiusCustom?: number;
  /** How many signatures the report needs. */
  signatures?: number;
  selfieSignatures?: SelfieSignature[];
  emailTargets?: string[];
}

/** The rows of one day, grouped as the request's `viewBy` asked. */
export interface ScheduleDay {
  date: string;
  schedules: Record<string, SiteScheduleDetail[]>;
}

export interface ActiveScheduleDetails {
  totalPercentage?: number;
  details: ScheduleDay[];
  /** Nobody knows the audits of the day itself: these are only what the phone holds of earlier days. */
  isDayMissing?: true;
}
