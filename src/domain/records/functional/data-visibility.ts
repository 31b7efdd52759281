/*
 * Works out how much data a role sees. The rules are tried in their fixed order against the
 * permissions of the role, and only when none grants viewing does the name of the role decide.
 */
import { Permission } from '@/domain/permissions';
import { DataVisibility } from '@/domain/records/enums/data-visibility';
import { type Resource } from '@/domain/records/enums/resources';
import { userRoles } from '@/domain/roles';

/** The first one that the role may view decides. */
const rules: [Resource, DataVisibility][] = [
  ['data-visibility:rules:all', DataVisibility.ALL],
  ['data-visibility:rules:specific-dept', DataVisibility.SPECIFIC_DEPT],
  ['data-visibility:rules:specific-site', DataVisibility.SPECIFIC_SITE],
  ['data-visibility:rules:specific-site-dept', DataVisibility.SPECIFIC_DEPT_SITE],
];

const rolesThatSeeAll: string[] = [userRoles.SUPERADMIN, userRoles.ACCOUNT_HOLDER, userRoles.ADMIN];

/** `resources` are those of the role, by their texts. */
export function getDataVisibility(
  resources: { [resource: string]: { permission: readonly string[] } | undefined },
  role: string,
): DataVisibility {
  // A resource that the role doesn't have yields undefined here, which counts as not granted
  // instead of throwing.
  const rule = rules.find(([resource]) => resources[resource]?.permission.includes(Permission.View));
  if (rule) return rule[1];
  // A role with a name of its own isn't in the list and gets the site and department scope.
  return rolesThatSeeAll.includes(role) ? DataVisibility.ALL : DataVisibility.SPECIFIC_DEPT_SITE;
}
