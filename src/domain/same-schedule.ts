import { type SiteScheduleDetail } from './schedule';

/** The same text for the same audit on the same day. */
export const getScheduleKey = ({
  scheduleID,
  questionnaireID,
  siteID,
  scheduleType,
  scheduledDate,
}: SiteScheduleDetail): string => [scheduleID, questionnaireID, siteID, scheduleType, scheduledDate].join('-');

/** Whether two rows are the same audit on the same day. */
export const isSameSchedule = (one: SiteScheduleDetail, other: SiteScheduleDetail): boolean =>
  one.scheduleID === other.scheduleID &&
  one.scheduleType === other.scheduleType &&
  one.siteID === other.siteID &&
  one.scheduledDate === other.scheduledDate &&
  one.questionnaireID === other.questionnaireID;
