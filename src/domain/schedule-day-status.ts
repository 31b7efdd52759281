import { type Dayjs, isInOrder } from './dates';
import { atMinuteOfDay } from './minute-of-day';
import { ReportStatusLevel } from './report-status';
import { getReportStatusLevel, hasDraft, type ReportSummary } from './report-summary';
import { type ScheduleWindow } from './schedule';
import { type ScheduleSiteStatus } from './schedule-status';

export interface ScheduleDayStatus {
  dayStatus: ScheduleSiteStatus;
  allowedToCheckIn: boolean;
  allowedToCheckOut: boolean;
}

const lastMinute = 23 * 60 + 59;

/** In the time zone that `day` carries. */
function getWindow(day: Dayjs, { startTime, endTime }: ScheduleWindow) {
  return { opening: atMinuteOfDay(day, startTime || 0), closing: atMinuteOfDay(day, endTime || lastMinute) };
}

/** Which ends of the window have passed; both bounds belong to it. `startTime` and `endTime` are minutes after midnight. */
export function isScheduleActiveByDateTime(
  day: Dayjs,
  now: Dayjs,
  startTime?: number | null,
  endTime?: number | null,
): { passCheckInTime: boolean; passCheckOutTime: boolean } {
  const { opening, closing } = getWindow(day, { startTime, endTime });
  return { passCheckInTime: isInOrder(opening, now), passCheckOutTime: !isInOrder(now, closing) };
}

export function getScheduleStatus(
  day: Dayjs,
  now: Dayjs,
  window: ScheduleWindow,
  { status }: Pick<ReportSummary, 'status'>,
): ScheduleDayStatus {
  const { passCheckInTime, passCheckOutTime } = isScheduleActiveByDateTime(day, now, window.startTime, window.endTime);
  const isEnforced = Boolean(window.enforceCheckIn || window.enforceCheckOut);
  const reportStatus = getReportStatusLevel(status);
  const isInside = passCheckInTime && !passCheckOutTime;
  const allowed = {
    allowedToCheckIn: isInside || !window.enforceCheckIn,
    allowedToCheckOut: isInside || !window.enforceCheckOut,
  };
  if (!passCheckOutTime) return { dayStatus: reportStatus === 'none' ? 'not-started' : reportStatus, ...allowed };
  if (!isEnforced) return { dayStatus: reportStatus, ...allowed };
  return { dayStatus: status === ReportStatusLevel.COMPLETE ? 'completed' : 'overdue', ...allowed };
}

/** An adhoc audit has no window. */
export const getAdhocStatus = (report: Pick<ReportSummary, 'status'>): ScheduleDayStatus => ({
  dayStatus: hasDraft(report) ? 'in-progress' : 'not-started',
  allowedToCheckIn: true,
  allowedToCheckOut: true,
});

/** The window as text, such as "05 Mar 2024 08:00 AM - 05 Mar 2024 05:00 PM GMT +07:00". */
export function getDurationInfo(window: ScheduleWindow, day: Dayjs, timeZone: string): string {
  const { opening, closing } = getWindow(day.tz(timeZone), window);
  const format = 'DD MMM YYYY hh:mm A';
  return `${opening.format(format)} - ${closing.format(format)} GMT ${closing.format('Z')}`;
}
