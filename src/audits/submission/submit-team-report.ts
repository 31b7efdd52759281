import { type ReportFiles, withStoredPaths } from '@/audits/attachments/report-files';
import { type UploadResult } from '@/audits/attachments/upload-report-attachments';
import { ReportSubmittedError, submittedReportAtom } from '@/audits/team/submitted-report';
import { type TeamSummary } from '@/audits/team/team-records';
import { teamRepository } from '@/audits/team/team-repository';
import { dayjs } from '@/domain/dates';
import { emptySlot, type Signature } from '@/domain/signatures';
import { rootStateStore } from '@/services/stores/root-state-store';

import { endTeamReport } from './end-team-report';
import { leaderEntries, withEntries } from './leader-entries';
import { type PayoffData } from './payoff-data';
import { SubmissionError } from './submission-failure';

/** What the report still lacks, by the text that says so. Nobody has to do an optional section. */
export function getWhatIsMissing({ signatures, sections }: TeamSummary): 'notSigned' | 'notApproved' | undefined {
  if (signatures.some(({ isSigned }) => !isSigned)) return 'notSigned';
  const isApproved = sections.every(({ isRequired, approvalStatus }) => !isRequired || approvalStatus === 'approved');
  return isApproved ? undefined : 'notApproved';
}

interface Ground {
  leaderID: string;
  uploadFiles(report: ReportFiles): Promise<UploadResult>;
}

/** Brings the whole to the server, with what the leader has entered. Any step may be repeated. */
export async function submitTeamReport(summary: TeamSummary, { leaderID, uploadFiles }: Ground): Promise<PayoffData> {
  const { reportID, siteID, siteName, flagCount } = summary;
  // The time of the press counts, however long the files take.
  const pressedAt = dayjs().format();
  const { signatures, emailTargets } = withEntries(summary, leaderEntries.read(reportID));
  const { stored, failed } = await uploadFiles({ signatures });
  const gone = failed.flatMap(({ file, isGone }) => (isGone ? file.path : []));
  if (gone.length > 0) await emptySlots(reportID, signatures, gone);
  if (failed.length > 0) throw new SubmissionError('signatureUploadFailedMsg');
  const sent = withStoredPaths({ signatures }, stored);
  const times = { checkOutAt: pressedAt, submittedAt: dayjs().format() };
  const submission = { ...sent, emailTargets, ...times, leaderId: leaderID };
  const reply = await withoutNews(reportID, () => teamRepository.submitReport(reportID, siteID, submission));
  endTeamReport(reportID);
  return reply ?? { siteName, flagCount };
}

/** Their files are nowhere any more: who submits is asked to sign again. */
const emptySlots = (reportID: string, signatures: Signature[], gone: string[]) =>
  leaderEntries.change(reportID, (entries) => {
    const empty = signatures.flatMap(({ path }, index) => (gone.includes(path) ? [[index, emptySlot]] : []));
    return { ...entries, signatures: { ...entries.signatures, ...Object.fromEntries(empty) } };
  });

/** The lobby may ask between the submission and its reply. Who submits needs no dialog that says so. */
async function withoutNews<Result>(reportID: string, submit: () => Promise<Result>): Promise<Result> {
  rootStateStore.set(submittedReportAtom, { reportID, isNews: false });
  try {
    return await submit();
  } catch (error) {
    const isSubmitted = error instanceof ReportSubmittedError;
    rootStateStore.set(submittedReportAtom, isSubmitted ? { reportID, isNews: true } : null);
    throw error;
  }
}
