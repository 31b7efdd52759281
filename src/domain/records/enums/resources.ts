import { RoleResources } from '@/domain/resources';

/** "area:thing:scope", the key of a user's permission map. */
export type Resource = (typeof RoleResources)[keyof typeof RoleResources]['resource'];

/** The names of the resources: each value is its member's name. */
export const ResourceEnum = Object.fromEntries(Object.keys(RoleResources).map((name) => [name, name])) as {
  readonly [Name in keyof typeof RoleResources]: Name;
};
export type ResourceEnum = keyof typeof ResourceEnum;
