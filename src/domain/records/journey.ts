/*
 * Sets the fields and fallbacks of planned journeys, the reports on them, tracked positions,
 * statistics and a detail view. The classes are bare tables given to `record`, without methods.
 * They refer to one another by plain ids such as `journeyID` and `journeyReportID`, and nothing
 * here checks that the other record exists. Plans and reports lean on `ifAbsent` where the later
 * classes use `or`, so keep a field's rule when moving it.
 */
import { type ScheduleTypes } from '@/domain/schedule-types';

import { asBoolean, ifAbsent, or } from './fill-rules';
import { record } from './record';
import { nowAsText } from './times';

/** A series of site visits that repeats. */
export class JourneyPlan extends record({
  code: ifAbsent(''),
  journeyName: ifAbsent(''),
  type: ifAbsent<ScheduleTypes>('daily'),
  datesCustom: ifAbsent([]),
  daysOfWeek: ifAbsent([]),
  datesOfMonth: ifAbsent([]),
  assignedAuditors: ifAbsent([]),
  sites: ifAbsent([]),
  questionnaires: ifAbsent([]),
  signatures: ifAbsent(0),
  requireSelfie: asBoolean,
  person: ifAbsent(''),
  emailTargets: ifAbsent([]),
  startDate: ifAbsent(''),
  endDate: ifAbsent(''),
  disabled: asBoolean,
  origin: ifAbsent(''),
  latest: ifAbsent(''),
  createdAt: ifAbsent(''),
  createdBy: ifAbsent(''),
  updatedAt: ifAbsent(''),
  updatedBy: ifAbsent(''),
  departmentID: ifAbsent(''),
  organizationID: ifAbsent(''),
  report: ifAbsent(null),
  activities: ifAbsent([]),
}) {}

/** One user's journey on one day. */
export class JourneyReport extends record({
  code: ifAbsent(''),
  userID: ifAbsent(''),
  journeyID: ifAbsent(''),
  url: ifAbsent([]),
  start: ifAbsent(''),
  end: ifAbsent(''),
  status: ifAbsent(0),
  reportDate: ifAbsent(''),
  hasSubmitQuestionnaire: ifAbsent(false),
  hasEnded: ifAbsent(false),
  sites: ifAbsent([]),
  questionnaires: ifAbsent([]),
  users: ifAbsent([]),
  reports: ifAbsent([]),
  organizationID: ifAbsent(''),
  timezone: ifAbsent(''),
  createdAt: or(nowAsText),
}) {}

/** Where the user was at one moment of a journey. */
export class JourneyTrackingTime extends record({
  code: or(''),
  journeyReportID: or(''),
  userID: or(''),
  latitude: or(0),
  longitude: or(0),
  createdAt: or(nowAsText),
}) {}

/**
 * `shouldCompleteCount` isn't derived from `sites` or `scheduledTo`; whoever builds the record has
 * to keep it in step with them.
 */
export class JourneyStatistic extends record({
  date: or(''),
  organizationID: or(''),
  departmentID: or(''),
  journeyID: or(''),
  journeyName: or(''),
  scheduledTo: or([]),
  sites: or([]),
  questionnaireIndexes: or([]),
  shouldCompleteCount: or(0),
  reports: or([]),
  timezone: or(''),
  journeyStartAt: or(null),
  journeyEndAt: or(null),
}) {}

/**
 * The three lists fall back on empty arrays, so a reader can loop over them without checking
 * first.
 */
export class JourneyDetailVM extends record({
  journeyID: or(''),
  journeyName: or(''),
  visits: or([]),
  scheduledTo: or([]),
  doneBy: or([]),
}) {}
