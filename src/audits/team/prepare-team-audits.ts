/*
 * Fills the query cache with what a team audit needs offline: its members, its sections and the
 * sections' forms. `prepareTeamAudits` first drops old entries, picks the schedules that are under
 * way and hands their IDs to `prepareAll`, which runs `prepare` for them side by side. Failures
 * are gathered rather than thrown at once, so the error comes only after every report has had its
 * attempt.
 */
import { type Query } from '@tanstack/react-query';

import { type SiteScheduleDetail } from '@/domain/schedule';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { type Trace, traced } from '@/services/error-reports/traced';
import { queryClient } from '@/services/query/query-client';

import { ReportSubmittedError } from './submitted-report';
import { teamQueries } from './team-queries';
import { teamReportQueryKeys } from './team-query-keys';

/**
 * The site goes in front: `shop` and `a_b` give `shop_a_b`, the ID by which the team queries know
 * the report.
 */
export const teamReportIDOf = ({ siteID, firebaseReportID }: SiteScheduleDetail) => `${siteID}_${firebaseReportID}`;

export const isUnderWay = ({ status, auditType, firebaseReportID }: SiteScheduleDetail) =>
  status === 'in-progress' && auditType === 'team' && Boolean(firebaseReportID);

async function prepare(reportID: string, trace: Trace): Promise<void> {
  // An old list would lack what others have taken since. What this phone knows better stays in it.
  const sections = queryClient.fetchQuery({ ...teamQueries.sections(reportID), staleTime: 0 });
  // Waits for both branches even when one fails, so missing members don't cut off the forms.
  // Members that are already cached are taken as they are, whereas forms are fetched anew, and
  // only once the list of sections is there. If that list fails, its error becomes the result of
  // the second branch.
  const results = await Promise.allSettled([
    queryClient.fetchQuery({ ...teamQueries.members(reportID), staleTime: Infinity }),
    sections.then((list) => {
      const description = `Downloading ${list.length} sections for report ${reportID}`;
      return trace.step({ op: 'sections.download', description }, () =>
        queryClient.fetchQuery({ ...teamQueries.sectionForms(reportID, list), staleTime: 0 }),
      );
    }),
  ]);
  const failure = results.find(({ status }) => status === 'rejected');
  // When both branches failed, the error of the members is the one that is told, as it stands
  // first.
  if (failure) throw (failure as PromiseRejectedResult).reason;
}

const KEPT_MS = 7 * 24 * 3_600_000;

/** They outlive every restart, and nobody else removes them. */
function forgetOldReports(): void {
  const [ofReports, ofForms] = [teamReportQueryKeys.reports(), teamReportQueryKeys.allSectionForms()];
  // A query that a mounted screen observes stays, whatever its age. Otherwise the last successful
  // download counts: 8 days ago is removed, 6 days ago is kept.
  const isOld = (query: Query) => !query.isActive() && query.state.dataUpdatedAt < Date.now() - KEPT_MS;
  for (const queryKey of [ofReports, ofForms]) queryClient.removeQueries({ queryKey, predicate: isOld });
}

const run = {
  name: 'auto_download_team_audits',
  op: 'task',
  description: 'Automatic download of team audit data for offline access',
  tags: { feature: 'offline_audit', task_type: 'background' },
};

/** Puts the team audits that are under way on the phone. One that fails holds up no other, and is told at the end. */
export async function prepareTeamAudits(schedules: SiteScheduleDetail[]): Promise<{ reportIds: string[] }> {
  // Happens on each call, even when no schedule is under way.
  forgetOldReports();
  const reportIds = schedules.filter(isUnderWay).map(teamReportIDOf);
  const data = { schedulesCount: schedules.length, reportIds };
  observabilitySentry.setContext('auto_download_query', { ...data, timestamp: new Date().toISOString() });
  await traced({ ...run, data }, (trace) => prepareAll(reportIds, trace));
  return { reportIds };
}

async function prepareAll(reportIds: string[], trace: Trace): Promise<void> {
  // The results come in the order of `reportIds`, not in that of completion. The index below
  // relies on this to find the report that a failure belongs to.
  const results = await Promise.allSettled(
    reportIds.map((reportID) => {
      const description = `Pre-caching data for team report ${reportID}`;
      return trace.step({ op: 'cache.populate', description }, (step) => prepare(reportID, step));
    }),
  );
  const failures = results.flatMap((result, at) => {
    // The list of schedules may be older than the end of an audit. Then nothing is left to prepare.
    if (result.status === 'fulfilled' || result.reason instanceof ReportSubmittedError) return [];
    return [{ reportID: reportIds[at], cause: result.reason as unknown }];
  });
  observabilitySentry.trackOperation('auto_download_team_audit', failures.length > 0 ? 'failure' : 'success', {
    reportIds,
    failedIds: failures.map(({ reportID }) => reportID),
  });
  failures.forEach(({ reportID, cause }) =>
    observabilitySentry.logError(cause, { error_type: 'auto_download_pre_cache_error', reportID }),
  );
  // Carries only the first cause; the others are found in the log entries above.
  if (failures.length > 0) throw new Error('Team audits failed to download', { cause: failures[0]!.cause });
}
