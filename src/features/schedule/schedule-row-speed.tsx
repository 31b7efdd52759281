/*
 * Feeds 200 made-up schedules to the kit's speed example, which draws them with the same row
 * component as the schedule lists.
 */
import { type SiteScheduleDetail } from '@/domain/schedule';
import { RowSpeed } from '@/ui/kit-page/speed-example';

import { ScheduleListItem } from './schedule-list-item';

/**
 * The rows differ only in their place, which also keeps the IDs unique.
 */
const schedules = Array.from({ length: 200 }, (_, place): SiteScheduleDetail => ({
  scheduleID: `standards-${place}`,
  questionnaireID: 'standards',
  questionnaireName: `Store Standards Audit ${place}`,
  siteID: 'kota-tua',
  siteName: 'Corner Shop Kota Tua',
  scheduledDate: '2026-03-04',
  scheduleType: 'scheduled',
  status: 'in-progress',
  totalAnswered: 4,
  totalQuestion: 16,
  scheduleDuration: '06:00 AM - 11:00 AM',
}));

/**
 * Without an `onPress` a row can't be pressed and has no press style, so this keeps the rows like
 * those of a list in use.
 */
const nothing = () => undefined;

export const ScheduleRowSpeed = () => (
  <RowSpeed
    name={`${schedules.length} schedule rows`}
    rows={schedules}
    draw={(schedule) => <ScheduleListItem schedule={schedule} onPress={nothing} />}
    textsOf={({ questionnaireName, status, scheduleDuration, totalAnswered, siteName, scheduleType }) => [
      [questionnaireName, status],
      [scheduleDuration],
      [totalAnswered],
      [siteName, scheduleType],
    ]}
  />
);
