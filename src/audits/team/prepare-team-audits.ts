import { type Query } from '@tanstack/react-query';

import { type SiteScheduleDetail } from '@/domain/schedule';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';

import { ReportSubmittedError } from './submitted-report';
import { teamQueries } from './team-queries';
import { teamReportQueryKeys } from './team-query-keys';

export const teamReportIDOf = ({ siteID, firebaseReportID }: SiteScheduleDetail) => `${siteID}_${firebaseReportID}`;

export const isUnderWay = ({ status, auditType, firebaseReportID }: SiteScheduleDetail) =>
  status === 'in-progress' && auditType === 'team' && Boolean(firebaseReportID);

async function prepare(reportID: string): Promise<void> {
  // An old list would lack what others have taken since. What this phone knows better stays in it.
  const sections = queryClient.fetchQuery({ ...teamQueries.sections(reportID), staleTime: 0 });
  const results = await Promise.allSettled([
    queryClient.fetchQuery({ ...teamQueries.members(reportID), staleTime: Infinity }),
    sections.then((list) => queryClient.fetchQuery({ ...teamQueries.sectionForms(reportID, list), staleTime: 0 })),
  ]);
  const failure = results.find(({ status }) => status === 'rejected');
  if (failure) throw (failure as PromiseRejectedResult).reason;
}

const KEPT_MS = 7 * 24 * 3_600_000;

/** They outlive every restart, and nobody else removes them. */
function forgetOldReports(): void {
  const [ofReports, ofForms] = [teamReportQueryKeys.reports(), teamReportQueryKeys.allSectionForms()];
  const isOld = (query: Query) => !query.isActive() && query.state.dataUpdatedAt < Date.now() - KEPT_MS;
  for (const queryKey of [ofReports, ofForms]) queryClient.removeQueries({ queryKey, predicate: isOld });
}

/** Puts the team audits that are under way on the phone. One that fails holds up no other, and is told at the end. */
export async function prepareTeamAudits(schedules: SiteScheduleDetail[]): Promise<{ reportIds: string[] }> {
  forgetOldReports();
  const reportIds = schedules.filter(isUnderWay).map(teamReportIDOf);
  const results = await Promise.allSettled(reportIds.map(prepare));
  const failures = results.flatMap((result, at) => {
    // The list of schedules may be older than the end of an audit. Then nothing is left to prepare.
    if (result.status === 'fulfilled' || result.reason instanceof ReportSubmittedError) return [];
    return [{ reportID: reportIds[at], cause: result.reason as unknown }];
  });
  failures.forEach(({ reportID, cause }) =>
    observabilitySentry.logError(cause, { error_type: 'auto_download_pre_cache_error', reportID }),
  );
  if (failures.length > 0) throw new Error('Team audits failed to download', { cause: failures[0]!.cause });
  return { reportIds };
}
