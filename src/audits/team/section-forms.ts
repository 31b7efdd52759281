import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';

import { TeamAuditError } from './team-audit-error';
import { teamReportQueryKeys } from './team-query-keys';
import { type SectionForm, type TeamSection } from './team-records';
import { teamRepository } from './team-repository';

/** As the server had them at the last download, by the place of the section. Nobody answers these copies. */
export type SectionForms = Record<number, SectionForm>;

export const getSectionForm = (reportID: string, index: number) =>
  queryClient.getQueryData<SectionForms>(teamReportQueryKeys.sectionForms(reportID))?.[index];

/** For times without a network. When one is missing, the others are kept all the same. */
export async function downloadSectionForms(reportID: string, sections: TeamSection[]): Promise<SectionForms> {
  const begunAt = Date.now();
  const reports = await teamRepository.getSectionForms(reportID);
  if (!reports) throw new TeamAuditError('allReportSectionsFetchFailed');
  const present = sections.flatMap(({ sectionIdx }) => {
    const form = reports[sectionIdx];
    return form ? [[sectionIdx, form] as const] : [];
  });
  const forms = Object.fromEntries(present);
  const missing = sections.find(({ sectionIdx }) => !(sectionIdx in forms));
  observabilitySentry.trackOperation('sections_download', missing ? 'failure' : 'success', {
    reportID,
    successCount: present.length,
    failureCount: sections.length - present.length,
    duration: Date.now() - begunAt,
  });
  if (missing) {
    const key = teamReportQueryKeys.sectionForms(reportID);
    queryClient.setQueryData<SectionForms>(key, (known) => ({ ...known, ...forms }));
    throw new TeamAuditError('sectionReportDataMissing', { sectionIdx: missing.sectionIdx });
  }
  return forms;
}
