import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { currentLL } from '@/i18n/i18n-context';
import { type RefusalError } from '@/services/api/refusal-error';
import { failureReason } from '@/services/query/mutation-failure';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** The server's word when somebody else has emptied the section. The mark at its end belongs to the text. */
const SECTION_RESET = "Section may have been reset by another user'";

/** The section that this person lost last, as its screens tell it. */
export const lostSectionAtom = personalCell<{ cacheKey: string; title: string; description: string } | null>(null);

/** Somebody else has the section now, or has emptied it. */
export class LostSectionError extends Error {
  override readonly name = 'LostSectionError';
}

/** Its answers are gone on the server, and so they are here: nobody may bring them back by accident. */
export function loseResetSection(key: ReportKey, refusal: string): void {
  if (refusal !== SECTION_RESET) return;
  const { title, description } = currentLL().questionnaire.teamReport.sectionReset;
  const cacheKey = reportService.getCacheKey(key);
  rootStateStore.set(lostSectionAtom, { cacheKey, title: title(), description: description() });
  reportService.removeCache(key);
  throw new LostSectionError(title());
}

/** Somebody was first, while this phone had no network. Its answers are nowhere else, so they stay. */
export function loseTakenSection(key: ReportKey, refusal: RefusalError): never {
  const { title, answersStay } = currentLL().questionnaire.teamReport.sectionTaken;
  const cacheKey = reportService.getCacheKey(key);
  const description = `${failureReason(refusal)}. ${answersStay()}`;
  rootStateStore.set(lostSectionAtom, { cacheKey, title: title(), description });
  throw new LostSectionError(description);
}
