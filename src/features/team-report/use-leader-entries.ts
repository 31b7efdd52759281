import { useEffect, useReducer } from 'react';

import { getReportFolder } from '@/audits/attachments/attachment-names';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { type LeaderEntries, leaderEntries, withEntries } from '@/audits/submission/leader-entries';
import { type TeamSummary } from '@/audits/team/team-records';
import { emptySlot, type Signature } from '@/domain/signatures';
import { keepSignature, type SignatureResult, useSignatureResult } from '@/features/review/signature-result';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useOwnAddress, useRouter } from '@/services/navigation/use-router';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

/** What the leader adds to the report of the team. Each entry is on the phone at once. */
export function useLeaderEntries(summary: TeamSummary) {
  const tellNotStored = useTellNotStored();
  const { push } = useRouter();
  const requester = useOwnAddress('/questionnaire/team-audit-summary');
  const { reportID, siteID } = summary;
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => leaderEntries.follow((key) => key === reportID && redraw()), [reportID]);
  const { signatures, emailTargets } = withEntries(summary, leaderEntries.read(reportID));

  /** When it can't be stored, everything stays as it was, and the person knows. */
  const tellFailure = (error: unknown) => {
    observabilitySentry.logError(error);
    tellNotStored();
  };
  const change = (change: (entries: LeaderEntries) => LeaderEntries) =>
    leaderEntries.change(reportID, change).catch(tellFailure);
  const changeSignature = (index: number, slot: Signature) =>
    change((entries) => ({ ...entries, signatures: { ...entries.signatures, [index]: slot } }));

  const handleUseSignature = async ({ index, requester: _, ...result }: SignatureResult) => {
    try {
      const folder = getReportFolder(siteID, getFirebaseReportID(reportID));
      await changeSignature(index, { ...result, path: await keepSignature(result, folder) });
    } catch (error) {
      tellFailure(error);
    }
  };
  useSignatureResult(requester, handleUseSignature);

  return {
    signatures,
    emailTargets,
    openSignature: (index: number) => {
      const { name, position, path } = signatures[index] ?? emptySlot;
      push({ pathname: '/questionnaire/signature', query: { requester, index, name, position, path } });
    },
    removeSignature: (index: number) => void changeSignature(index, emptySlot),
    addEmail: (email: string) => void change((entries) => ({ ...entries, emails: [...entries.emails, email] })),
    /** Removes an address that was added here. Those of the summary come first, and stay. */
    removeEmail: (index: number) => {
      const place = index - summary.emailTargets.length;
      void change((entries) => ({ ...entries, emails: entries.emails.filter((_, at) => at !== place) }));
    },
  };
}
