import { queryOptions } from '@/services/query/queries';

import { downloadSectionForms } from './section-forms';
import { teamReportQueryKeys } from './team-query-keys';
import { type TeamSection } from './team-records';
import { teamRepository } from './team-repository';
import { fetchSections } from './team-sections';

/** An audit without a network needs them after a restart. */
const meta = { persist: true };

/** What the lobby of one team's report shows. */
export const teamQueries = {
  members: (reportID: string) =>
    queryOptions({
      queryKey: teamReportQueryKeys.reportMembers(reportID),
      queryFn: () => teamRepository.getMembers(reportID),
      meta,
    }),
  sections: (reportID: string) =>
    queryOptions({
      queryKey: teamReportQueryKeys.reportSections(reportID),
      queryFn: () => fetchSections(reportID),
      meta,
    }),
  sectionForms: (reportID: string, sections: TeamSection[]) =>
    queryOptions({
      queryKey: teamReportQueryKeys.sectionForms(reportID),
      queryFn: () => downloadSectionForms(reportID, sections),
      meta,
    }),
};
