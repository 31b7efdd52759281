import { type SiteScheduleDetail } from '@/domain/schedule';

/** Tells one row of a list from all others; `place` does so for audits that are planned twice. */
export const scheduleKey = (
  { scheduleID, questionnaireID, siteID, scheduleType, scheduledDate }: SiteScheduleDetail,
  place: number,
) => [scheduleID, questionnaireID, siteID, scheduleType, scheduledDate, place].join('-');
