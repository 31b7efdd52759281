import { queryClient } from '@/services/query/query-client';

export const teamReportQueryKeys = {
  report: (reportID: string) => ['team-report', 'reports', reportID] as const,
  reportSections: (reportID: string) => ['team-report', 'reports', reportID, 'sections'] as const,
  reportMembers: (reportID: string) => ['team-report', 'reports', reportID, 'members'] as const,
};

interface SectionProgress {
  sectionIdx: number;
  /** From 0 to 100. */
  percentage: number;
  totalAnsweredQuestions: number;
}

/** Lets the team's list of sections, if it is on the phone, say how far this one is. Nothing is sent. */
export function showSectionProgress(section: {
  reportID: string;
  sectionIndex: number;
  answeredCount: number;
  totalQuestions: number;
}): void {
  const { reportID, sectionIndex, answeredCount, totalQuestions } = section;
  const percentage = totalQuestions > 0 ? Math.round((answeredCount / totalQuestions) * 100) : 0;
  queryClient.setQueryData<SectionProgress[]>(teamReportQueryKeys.reportSections(reportID), (sections) =>
    sections?.map((other) =>
      other.sectionIdx === sectionIndex ? { ...other, percentage, totalAnsweredQuestions: answeredCount } : other,
    ),
  );
}
