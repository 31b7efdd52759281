import { table } from '#store';
import { type Organization as DomainOrganization } from '@/domain/organization';

export interface Organization extends DomainOrganization {
  /** Switches of parts that not every organisation has yet. */
  devFeatures: { teamAudit: Record<'TEAM_AUDIT_CHECKIN' | 'TEAM_AUDIT_FILTER' | 'APP_V1_TO_V2_MIGRATION', boolean> };
  /** How much room its files have, in GB. */
  storageSize: number;
}

export const organizationID = 'juniper-corner';

/** Has one person and no sites: whoever signs in there must see nothing of the first one. */
export const otherOrganizationID = 'harbour-lane';

export const organizations = table<Organization>({
  id: (organization) => organization.organizationID,
  sample: ({ now }) =>
    [
      { organizationID, name: 'Juniper Corner', emailDomain: 'demo.test' },
      { organizationID: otherOrganizationID, name: 'Harbour Lane', emailDomain: 'harbour.test' },
    ].map((organization) => ({
      ...organization,
      disabled: false,
      schedule: {
        type: 'manual',
        timezone: 'Asia/Jakarta',
        periodUnit: 'month',
        periodLength: 1,
        startDate: `${now.getUTCFullYear()}-01-01`,
        periodStart: 1,
      },
      geoPrecision: 'low',
      radiusCustom: 0,
      allowGallery: true,
      allowTeamAudit: true,
      isDefaultCameraResolution: true,
      cameraResolutionSize: 'small',
      isAutoCoolingPeriod: true,
      coolingPeriod: 10,
      useIssueApproval: true,
      isoCurrency: 'IDR',
      storageSize: 20,
      devFeatures: {
        teamAudit: { TEAM_AUDIT_CHECKIN: true, TEAM_AUDIT_FILTER: true, APP_V1_TO_V2_MIGRATION: true },
      },
    })),
});
