import { dayjs } from '@/domain/dates';
import { getQuestionFlagCount } from '@/domain/flag-counts';
import { getFinalScore } from '@/domain/scores';

import { type Backend } from './backend';
import { type AuditReport } from './data/reports';
import { type User } from './data/users';
import { isVisibleTo } from './people';
import { isAuditOf } from './reports';

/** The submitted reports that a person may see: an auditor the own ones, others those of the people whom they see. */
export function reportsOf(backend: Backend, user: User): AuditReport[] {
  const isVisible = isVisibleTo(backend, user);
  return backend.data.reports
    .all()
    .filter(({ organizationID, status }) => organizationID === user.organizationID && status === 'complete')
    .filter((report) =>
      user.role === 'auditor' ? isAuditOf(backend, user, report) : isVisible({ userID: report.auditor }),
    );
}

export interface ReportFilter {
  /** Days of the audits at their sites, "YYYY-MM-DD". */
  startDate: string;
  endDate: string;
  search?: string;
  /** Ids; an empty list limits nothing. */
  sites: string[];
  auditors: string[];
  sortType: 'asc' | 'desc';
}

const auditorName = ({ data }: Backend, { auditor }: AuditReport) => data.users.get(auditor)?.displayName ?? '';

/** In the order of their days; those of one day as they were submitted. */
export function listReports(backend: Backend, user: User, filter: ReportFilter): AuditReport[] {
  const { startDate, endDate, sites, auditors, sortType } = filter;
  const search = filter.search?.toLowerCase() ?? '';
  const timeOf = ({ datetimeScheduled, datetimeSubmitted }: AuditReport) =>
    `${datetimeScheduled} ${dayjs(datetimeSubmitted).toISOString()}`;
  const found = reportsOf(backend, user)
    .filter(({ datetimeScheduled }) => datetimeScheduled >= startDate && datetimeScheduled <= endDate)
    .filter(({ site }) => !sites.length || sites.includes(site))
    .filter(({ auditor }) => !auditors.length || auditors.includes(auditor))
    .filter((report) =>
      [report.questionnaireName, report.siteName, auditorName(backend, report)].some((name = '') =>
        name.toLowerCase().includes(search),
      ),
    )
    .map((report) => ({ report, time: timeOf(report) }))
    .sort((one, other) => (one.time < other.time ? -1 : one.time > other.time ? 1 : 0));
  if (sortType === 'desc') found.reverse();
  return found.map(({ report }) => report);
}

/** How long it takes until a submitted or corrected report can be read as a page. */
const makingMs = 30_000;
const addressSeconds = 24 * 3600;

/** A report as the lists show it. The address of its page ends after a day. */
export async function reportRow(backend: Backend, report: AuditReport) {
  const { datetimeScheduled, datetimeUpdated, isAdhoc, questionnaireName, siteName, questions } = report;
  const flags = getQuestionFlagCount(questions);
  const isMade = backend.now().getTime() - Date.parse(datetimeUpdated ?? '') >= makingMs;
  const token = isMade && (await backend.tokens.issue('report', report.reportID, addressSeconds));
  return {
    scheduledDate: dayjs(datetimeScheduled).format('DD MMM YYYY'),
    isAdhoc,
    questionnaireName,
    siteName,
    flagCount: { green: flags['green-flag'], yellow: flags['yellow-flag'], red: flags['red-flag'] },
    scoreTotal: getFinalScore(questions),
    submittedAt: report.datetimeSubmitted,
    downloadUrl: token ? `${backend.address}/report-pages/${report.reportID}?token=${token}` : undefined,
  };
}

/** The reports by site or by auditor; groups stand in the order of the alphabet. */
export function groupReports(backend: Backend, reports: AuditReport[], groupBy: 'site' | 'auditor') {
  const groups = new Map<string, { groupId: string; title: string; reports: AuditReport[] }>();
  for (const report of reports) {
    const groupId = groupBy === 'site' ? report.site : report.auditor;
    const group = groups.get(groupId);
    const title = groupBy === 'site' ? (report.siteName ?? '') : auditorName(backend, report);
    if (group) group.reports.push(report);
    else groups.set(groupId, { groupId, title, reports: [report] });
  }
  return [...groups.values()].sort((one, other) => one.title.localeCompare(other.title));
}
