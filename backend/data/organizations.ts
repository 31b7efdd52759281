import { table } from '#store';

export interface Organization {
  organizationID: string;
  name: string;
  emailDomain: string;
  disabled: boolean;
  /** The period in which each site's audits are due. */
  schedule: {
    type: string;
    timezone: string;
    periodUnit: 'week' | 'month' | 'quarter' | 'year';
    periodLength: number;
    startDate: string;
    periodStart: number;
  };
  /** How near a site a check-in must be: 10 km, 5 km, 1 km, `radiusCustom` km, or anywhere. */
  geoPrecision: 'high' | 'medium' | 'low' | 'custom' | 'none';
  radiusCustom: number;
  allowGallery: boolean;
  allowTeamAudit: boolean;
  isDefaultCameraResolution: boolean;
  cameraResolutionSize: string;
  isAutoCoolingPeriod: boolean;
  coolingPeriod: number;
  useIssueApproval: boolean;
  isoCurrency: string;
  /** Switches of parts that not every organisation has yet. */
  devFeatures: { teamAudit: Record<'TEAM_AUDIT_CHECKIN' | 'TEAM_AUDIT_FILTER' | 'APP_V1_TO_V2_MIGRATION', boolean> };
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
      devFeatures: {
        teamAudit: { TEAM_AUDIT_CHECKIN: true, TEAM_AUDIT_FILTER: true, APP_V1_TO_V2_MIGRATION: true },
      },
    })),
});
