import { type ReportUpdate } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { rootStateStore } from '@/services/stores/root-state-store';

import { isSectionResetAtom } from './questionnaire-state';

/** The server's word for it, with its last character. */
const SECTION_RESET = "Section may have been reset by another user'";

/** Saves answers on the server. `getPayload` is called when the earlier saves of the report have ended. */
export async function updateReport({
  getPayload,
  ...of
}: Omit<ReportUpdate, 'payload'> & { getPayload: () => ReportUpdate['payload'] }) {
  try {
    return await saveInTurn(of.firebaseReportID, () =>
      questionnaireUsecase.updateQuestionnaire({ ...of, payload: getPayload() }),
    );
  } catch (error) {
    if (error instanceof Error && error.message === SECTION_RESET) rootStateStore.set(isSectionResetAtom, true);
    throw error;
  }
}
