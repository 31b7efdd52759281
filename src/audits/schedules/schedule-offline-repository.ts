import { getScheduleKey, isSameSchedule } from '@/domain/same-schedule';
import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import { ScheduleSiteStatus } from '@/domain/schedule-status';
import { ActiveScheduleViewByEnum } from '@/domain/schedule-types';
import { withoutNulls } from '@/domain/without-nulls';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { storage } from '@/services/stores/storage';

import { type ScheduleQueryParams } from './schedule-repository';

export class NotOnPhoneError extends Error {
  constructor() {
    super('The schedules of this day are not on the phone');
  }
}

/** Whether the reply may lack audits of the day. In groups by type, those without one are missing. */
function isPartial({ search, siteIds, statuses, userIds, types, scheduleType, viewBy }: ScheduleQueryParams): boolean {
  const isFiltered = [search, siteIds, statuses, userIds, types, scheduleType].some((filter) => filter?.length);
  return isFiltered || viewBy === ActiveScheduleViewByEnum.SCHEDULE_TYPE;
}

/** Rows that are new come behind the others. */
function inOrderOf(known: SiteScheduleDetail[], rows: SiteScheduleDetail[]): SiteScheduleDetail[] {
  const places = new Map(known.map((row, place) => [getScheduleKey(row), place]));
  const placeOf = (row: SiteScheduleDetail) => places.get(getScheduleKey(row)) ?? known.length;
  return [...rows].sort((one, other) => placeOf(one) - placeOf(other));
}

const KEY_START = 'activeSchedule';

/** Earlier versions stored what servers send as null. */
const readRows = (text: string): SiteScheduleDetail[] => withoutNulls(JSON.parse(text));

/** The audits of each day that was shown, for times without a network. They go when the person signs out. */
export class ScheduleOfflineRepository {
  getActiveScheduleKey({ startDate, endDate }: ScheduleQueryParams): string {
    return `${KEY_START}${JSON.stringify({ startDate, endDate })}`;
  }

  /** All audits of the day, whatever else the query asks for. */
  getActiveSchedule(query: ScheduleQueryParams): SiteScheduleDetail[] {
    const text = storage.getString(this.getActiveScheduleKey(query));
    if (!text) throw new NotOnPhoneError();
    return readRows(text);
  }

  /** Takes what is there of a reply; one that lacks audits would hide them later, so it changes nothing. */
  saveActiveSchedule(query: ScheduleQueryParams, { details }: ActiveScheduleDetails): void {
    if (isPartial(query)) return;
    const rows = details.flatMap(({ schedules }) =>
      query.viewBy === ActiveScheduleViewByEnum.STATUS ? (schedules.all ?? []) : Object.values(schedules).flat(),
    );
    const { viewBy = ActiveScheduleViewByEnum.NONE, sortFields } = query;
    const isInOwnOrder = viewBy === ActiveScheduleViewByEnum.NONE && !sortFields;
    // Otherwise the ungrouped day would open in the order of the groups, and its rows jump away from a press.
    this.save(query, isInOwnOrder || !this.hasDay(query) ? rows : inOrderOf(this.getActiveSchedule(query), rows));
  }

  private hasDay(query: ScheduleQueryParams): boolean {
    return Boolean(storage.getString(this.getActiveScheduleKey(query)));
  }

  /** Whether the day's list, as it was fetched last, says that the report isn't open any more. */
  isOver(schedule: SiteScheduleDetail): boolean {
    const ofDay = { startDate: schedule.scheduledDate, endDate: schedule.scheduledDate };
    const row = this.hasDay(ofDay) && this.getActiveSchedule(ofDay).find((one) => isSameSchedule(one, schedule));
    if (!row) return false;
    // An adhoc audit that is done can be begun again.
    const isOther = schedule.scheduleType === 'adhoc' && row.firebaseReportID !== schedule.firebaseReportID;
    return isOther || row.status === ScheduleSiteStatus.COMPLETED;
  }

  /** What this phone did to an audit, until the day is fetched again: the network may go before that. */
  private updateSchedule(schedule: SiteScheduleDetail, change: Partial<SiteScheduleDetail>): void {
    const ofDay = { startDate: schedule.scheduledDate, endDate: schedule.scheduledDate };
    if (!this.hasDay(ofDay)) return;
    const rows = this.getActiveSchedule(ofDay);
    this.save(
      ofDay,
      rows.map((row) => (isSameSchedule(row, schedule) ? { ...row, ...change } : row)),
    );
  }

  setBegun(schedule: SiteScheduleDetail, firebaseReportID: string | undefined): void {
    this.updateSchedule(schedule, { firebaseReportID, status: ScheduleSiteStatus.IN_PROGRESS });
  }

  setNotBegun(schedule: SiteScheduleDetail): void {
    const begunAnew = { firebaseReportID: undefined, status: ScheduleSiteStatus.NOT_STARTED, totalAnswered: 0 };
    this.updateSchedule(schedule, begunAnew);
  }

  /** An adhoc audit can be begun again. */
  setSubmitted(schedule: SiteScheduleDetail, totalAnswered = schedule.totalAnswered): void {
    if (schedule.scheduleType === 'adhoc') this.setNotBegun(schedule);
    else this.updateSchedule(schedule, { status: ScheduleSiteStatus.COMPLETED, totalAnswered });
  }

  /** For callers that know only the report of the audit, as a team that shares one. */
  setReportSubmitted(firebaseReportID: string): void {
    const days = storage.keys().filter((key) => key.startsWith(KEY_START));
    const rows = days.flatMap((key) => readRows(storage.getString(key) ?? '[]'));
    const schedule = rows.find((row) => row.firebaseReportID === firebaseReportID);
    if (schedule) this.setSubmitted(schedule);
  }

  private save(query: ScheduleQueryParams, rows: SiteScheduleDetail[]) {
    try {
      storage.set(this.getActiveScheduleKey(query), JSON.stringify(rows));
    } catch (error) {
      // The person has the list itself.
      observabilitySentry.logError(error);
    }
  }
}

export const scheduleOfflineRepository = new ScheduleOfflineRepository();
