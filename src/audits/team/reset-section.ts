import { hasUnsentEntries } from '@/audits/reports/cached-report';
import { saveInTurn } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { currentLL } from '@/i18n/i18n-context';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { getSectionForm } from './section-forms';
import { keyOfSection } from './take-section';
import { TeamAuditError } from './team-audit-error';
import { teamReportQueryKeys } from './team-query-keys';
import { type TeamSection } from './team-records';
import { teamRepository } from './team-repository';
import { findSection, showAsFree } from './team-sections';

interface Person {
  userID: string;
  isLeader: boolean;
}

/** Gives a section back: it begins anew, for anybody. */
export async function resetSection(reportID: string, index: number, person: Person): Promise<void> {
  judgeReset(reportID, index, person);
  const isOffline = connectivityStateRepository.getEnabledOfflineMode();
  const metadata = { reportID, sectionIndex: index, isOffline };
  observabilitySentry.trackFeature({ feature: 'team_section', action: 'reset', metadata });
  if (isOffline) {
    await removeAnswers(reportID, index);
    showAsFree(reportID, index);
  } else {
    await emptySection(reportID, index);
  }
}

/** Fails when this person can't reset the section now. */
export function judgeReset(reportID: string, index: number, person: Person): void {
  const section = findSection(reportID, index);
  if (!section) throw new Error(currentLL().schedule.schedule.teamAudit.resetError());
  if (connectivityStateRepository.getEnabledOfflineMode()) judgeOffline(reportID, section, person);
  else if (section.userID && section.userID !== person.userID && !person.isLeader) {
    throw new TeamAuditError('insufficientPermissions');
  }
}

/**
 * Empties it on the server, and only then on the phone: after a refusal the answers are still there. Who empties the
 * section of somebody else keeps the own answers that came too late for it: no server ever had them.
 */
export async function emptySection(reportID: string, index: number): Promise<void> {
  // What is on its way would take the section again, and fill it.
  await saveInTurn(reportID, async () => {
    const holder = findSection(reportID, index)?.userID;
    await teamRepository.resetSection(reportID, index);
    const isOfOther = holder !== '' && holder !== lastSignedInUser.get();
    const onPhone = reportService.getCache(keyOfSection(reportID, index));
    if (!isOfOther || !onPhone || !hasUnsentEntries(onPhone)) await removeAnswers(reportID, index);
    showAsFree(reportID, index);
  });
  // The downloaded form has the answers that are gone now.
  void queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.sectionForms(reportID) });
  await queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.report(reportID) });
}

/** An app that ends now must not find them in a section that is free. */
async function removeAnswers(reportID: string, index: number): Promise<void> {
  reportService.removeCache(keyOfSection(reportID, index));
  await reportService.settled(keyOfSection(reportID, index));
}

/** Only what the server doesn't know yet can be thrown away without it. */
function judgeOffline(reportID: string, section: TeamSection, { userID }: Person): void {
  const { _offlineCheckIn, _offlineCheckInBy, checkInAt, sectionIdx } = section;
  const isOwn = _offlineCheckInBy === userID && section.userID === userID;
  if (_offlineCheckIn && !isOwn) throw new TeamAuditError('offlineResetOtherUserSection');
  if (!checkInAt) throw new TeamAuditError('offlineResetNotAllowed');
  if (!_offlineCheckIn) throw new TeamAuditError('offlineResetOnlineStartedSection');
  // Without it, nobody could take the section again before there is a network.
  if (!getSectionForm(reportID, sectionIdx)) throw new TeamAuditError('offlineSectionDataMissing');
}
