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

/** Of teams, the audits that are under way, also those of other days. */
const OPEN_TEAMS = `${KEY_START}OfTeams`;

/** What a row says when its report was thrown away. */
export const notBegun = {
  firebaseReportID: undefined,
  status: ScheduleSiteStatus.NOT_STARTED,
  totalAnswered: 0,
  isPendingUpload: undefined,
} satisfies Partial<SiteScheduleDetail>;

/** The audits of each day that was shown, for times without a network. They go when the person signs out. */
export class ScheduleOfflineRepository {
  getActiveScheduleKey({ startDate, endDate }: ScheduleQueryParams): string {
    return `${KEY_START}${JSON.stringify({ startDate, endDate })}`;
  }

  /** All audits of the day, whatever else the query asks for. */
  getActiveSchedule(query: ScheduleQueryParams): SiteScheduleDetail[] {
    const rows = this.read(this.getActiveScheduleKey(query));
    if (!rows) throw new NotOnPhoneError();
    return rows;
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
    const key = this.getActiveScheduleKey(query);
    const known = isInOwnOrder ? undefined : this.read(key);
    this.save(key, known ? inOrderOf(known, rows) : rows);
  }

  listOpenTeams(): SiteScheduleDetail[] {
    const isOpen = ({ firebaseReportID, status }: SiteScheduleDetail) =>
      firebaseReportID && status !== ScheduleSiteStatus.COMPLETED;
    return (this.read(OPEN_TEAMS) ?? []).filter(isOpen);
  }

  saveOpenTeams(rows: SiteScheduleDetail[]): void {
    this.save(OPEN_TEAMS, rows);
  }

  /** Whether the day's list, as it was fetched last, says that the report isn't open any more. */
  isOver(schedule: SiteScheduleDetail): boolean {
    const row = this.read(this.getDayKey(schedule))?.find((one) => isSameSchedule(one, schedule));
    if (!row) return false;
    // An adhoc audit that is done can be begun again.
    const isOther = schedule.scheduleType === 'adhoc' && row.firebaseReportID !== schedule.firebaseReportID;
    return isOther || row.status === ScheduleSiteStatus.COMPLETED;
  }

  /** What this phone did to an audit, until the day is fetched again: the network may go before that. */
  private updateSchedule(schedule: SiteScheduleDetail, change: Partial<SiteScheduleDetail>): void {
    for (const key of [this.getDayKey(schedule), OPEN_TEAMS]) {
      const rows = this.read(key);
      const changed = rows?.map((row) => (isSameSchedule(row, schedule) ? { ...row, ...change } : row));
      if (changed) this.save(key, changed);
    }
  }

  setBegun(schedule: SiteScheduleDetail, firebaseReportID: string | undefined): void {
    const begun = { firebaseReportID, status: ScheduleSiteStatus.IN_PROGRESS };
    this.updateSchedule(schedule, begun);
    if (schedule.auditType !== 'team') return;
    const others = this.listOpenTeams().filter((row) => !isSameSchedule(row, schedule));
    this.saveOpenTeams([...others, { ...schedule, ...begun }]);
  }

  setNotBegun(schedule: SiteScheduleDetail): void {
    this.updateSchedule(schedule, notBegun);
  }

  /** An adhoc audit can be begun again. */
  setSubmitted(schedule: SiteScheduleDetail, totalAnswered = schedule.totalAnswered): void {
    if (schedule.scheduleType === 'adhoc') this.setNotBegun(schedule);
    else this.updateSchedule(schedule, { status: ScheduleSiteStatus.COMPLETED, totalAnswered });
  }

  /** For callers that know only the report of the audit, as a team that shares one. */
  setReportSubmitted(firebaseReportID: string): void {
    const rows = storage.keys().flatMap((key) => (key.startsWith(KEY_START) && this.read(key)) || []);
    const schedule = rows.find((row) => row.firebaseReportID === firebaseReportID);
    if (schedule) this.setSubmitted(schedule);
  }

  private getDayKey({ scheduledDate }: SiteScheduleDetail): string {
    return this.getActiveScheduleKey({ startDate: scheduledDate, endDate: scheduledDate });
  }

  private read(key: string): SiteScheduleDetail[] | undefined {
    const text = storage.getString(key);
    // Earlier versions stored what servers send as null.
    return text ? withoutNulls(JSON.parse(text)) : undefined;
  }

  private save(key: string, rows: SiteScheduleDetail[]) {
    try {
      storage.set(key, JSON.stringify(rows));
    } catch (error) {
      // The person has the list itself.
      observabilitySentry.logError(error);
    }
  }
}

export const scheduleOfflineRepository = new ScheduleOfflineRepository();
