import { hasUnsentAnswers } from '@/audits/reports/cached-report';
import { type ReportUpdate } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { rootStateStore } from '@/services/stores/root-state-store';

import { isSectionResetAtom } from './questionnaire-state';

/** What the server says when somebody else has emptied the section. The mark at its end belongs to the text. */
const SECTION_RESET = "Section may have been reset by another user'";

/** Whether the server has had just these answers last. Nobody notes that for a section of a team: it is always sent. */
export function isKnownToServer(key: ReportKey, { questions = [], ...others }: ReportUpdate['payload']): boolean {
  if (key.auditType === 'team' || Object.keys(others).length > 0) return false;
  const phoneTimes = reportService.getCache(key)?.phoneTimes;
  const { unanswered = [], overtaken = 0 } = phoneTimes ?? {};
  return unanswered.length === overtaken && !hasUnsentAnswers({ questions, phoneTimes });
}

/**
 * Saves answers on the server. `getPayload` is called when the earlier saves of the report have ended, and gives nothing
 * when the report has left the phone by then.
 */
export async function updateReport({
  getPayload,
  ...of
}: Omit<ReportUpdate, 'payload'> & { getPayload: () => ReportUpdate['payload'] | undefined }) {
  try {
    return await saveInTurn(of.firebaseReportID, async () => {
      const payload = getPayload();
      // Sent again, answers that the server knows could undo what another device has entered since.
      if (!payload || isKnownToServer(of, payload)) return undefined;
      return questionnaireUsecase.updateQuestionnaire({ ...of, payload });
    });
  } catch (error) {
    if (error instanceof Error && error.message === SECTION_RESET) rootStateStore.set(isSectionResetAtom, true);
    throw error;
  }
}
