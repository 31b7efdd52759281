import { currentLL } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
import { getOpenScreen } from '@/services/navigation/open-screen';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

import { LOBBY } from './lobby-address';

/** The server's word for it, in every reply about a team's report that is done. */
const SUBMITTED = 'reportsubmitted';

/** The team's report that was submitted last. `isNews`: somebody still works on it, and must be told. */
export const submittedReportAtom = personalCell<{ reportID: string; isNews: boolean } | null>(null);

export class ReportSubmittedError extends RefusalError {
  override readonly name = 'ReportSubmittedError';

  constructor() {
    super(currentLL().schedule.schedule.teamAudit.reportAlreadySubmitted());
  }
}

/** Fails when the refusal means that the report is done. Who has its lobby open is told so. */
export function checkSubmitted(reportID: string, refusal: string | undefined): void {
  if (refusal !== SUBMITTED) return;
  const isKnown = rootStateStore.get(submittedReportAtom)?.reportID === reportID;
  if (!isKnown && getOpenScreen(LOBBY)?.reportId === reportID) {
    rootStateStore.set(submittedReportAtom, { reportID, isNews: true });
  }
  throw new ReportSubmittedError();
}
