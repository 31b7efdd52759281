import { type SiteScheduleDetail } from './schedule';

/** Whether two rows are the same audit on the same day. */
export const isSameSchedule = (one: SiteScheduleDetail, other: SiteScheduleDetail): boolean =>
  one.scheduleID === other.scheduleID &&
  one.scheduleType === other.scheduleType &&
  one.siteID === other.siteID &&
  one.scheduledDate === other.scheduledDate &&
  one.questionnaireID === other.questionnaireID;
