import { getScheduleKey } from '@/domain/same-schedule';
import { type SiteScheduleDetail } from '@/domain/schedule';

/** Tells one row of a list from all others; `place` does so for audits that are planned twice. */
export const scheduleKey = (schedule: SiteScheduleDetail, place: number) => `${getScheduleKey(schedule)}-${place}`;
