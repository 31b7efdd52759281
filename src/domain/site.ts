import { type Coordinates } from './coordinates';

export interface Site {
  siteID: string;
  name: string;
  organizationID?: string;
  subtitle?: string;
  photoURL?: string;
  country?: string;
  province?: string;
  city?: string;
  locationName?: string;
  address?: string;
  coordinates?: Coordinates | null;
  timezone?: string | null;
  utcOffset?: number | null;
  /** A precision word of `getDistanceTreshold`, "custom", "none", or "default" or nothing for the organisation's. */
  radius?: string;
  /** In km, for the radius "custom". */
  radiusCustom?: number;
  emailTargets?: string[];
  /** How many signatures a report of this site needs. */
  signatures?: number;
  owner?: string;
  assignedAuditor?: string;
  supervisors?: string[];
  departmentList?: string[];
  primaryDepartment?: string;
  isMultiSite?: boolean;
  issueDefaultAssignedUser?: string | null;
  disabled?: boolean;
  createdAt?: string;
  createdBy?: string;
  updatedAt?: string;
  updatedBy?: string;
}
