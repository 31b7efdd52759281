import { type TeamSummary } from '@/audits/team/team-records';
import { type Signature } from '@/domain/signatures';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { deleteAttachmentByURI } from '@/services/files/local-files';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { UnsentWork } from '@/services/stores/unsent-work';

/** What the leader adds to a team's report at its end. */
export interface LeaderEntries {
  /** By the places of their slots. */
  signatures: Record<number, Signature>;
  emails: string[];
}

const work = new UnsentWork<LeaderEntries>('team-reviews', {
  storage,
  getUserID: lastSignedInUser.get,
  onUnreadable: (name) => observabilitySentry.logError(new Error("A leader's entries are unreadable"), { name }),
  onRefused: (cause, size) =>
    observabilitySentry.logError(new Error("A leader's entries were refused", { cause }), { size }),
});

/** They are on the phone until the report is submitted, by the team's report. */
export const leaderEntries = {
  follow: work.follow.bind(work),
  read: (reportID: string): LeaderEntries => work.read(reportID) ?? { signatures: {}, emails: [] },
  /** Fails when the phone refuses to store it, and changes nothing then. */
  change: (reportID: string, change: (entries: LeaderEntries) => LeaderEntries): Promise<void> =>
    work.write(reportID, change(leaderEntries.read(reportID))),
};

/** The report is submitted, by whomever: nobody needs them any more. */
export async function discardLeaderEntries(reportID: string): Promise<void> {
  const { signatures } = leaderEntries.read(reportID);
  work.remove(reportID);
  const paths = Object.values(signatures).flatMap(({ path }) => path || []);
  await Promise.all(paths.map(deleteAttachmentByURI));
}

/** The server's addresses come first, and stay as they are. */
export function withEntries(summary: TeamSummary, { signatures, emails }: LeaderEntries): TeamSummary {
  const added = emails.map((email) => ({ email, enabled: true, setByAdmin: false, status: 'unsent' as const }));
  return {
    ...summary,
    signatures: summary.signatures.map((slot, index) => signatures[index] ?? slot),
    emailTargets: [...summary.emailTargets, ...added],
  };
}
