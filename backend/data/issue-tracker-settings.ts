import { table } from '#store';

import { organizationID, otherOrganizationID } from './organizations';

/** How an organisation works with issues. What is missing has the app's defaults. */
export interface IssueTrackerSettings {
  organizationID: string;
  /** A flagged answer gets a priority by itself. */
  useAutoDueDate: boolean;
  allowAuditorEditIssueMeta: boolean;
}

export const issueTrackerSettings = table<IssueTrackerSettings>({
  id: (settings) => settings.organizationID,
  sample: () =>
    [organizationID, otherOrganizationID].map((id) => ({
      organizationID: id,
      useAutoDueDate: true,
      allowAuditorEditIssueMeta: true,
    })),
});
