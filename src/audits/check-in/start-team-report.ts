/*
 * Turns a row of the schedule list into the address of a team's lobby. In offline mode it sends
 * nothing and only looks whether the query cache holds what the lobby needs. Otherwise it sends
 * the check-in, with a lookup that can tell from the server's lists whether a start went through,
 * and then notes the report's id for the row. A start that fails gives a TeamAuditError with a
 * code, but a RefusalError is passed on unchanged.
 */
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { fetchRows } from '@/audits/schedules/schedule-usecase';
import { type LobbyAddress } from '@/audits/team/lobby-address';
import { isUnderWay, teamReportIDOf } from '@/audits/team/prepare-team-audits';
import { TeamAuditError } from '@/audits/team/team-audit-error';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { teamRepository } from '@/audits/team/team-repository';
import { type Coordinates } from '@/domain/coordinates';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { buildCheckInParams } from './check-in-params';

/** Begins the audit of a team, or joins those who have. Without a network the phone must have its lobby. */
export async function startTeamReport(schedule: SiteScheduleDetail, coordinates: Coordinates): Promise<LobbyAddress> {
  return connectivityStateRepository.getEnabledOfflineMode()
    ? startOffline(schedule)
    : startOnline(schedule, coordinates);
}

function startOffline(schedule: SiteScheduleDetail): LobbyAddress {
  const { siteID, siteName, scheduleID: scheduleId } = schedule;
  const reportId = teamReportIDOf(schedule);
  // Looks only for presence: an empty list counts, and so does an old one.
  const isOnPhone = (key: readonly unknown[]) => queryClient.getQueryData(key) !== undefined;
  if (!isOnPhone(teamReportQueryKeys.reportSections(reportId))) throw new TeamAuditError('offlineLobbyDataMissing');
  if (!isOnPhone(teamReportQueryKeys.reportMembers(reportId))) throw new TeamAuditError('offlineMemberDataMissing');
  return { reportId, scheduleId, siteID, siteName };
}

/** The day's list tells whether the audit is under way, and its members, whether this person is there. */
async function findBegun({ scheduleID, siteID, siteName, scheduledDate }: SiteScheduleDetail) {
  const rows = await fetchRows(scheduledDate);
  // The row is fetched anew because the caller's may date from before the start. One schedule id
  // isn't enough for a match, the site must be the same too.
  const row = rows.find((one) => one.scheduleID === scheduleID && one.siteID === siteID && isUnderWay(one));
  if (!row) return undefined;
  const reportID = teamReportIDOf(row);
  const { auditors } = await teamRepository.getMembers(reportID);
  // An audit under way may have been begun by a colleague while this person's own start got lost.
  // With "ana" signed in and only "bram" among the auditors, the result is undefined.
  const isThere = auditors.some(({ userID }) => userID === lastSignedInUser.get());
  return isThere ? { reportID, scheduleID, siteID, siteName } : undefined;
}

async function startOnline(schedule: SiteScheduleDetail, coordinates: Coordinates): Promise<LobbyAddress> {
  const started = await teamRepository
    .startReport(buildCheckInParams(schedule, coordinates), () => findBegun(schedule))
    .catch((error: unknown) => {
      // These say why.
      if (error instanceof RefusalError) throw error;
      const { scheduleID, siteID } = schedule;
      observabilitySentry.logError(error, { error_type: 'start_team_check_in_report_error', scheduleID, siteID });
      throw new TeamAuditError('checkInApiFailed', { cause: error });
    });
  // Stands after the catch, so a reply without an id is neither logged nor reported as
  // checkInApiFailed.
  if (!started?.reportID) throw new TeamAuditError('reportStartFailed');
  const { reportID: reportId, scheduleID: scheduleId, siteID, siteName } = started;
  // Without a network, the row of the list leads to the report only by this id from now on.
  scheduleOfflineRepository.setBegun(schedule, getFirebaseReportID(reportId));
  return { reportId, scheduleId, siteID, siteName };
}
