/*
 * Gives each of the two sample organisations the same set of roles, each with the resources that
 * its people may use. The lists of resources build on one another: a supervisor gets an auditor's
 * and more, and the highest roles get whatever `RoleResources` holds. The table then copies these
 * samples once for each organisation.
 */
import { table } from '#store';
import { type Permission } from '@/domain/permissions';
import { RoleResources } from '@/domain/resources';
import { type UserRole } from '@/domain/roles';

import { organizationID, otherOrganizationID } from './organizations';

/** A thing, and what may be done with it. */
export interface Access {
  resource: string;
  permission: readonly Permission[];
}

/** What the people of one role may do in one organisation. */
export interface Role {
  organizationID: string;
  role: UserRole;
  /** The built-in kind of role that it derives from. */
  origin: 'admin' | 'supervisor' | 'auditor';
  resources: Access[];
}

/**
 * A role's name occurs in both organisations, so the key needs the two parts: "admin" alone would
 * stand for two rows.
 */
export const roleID = ({ organizationID, role }: Pick<Role, 'organizationID' | 'role'>) => `${organizationID}/${role}`;

const auditing = [
  RoleResources.APPLICATION_REPORT_ADHOC,
  RoleResources.APPLICATION_REPORT_ALLOW_LIVE_CAMERA,
  RoleResources.APPLICATION_REPORT_ALLOW_GALLERY,
  RoleResources.ISSUETRACKER_ISSUES_ALL,
  RoleResources.ISSUETRACKER_ISSUES_CREATE_ISSUE,
  RoleResources.ISSUETRACKER_ISSUES_UPDATE_STATUS,
  RoleResources.ISSUETRACKER_ISSUES_CHANGE_DUE_DATE,
  RoleResources.ISSUETRACKER_ISSUES_ADD_MEMBER,
];
const supervising = [
  RoleResources.ISSUETRACKER_ISSUES_APPROVE,
  RoleResources.ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT,
  RoleResources.ISSUETRACKER_ISSUES_ASSIGN_USER,
  RoleResources.ISSUETRACKER_ISSUES_ADD_CATEGORY,
  RoleResources.DASHBOARD_OVERVIEW_ALL,
  RoleResources.DASHBOARD_SITES_ALL,
  RoleResources.DASHBOARD_ISSUES_ALL,
];
/**
 * A resource added to `RoleResources` reaches the roles built from this without a change here; the
 * lists above must be extended by hand.
 */
const everything = Object.values(RoleResources);
const ownDepartments = RoleResources.DATAVISIBILITY_RULES_SPECIFIC_DEPT;

const samples: (Pick<Role, 'role' | 'origin'> & { resources: readonly Access[] })[] = [
  { role: 'auditor', origin: 'auditor', resources: [...auditing, ownDepartments] },
  { role: 'supervisor', origin: 'supervisor', resources: [...auditing, ...supervising, ownDepartments] },
  {
    role: 'admin',
    origin: 'admin',
    resources: everything.filter(({ resource }) => !resource.startsWith('setting-permission:')),
  },
  { role: 'account_holder', origin: 'admin', resources: everything },
  { role: 'superadmin', origin: 'admin', resources: everything },
];

export const roles = table<Role>({
  id: roleID,
  // Copies the list for each row, since `account_holder` and `superadmin` share one array, as do
  // the organisations. The `Access` objects in it stay shared.
  sample: () =>
    [organizationID, otherOrganizationID].flatMap((id) =>
      samples.map(({ resources, ...role }) => ({ ...role, organizationID: id, resources: [...resources] })),
    ),
});
