import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { useCheckInReportController } from '@/audits/check-in/check-in-report-controller';
import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { type SubmissionGround } from '@/audits/submission/submit-report';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { firebaseReportIDCheckerAtom } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';

/** The screen's report, with the id that it gets on the way. */
export function useSubmissionGround(): SubmissionGround {
  const { siteID, firebaseReportID } = useReportAddress();
  const [, setFirebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const { ensureFirebaseReportID } = useCheckInReportController();
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  return {
    siteID,
    firebaseReportID,
    uploadFiles: uploadAttachments,
    ensureServerID: async (id) => {
      const serverID = await ensureFirebaseReportID(id);
      rootStateStore.set(firebaseReportIDCheckerAtom, serverID);
      if (serverID !== id) setFirebaseReportID(serverID);
      return serverID;
    },
  };
}

const operations = {
  submitReport: { op: 'questionnaire.submit', description: 'Submit a completed questionnaire report' },
  syncReport: { op: 'questionnaire.sync', description: 'Sync questionnaire report' },
};

/** Lets the error reports tell how long it took and whether it worked. */
export async function traced<Result>(
  name: keyof typeof operations,
  { firebaseReportID }: SubmissionGround,
  action: () => Promise<Result>,
): Promise<Result> {
  const tags = { firebase_report_id: firebaseReportID };
  const span = observabilitySentry.startTransaction({ name, ...operations[name], tags });
  try {
    const result = await action();
    observabilitySentry.setSpanSuccess(span);
    return result;
  } catch (error) {
    observabilitySentry.setSpanError(span, error);
    throw error;
  }
}
