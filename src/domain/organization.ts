/** The period in which each site's audits are due. */
export interface OrganizationSchedule {
  type?: string;
  timezone?: string;
  periodUnit?: 'week' | 'month' | 'quarter' | 'year';
  periodLength?: number;
  startDate?: string;
  /** An ISO weekday (Monday is 1) for weeks, a day of the month for months. */
  periodStart?: number;
}

export interface Organization {
  organizationID: string;
  name: string;
  emailDomain?: string;
  disabled?: boolean;
  schedule?: OrganizationSchedule;
  /** A precision word of `getDistanceTreshold`, "custom" or "none", for sites without their own. */
  geoPrecision?: string;
  /** In km, for the precision "custom". */
  radiusCustom?: number;
  allowGallery?: boolean;
  allowTeamAudit?: boolean;
  isDefaultCameraResolution?: boolean;
  cameraResolutionSize?: string;
  /** Schedules refresh after `coolingPeriod` minutes unless this is true. */
  isAutoCoolingPeriod?: boolean;
  coolingPeriod?: number;
  useIssueApproval?: boolean;
  isoCurrency?: string;
}
