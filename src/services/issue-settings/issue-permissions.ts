import { type Permission } from '@/domain/permissions';
import { RoleResources } from '@/domain/resources';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { useOrganizationPrioritiesQuery } from './organization-priorities';

/**
 * What the signed-in user may do with issues. Due dates also need the organisation's leave, whoever changes them;
 * statuses need it if that is an auditor.
 */
export function useIssuePermissionController() {
  const { data: user } = useAuthedUser();
  const { data: settings } = useOrganizationPrioritiesQuery();
  const may = ({ resource }: { resource: string }, right: Permission) =>
    user?.roleDetails?.permissionMap[resource]?.[right] === true;
  const isMetaOpen = settings?.allowAuditorEditIssueMeta === true;

  return {
    allowCreateIssue: may(RoleResources.ISSUETRACKER_ISSUES_CREATE_ISSUE, 'create'),
    allowEditAssignedUser: may(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_USER, 'edit'),
    allowEditAssignedDepartment: may(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT, 'edit'),
    allowEditDueDate: may(RoleResources.ISSUETRACKER_ISSUES_CHANGE_DUE_DATE, 'edit') && isMetaOpen,
    allowEditStatus:
      may(RoleResources.ISSUETRACKER_ISSUES_UPDATE_STATUS, 'edit') && (user?.role !== 'auditor' || isMetaOpen),
    allowAddMember: may(RoleResources.ISSUETRACKER_ISSUES_ADD_MEMBER, 'create'),
  };
}
