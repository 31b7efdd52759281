import { Permission } from '@/domain/permissions';
import { type Resource } from '@/domain/resources';
import { userRoles } from '@/domain/roles';
import { type ValueOf } from '@/domain/value-of';

/** Whose records a user may see. */
export const DataVisibility = {
  ALL: 'all',
  SPECIFIC_SITE: 'specific_site',
  SPECIFIC_DEPT: 'specific_dept',
  SPECIFIC_DEPT_SITE: 'specific_dept_site',
} as const;
export type DataVisibility = ValueOf<typeof DataVisibility>;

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
  const rule = rules.find(([resource]) => resources[resource]?.permission.includes(Permission.View));
  if (rule) return rule[1];
  return rolesThatSeeAll.includes(role) ? DataVisibility.ALL : DataVisibility.SPECIFIC_DEPT_SITE;
}
