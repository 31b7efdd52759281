/*
 * Holds the figures by which sites are ranked, by flags or by completed schedules; every total is
 * taken from the source and none is computed here.
 */
import { or } from './fill-rules';
import { record } from './record';

/**
 * `totalFlags` isn't summed from the colours: a source with `totalRed: 2` alone gets 0.
 */
export class SiteFlagRank extends record({
  siteID: or(''),
  siteName: or(''),
  city: or(''),
  owners: or([]),
  team: or([]),
  totalRed: or(0),
  totalYellow: or(0),
  totalGreen: or(0),
  totalFlags: or(0),
}) {}

export class SiteCompletionRank extends record({
  siteID: or(''),
  siteName: or(''),
  city: or(''),
  owners: or([]),
  team: or([]),
  totalScheduled: or(0),
  totalCompleted: or(0),
  totalPending: or(0),
  totalMissed: or(0),
  totalAdhocDone: or(0),
}) {}

export class SiteScheduleFlagRankDetail extends record({
  greenFlag: or(0),
  redFlag: or(0),
  yellowFlag: or(0),
  reportsCompleted: or(0),
  reportsMissed: or(0),
}) {}

/**
 * Has no report counts; those in a source are dropped.
 */
export class SiteScheduleFlagRankDetailV2 extends record({
  greenFlag: or(0),
  redFlag: or(0),
  yellowFlag: or(0),
}) {}

/** With the part of the map that shows the ranked sites. */
export class SiteScheduleFlagRankOverview extends record({
  meta: or({ minLatitude: 0, maxLatitude: 0, minLongitude: 0, maxLongitude: 0, zoomFactor: 0 }),
  statistics: or([]),
}) {}

/**
 * Follows the field list above, but isn't a subclass.
 */
export class SiteScheduleFlagRankOverviewV2 extends record(SiteScheduleFlagRankOverview.fields) {}
