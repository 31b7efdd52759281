import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { currentLL } from '@/i18n/i18n-context';
import { PrivateError } from '@/services/error-reports/private-error';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { teamReportQueryKeys } from './team-query-keys';
import { findSection, showAsFree } from './team-sections';

/** The server's word when somebody else has emptied the section. The mark at its end belongs to the text. */
const SECTION_RESET = "Section may have been reset by another user'";

/** The section that this person lost last, as its screens tell it. */
export const lostSectionAtom = personalCell<{ cacheKey: string; title: string; description: string } | null>(null);

/** Somebody else has the section now, or has emptied it. */
export class LostSectionError extends PrivateError {
  override readonly name = 'LostSectionError';
}

/** The person has the section again. A save that was still on its way may have told the loss once more after it was read. */
export function forgetLoss(key: ReportKey): void {
  const isOfSection = rootStateStore.get(lostSectionAtom)?.cacheKey === reportService.getCacheKey(key);
  if (isOfSection) rootStateStore.set(lostSectionAtom, null);
}

/** Its answers are gone on the server, and so they are here, unless somebody else has begun anew: then those would be lost. */
export function loseResetSection(key: ReportKey, refusal: string): void {
  if (refusal !== SECTION_RESET) return;
  const { sectionReset, sectionTaken } = currentLL().questionnaire.teamReport;
  const { userID, displayName } = findSection(key.firebaseReportID, key.sectionIndex ?? 0) ?? {};
  if (userID && displayName && userID !== lastSignedInUser.get()) {
    loseTakenSection(key, sectionTaken.takenBy({ name: displayName }));
  }
  const { title, description } = sectionReset;
  const cacheKey = reportService.getCacheKey(key);
  rootStateStore.set(lostSectionAtom, { cacheKey, title: title(), description: description() });
  reportService.removeCache(key);
  // Who takes it again without a network takes it anew: the server refuses answers that come without that.
  showAsFree(key.firebaseReportID, key.sectionIndex ?? 0);
  // The downloaded form has the answers that are gone now.
  void queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.sectionForms(key.firebaseReportID) });
  throw new LostSectionError(title());
}

/** Somebody else has it. The answers here are nowhere else, so they stay, and go on only when the person takes it again. */
export function loseTakenSection(key: ReportKey, reason: string): never {
  const { title, answersStay } = currentLL().questionnaire.teamReport.sectionTaken;
  const cacheKey = reportService.getCacheKey(key);
  const description = `${reason}. ${answersStay()}`;
  reportService.noteTimes(key, { isUnclaimed: true, isLost: true }).catch(() => undefined);
  rootStateStore.set(lostSectionAtom, { cacheKey, title: title(), description });
  throw new LostSectionError(description);
}
