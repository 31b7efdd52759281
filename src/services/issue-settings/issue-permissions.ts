import { type Permission } from '@/domain/permissions';
import { RoleResources } from '@/domain/resources';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { useOrganizationPrioritiesQuery } from './organization-priorities';

/** What the signed-in user may do with issues. An auditor also needs the organisation's leave for dates and statuses. */
export function useIssuePermissionController() {
  const { data: user } = useAuthedUser();
  const { data: settings } = useOrganizationPrioritiesQuery();
  const may = ({ resource }: { resource: string }, right: Permission) =>
    user?.roleDetails?.permissionMap[resource]?.[right] === true;
  const mayEditMeta = user?.role !== 'auditor' || settings?.allowAuditorEditIssueMeta === true;

  return {
    allowCreateIssue: may(RoleResources.ISSUETRACKER_ISSUES_CREATE_ISSUE, 'create'),
    allowEditAssignedUser: may(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_USER, 'edit'),
    allowEditAssignedDepartment: may(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT, 'edit'),
    allowEditDueDate: may(RoleResources.ISSUETRACKER_ISSUES_CHANGE_DUE_DATE, 'edit') && mayEditMeta,
    allowEditStatus: may(RoleResources.ISSUETRACKER_ISSUES_UPDATE_STATUS, 'edit') && mayEditMeta,
    allowAddMember: may(RoleResources.ISSUETRACKER_ISSUES_ADD_MEMBER, 'create'),
  };
}
