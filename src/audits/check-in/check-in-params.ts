import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { type Coordinates } from '@/domain/coordinates';
import { dayjs } from '@/domain/dates';
import { type SiteScheduleDetail } from '@/domain/schedule';

const DAY = 'YYYY-MM-DD';

/** What a check-in tells the server. It reads the metadata as they are here, with and without a network. */
export const buildCheckInParams = (
  schedule: SiteScheduleDetail,
  coordinates: Coordinates,
): StartCheckInReportParams => ({
  coordinates,
  date: dayjs(schedule.scheduledDate).format(DAY),
  deviceTimeIn: dayjs().format(),
  scheduleID: schedule.scheduleID,
  type: schedule.scheduleType,
  metadata: {
    deviceSettings: { automaticDateTimeSetting: 'enabled', isDeviceTimeChanged: false },
    offline: {
      isCheckInOffline: false,
      isDownloadedScheduleExpired: false,
      scheduleDownloadTime: dayjs().format(DAY),
      scheduleExpiryTime: dayjs().add(1, 'hour').format(DAY),
    },
  },
});
