import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { dayjs } from '@/domain/dates';
import { describeDuration } from '@/domain/durations';
import { atMinuteOfDay } from '@/domain/minute-of-day';
import { isScheduleActiveByDateTime } from '@/domain/schedule-day-status';
import { isUserWithinTheSiteRadius } from '@/domain/site-radius';

import { type Backend } from './backend';
import { type AuditReport, newReport } from './data/reports';
import { possibleTodays } from './data/sampling';
import { isDueOn, type Schedule } from './data/schedules';
import { type User } from './data/users';
import { enteredSchema, save, withEntries } from './reports';
import { currentQuestionnaires, ownSchedules } from './schedules';

export const checkInSchema = z.strictObject({
  scheduleID: z.string(),
  type: z.string(),
  date: z.iso.date(),
  coordinates: z.strictObject({ latitude: z.number(), longitude: z.number() }),
  deviceTimeIn: z.iso.datetime({ offset: true }),
  /** The phone's word counts for nothing here. */
  metadata: z.strictObject({
    deviceSettings: z.strictObject({ automaticDateTimeSetting: z.string(), isDeviceTimeChanged: z.boolean() }),
    offline: z.strictObject({
      isCheckInOffline: z.boolean(),
      isDownloadedScheduleExpired: z.boolean(),
      scheduleDownloadTime: z.iso.date(),
      scheduleExpiryTime: z.iso.date(),
    }),
  }),
  onlyCreateReport: z.boolean().optional(),
  /** What was entered since a check-in without a network. `deviceTimeIn` and `coordinates` are of that check-in, too. */
  offlineReport: enteredSchema.optional(),
});

type CheckInRequest = z.output<typeof checkInSchema>;

/** The app knows these texts, or parts of them, as refusals that are no faults. */
const refusal = (message: string) => new HTTPException(403, { message });

/**
 * Gives the unfinished report of the audit, or begins one if the rules allow it.
 *
 * What was begun before isn't judged again: the phone may have been offline at the site and have found a network only now
 * and somewhere else. A check-in without a network was judged there by the same rules, and to judge it here, by what
 * the phone says of place and time, would add nothing but ways to lose it. The submission is judged in any case.
 */
export function checkIn(backend: Backend, user: User, request: CheckInRequest): AuditReport {
  const schedule = ownSchedules(backend, user).find((own) => own.scheduleID === request.scheduleID);
  if (!schedule) throw refusal('Schedule is not defined');
  if (schedule.auditType === 'team') throw refusal('Check-in is not allowed: this is the audit of a team');
  return openReport(backend, user, schedule, request);
}

export function openReport(backend: Backend, user: User, schedule: Schedule, request: CheckInRequest): AuditReport {
  const { date, coordinates, deviceTimeIn, offlineReport } = request;
  const { data } = backend;
  const ofDay = data.reports
    .all()
    .filter(({ scheduleKey, datetimeScheduled }) => scheduleKey === schedule.scheduleID && datetimeScheduled === date);
  const known =
    ofDay.find(({ status }) => status === 'draft') ??
    (offlineReport && ofDay.find((report) => report.deviceTimeIn === deviceTimeIn));
  if (known) return known;
  if (!schedule.isAdhocOnly && ofDay.some(({ status }) => status === 'complete')) {
    throw refusal('Check-in is not allowed: this audit has been submitted already');
  }

  const site = data.sites.get(schedule.siteID);
  const organization = data.organizations.get(user.organizationID);
  const questionnaire =
    findVersion(backend, user, offlineReport?.questionnaire) ??
    currentQuestionnaires(backend, user.organizationID).get(schedule.questionnaireIndexID);
  if (!site || !organization) throw refusal('Site Not Found or Disabled');
  if (!questionnaire) throw refusal('Check-in is not allowed: the questionnaire is missing');
  if (!offlineReport) {
    if (site.disabled) throw refusal('Site Not Found or Disabled');
    if (!isUserWithinTheSiteRadius(coordinates, organization, site)) throw refusal('User Outside the Check-in Radius');
    judgeTime(schedule, date, site.timezone ?? 'Asia/Jakarta', backend.now());
  }

  const now = backend.now();
  const begun = newReport({
    schedule,
    site,
    questionnaire,
    date,
    now,
    deviceTimeIn,
    coordinates,
    auditor: user.userID,
  });
  return save(backend, offlineReport ? withEntries(begun, offlineReport) : begun);
}

function judgeTime(schedule: Schedule, date: string, timeZone: string, now: Date): void {
  if (!isDueOn(schedule, date)) throw refusal('Invalid schedule date');
  if (possibleTodays(now).every((today) => today < date)) throw refusal("Can't check in to the future date schedule");
  if (schedule.isAdhocOnly) return;

  const { startTime, endTime, enforceCheckIn, enforceCheckOut } = schedule;
  const day = dayjs.tz(date, timeZone);
  const { passCheckInTime, passCheckOutTime } = isScheduleActiveByDateTime(day, dayjs(now), startTime, endTime);
  const distance = Math.abs(atMinuteOfDay(day, startTime ?? 0).diff(now, 'minute'));
  const duration = describeDuration(distance);
  if (enforceCheckIn && !passCheckInTime) throw refusal(`You are ${duration} early for check-in the schedule`);
  if (enforceCheckOut && passCheckOutTime) throw refusal(`You are ${duration} late for check-in the schedule`);
}

function findVersion({ data }: Backend, { organizationID }: User, questionnaireID = '') {
  const version = data.questionnaires.get(questionnaireID);
  return version?.organizationID === organizationID ? version : undefined;
}
