import { getAttachmentMetadata } from '@/audits/attachments/attachment-metadata';
import { questionFileKinds } from '@/audits/attachments/report-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { emptySlot } from '@/domain/signatures';
import { isStoredPath } from '@/services/files/stored-paths';

/** Nobody else can open a file that is only on this phone. */
function withStoredFilesOnly(question: Question): Question {
  const { conditionalQuestion } = question;
  const conditions = Object.entries(conditionalQuestion?.conditions ?? {});
  const kinds = questionFileKinds.filter((kind) => question[kind]);
  return {
    ...question,
    ...Object.fromEntries(kinds.map((kind) => [kind, question[kind]!.filter(isStoredPath)])),
    ...(conditionalQuestion?.conditions && {
      conditionalQuestion: {
        ...conditionalQuestion,
        conditions: Object.fromEntries(conditions.map(([answer, list]) => [answer, list.map(withStoredFilesOnly)])),
      },
    }),
  };
}

const isOnlyHere = ({ path }: { path: string }) => Boolean(path) && !isStoredPath(path);

/** A slot whose file got lost is empty again: nobody could show who signed. */
export const withoutLocalFiles = ({ questions, signatures, selfieSignatures }: CachedReport) => ({
  questions: questions.map(withStoredFilesOnly),
  signatures: (signatures ?? []).map((slot) => (isOnlyHere(slot) ? emptySlot : slot)),
  selfieSignatures: (selfieSignatures ?? []).map((slot) => (isOnlyHere(slot) ? { ...slot, path: '' } : slot)),
});

/** Local times with their offset. They differ when the audit ended without a network. */
export interface SubmissionTimes {
  checkOutAt: string;
  submittedAt: string;
}

/** What the server gets. */
export function getSubmissionPayload(report: CachedReport, times: SubmissionTimes) {
  const { emailTargets, checkInAt, attachmentDetails } = report;
  const sent = withoutLocalFiles(report);
  return {
    ...sent,
    emailTargets: emailTargets ?? [],
    ...times,
    attachmentMetadata: getAttachmentMetadata({ ...sent, attachmentDetails }),
    ...(checkInAt && { checkInAt }),
  };
}
