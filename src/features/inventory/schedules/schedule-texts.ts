/*
 * Puts a schedule, its offer and its status into the words and colours shown by the list item and
 * the sheet. The functions keep no state and get the translations as an argument, so they can be
 * called outside of hooks. Times of day are minutes since midnight. `isCounted` is the shared rule
 * behind both the counts text and the colour of a completed schedule.
 */
import { dayjs } from '@/domain/dates';
import { getSiteTime } from '@/domain/site-clock';
import { type ScheduleStatusEnum, type SKUSchedule, type StockOffer } from '@/domain/stock-schedule';
import { type Translations } from '@/i18n/locales';

/**
 * Days of the week in a schedule count from 1, so 1 is "Mon" and 7 is "Sun".
 */
const dayNames = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'];

/** Audits of a week or month that may be done on any of its days are counted. */
export const isCounted = ({ scheduleDetails: { frequency, routineConfig } }: SKUSchedule) =>
  (frequency === 'weekly' || frequency === 'monthly') && !routineConfig.hasSpecificDays;

/** "1/3"; nothing for others. */
export const getCountsText = (schedule: SKUSchedule) =>
  isCounted(schedule) && schedule.totalScheduled > 0 ? `${schedule.totalCompleted}/${schedule.totalScheduled}` : '';

/**
 * The day is only a carrier for the time. Minutes beyond 59 run over into hours: 480 gives "8:00
 * AM" and 810 gives "1:30 PM".
 */
const formatScheduleTime = (minutes: number) => dayjs(0).startOf('day').minute(minutes).format('h:mm A');

export function getTimeText({ scheduleDetails: { timeConfig } }: SKUSchedule, LL: Translations): string {
  const { hasDeadline, startTime, endTime } = timeConfig;
  // Compared with undefined and not tested for being falsy, because 0 is midnight and a proper
  // start.
  if (!hasDeadline || startTime === undefined || endTime === undefined) return LL.schedule.schedule.startAnytime();
  const { starts, ends } = LL.inventory.schedules;
  return `${starts()} ${formatScheduleTime(startTime)} - ${ends()} ${formatScheduleTime(endTime)}`;
}

export function getRoutineText({ scheduleDetails }: SKUSchedule, LL: Translations): string {
  const texts = LL.inventory.schedules;
  const { frequency, routineConfig } = scheduleDetails;
  const { daysOfWeek, totalOccurencesWeek, datesOfMonth, totalOccurencesMonth, datesCustom } = routineConfig;
  if (frequency === 'weekly') {
    // Copied before sorting, since `sort` would reorder the schedule's own list. Days 3 and 1
    // become "Mon, Wed".
    const days = [...(daysOfWeek ?? [])].sort((one, other) => one - other).map((day) => dayNames[day - 1]);
    if (days.length > 0) return `${texts.every()} ${days.join(', ')}`;
    // Reached only if no days are named. A total of 0 or undefined falls through to the general
    // text at the end.
    if (totalOccurencesWeek) return `${texts.repeats()} ${totalOccurencesWeek} ${texts.timesAWeek()}`;
  }
  if (frequency === 'monthly') {
    if (datesOfMonth?.length) return texts.repeatsMultiple();
    if (totalOccurencesMonth) return `${texts.repeats()} ${totalOccurencesMonth} ${texts.timesAMonth()}`;
  }
  // Also the answer for a weekly or monthly schedule that has neither days nor a total.
  return frequency === 'custom' && datesCustom?.length ? texts.occursMultipleDates() : texts.occursMultiple();
}

/** Without a time zone of the site, the phone's counts. */
export function getZoneText({ timezone }: SKUSchedule): string {
  const zone = timezone.trim() || dayjs.tz.guess();
  // The offset is the present one, so it changes with daylight saving time where a zone has it.
  // Asia/Jakarta gives "Asia/Jakarta (GMT +07:00)".
  return `${zone} (GMT ${getSiteTime(dayjs(), zone).format('Z')})`;
}

export function getActionText(offer: StockOffer, LL: Translations): string {
  const { starts, reportAvailable, checkinPassed } = LL.inventory.schedules;
  // There is no default on purpose of the types: with strict null checks, a new kind of offer
  // without a case fails to compile.
  switch (offer.kind) {
    case 'continue':
      return `${LL.common.continue()} >`;
    case 'check-in':
      return `${LL.schedule.schedule.teamAudit.tapToStart()} >`;
    case 'later':
      // The minute counts from midnight, as in a schedule's window: 480 reads "Starts 8:00 AM" in
      // English.
      return `${starts()} ${formatScheduleTime(offer.minute)}`;
    case 'another-day':
      return `${starts()} ${dayjs(offer.day).format('D MMM YYYY')}`;
    case 'done':
      return reportAvailable();
    case 'passed':
      return checkinPassed();
  }
}

export function getStatusLook(status: ScheduleStatusEnum, schedule: SKUSchedule, LL: Translations) {
  // A schedule can be completed for now with more audits to come in its week or month. At 1 of 3
  // the word stays grey; at 3 of 3, or if nothing is counted, it is green.
  const isPartDone = isCounted(schedule) && schedule.totalCompleted < schedule.totalScheduled;
  const looks = {
    completed: { text: LL.common.completed(), color: isPartDone ? '#8F8F8F' : '#0BBB45' },
    'in-progress': { text: LL.common['in-progress'](), color: '#FFBC2B' },
    overdue: { text: LL.common.overdue(), color: '#FF0000' },
    'not-started': { text: LL.common.notStarted(), color: '#8F8F8F' },
  } as const;
  return looks[status];
}
