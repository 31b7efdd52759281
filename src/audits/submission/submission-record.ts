import { type OpenReport } from '@/audits/answering/open-report';
import { logReportFailure } from '@/audits/answering/report-failure';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Trace, traced } from '@/services/error-reports/traced';

import { getErrorType } from './submission-failure';

/** With an `error` it is that of a failure. */
interface Outcome {
  error?: unknown;
}

const failureOf = ({ error }: Outcome) => error;

/** What error reports call the steps of a submission and of a sync. */
export const steps = {
  prepare: { op: 'questionnaire.prepare', description: 'Prepare questionnaire data for submission' },
  ensureID: { op: 'firebase.validate', description: 'Validate and ensure Firebase report ID' },
  validate: { op: 'questionnaire.validate', description: 'Validate questionnaire data' },
  upload: {
    op: 'questionnaire.upload',
    description: 'Upload questionnaire attachments and signatures',
    failureOf,
  },
  post: { op: 'questionnaire.submit', description: 'Submit questionnaire to server' },
  uploadForSync: {
    op: 'questionnaire.attachments',
    description: 'Generate and process questionnaire attachments',
    failureOf,
  },
  save: { op: 'questionnaire.sync_operation', description: 'Sync questionnaire with server' },
};

const runs = {
  submitReport: {
    op: 'questionnaire.submit',
    description: 'Submit a completed questionnaire report',
    trail: {
      begun: 'Starting report submission',
      done: 'Report submitted successfully',
      failed: 'Submit report failed',
    },
  },
  syncReport: {
    op: 'questionnaire.sync',
    description: 'Sync questionnaire report',
    trail: { begun: 'Starting report sync', done: 'Report synced successfully', failed: 'Sync report failed' },
  },
};

/** Holds the report during the work, and lets the error reports tell how that went. */
export async function followed<Result extends Outcome>(
  name: keyof typeof runs,
  { report }: { report: OpenReport },
  work: (trace: Trace) => Promise<Result>,
): Promise<Result> {
  const { trail, ...run } = runs[name];
  const firebaseReportID = report.id;
  const tell = (error: unknown) => logReportFailure(trail.failed, report, error, getErrorType(error));
  observabilitySentry.logEvent(trail.begun, { firebaseReportID });
  let result: Result;
  try {
    result = await traced({ name, ...run, tags: { firebase_report_id: firebaseReportID }, failureOf }, (trace) =>
      report.during(() => work(trace)),
    );
  } catch (error) {
    tell(error);
    throw error;
  }
  if (result.error) tell(result.error);
  else observabilitySentry.logEvent(trail.done, { firebaseReportID });
  return result;
}
