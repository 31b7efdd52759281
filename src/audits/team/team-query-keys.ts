/** Everything about one team's report begins with `report`. */
export const teamReportQueryKeys = {
  reports: () => ['team-report', 'reports'] as const,
  report: (reportID: string) => ['team-report', 'reports', reportID] as const,
  reportMembers: (reportID: string) => ['team-report', 'reports', reportID, 'members'] as const,
  reportSections: (reportID: string) => ['team-report', 'reports', reportID, 'sections'] as const,
  reportSummary: (reportID: string) => ['team-report', 'reports', reportID, 'summary'] as const,
  sectionSummary: (reportID: string, index: number) =>
    ['team-report', 'reports', reportID, 'sections', index, 'summary'] as const,
  allSectionForms: () => ['downloadAllSections'] as const,
  /** The forms of all sections. They stay when the others are fetched again. */
  sectionForms: (reportID: string) => ['downloadAllSections', reportID] as const,
};

export const teamReportMutationKeys = {
  checkInSection: ['team-report', 'mutations', 'check-in-section'],
  resetSection: ['team-report', 'mutations', 'reset-section'],
  submitSection: ['team-report', 'mutations', 'submit-section'],
  reviewSection: ['team-report', 'mutations', 'approve-section'],
  submitReport: ['team-report', 'mutations', 'submit-report'],
} as const;
