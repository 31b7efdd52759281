import { areOnServer } from '@/audits/reports/cached-report';
import { type ReportUpdate } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { loseResetSection } from '@/audits/team/lost-section';
import { checkSubmitted, ReportSubmittedError } from '@/audits/team/submitted-report';
import { currentLL } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';

/** Whether the server has had just these answers last. */
export function isKnownToServer(key: ReportKey, { questions = [], ...others }: ReportUpdate['payload']): boolean {
  if (Object.keys(others).length > 0) return false;
  return areOnServer({ questions, phoneTimes: reportService.getCache(key)?.phoneTimes });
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
    throwSectionFailure(of, error);
    // That submission has arrived. The server takes a correction only with the next one.
    const isCorrection = error instanceof RefusalError && reportService.getCache(of)?.phoneTimes?.submittedAt;
    throw isCorrection ? new Error(currentLL().inventory.review.errors.submitAgain(), { cause: error }) : error;
  }
}

/** What a refused save of a team's section means for this phone, if it means anything. */
export function throwSectionFailure(key: ReportKey, error: unknown): void {
  if (key.auditType !== 'team' || !(error instanceof Error)) return;
  if (error instanceof ReportSubmittedError) throw error;
  checkSubmitted(key.firebaseReportID, error.message);
  loseResetSection(key, error.message);
}
