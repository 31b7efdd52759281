import { queryOptions } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';

import { emptySection } from './reset-section';
import { teamReportQueryKeys } from './team-query-keys';
import { type SummarySection } from './team-records';
import { teamRepository } from './team-repository';

/** What the leader looks at before the end. */
export const teamSummaryQueries = {
  report: (reportID: string) =>
    queryOptions({
      queryKey: teamReportQueryKeys.reportSummary(reportID),
      queryFn: () => teamRepository.getSummary(reportID),
      refetchOnReconnect: 'always',
    }),
  section: (reportID: string, index: number) =>
    queryOptions({
      queryKey: teamReportQueryKeys.sectionSummary(reportID, index),
      queryFn: () => teamRepository.getSectionSummary(reportID, index),
    }),
};

export type Decision = 'approved' | 'rejected';

/** What the leader can decide about a section. One that was rejected is still submitted when its reset has failed. */
export function getDecisions(approvalStatus: string, isSubmitted: boolean): Decision[] {
  if (!isSubmitted || approvalStatus === 'approved') return [];
  return approvalStatus === 'rejected' ? ['rejected'] : ['approved', 'rejected'];
}

/**
 * A rejected section begins anew. Whoever repeats that sends both requests again: the server refuses the first one when
 * the section is somebody's again, and so nobody's new answers are thrown away.
 */
export async function reviewSection(
  reportID: string,
  { approvalIndex, sectionIndex }: Pick<SummarySection, 'approvalIndex' | 'sectionIndex'>,
  decision: Decision,
): Promise<void> {
  try {
    await teamRepository.reviewSection(reportID, approvalIndex, decision);
    if (decision === 'rejected') await emptySection(reportID, sectionIndex);
  } finally {
    // Also after a failure: the reply may be all that was lost.
    await queryClient.invalidateQueries({ queryKey: teamReportQueryKeys.report(reportID) });
  }
}
