import { RoleResources } from '@/domain/resources';

import { type Backend } from './backend';
import { type Access, roleID } from './data/roles';
import { type User } from './data/users';

/** What colleagues see of a person. */
export function colleagueRecord(backend: Backend, user: User) {
  const { userID, displayName, organizationID, email, username, phoneNumber, role, status } = user;
  const photoURL = backend.fileAddress(user.photo);
  return { userID, displayName, organizationID, email, username, phoneNumber, role, status, photoURL };
}

/** What the person sees: the whole record, and the device that holds the account. */
export function ownRecord(backend: Backend, { photo, ...user }: User) {
  const holder = backend.data.sessions
    .all()
    .find(({ userID, device, takenOverBy }) => userID === user.userID && device && !takenOverBy)?.device;
  return {
    ...user,
    photoURL: backend.fileAddress(photo),
    uuid: holder?.uuid ?? '',
    deviceInfo: holder ?? null,
    loggedDevices: holder ? [{ taveloApp: { uuid: holder.uuid } }] : [],
  };
}

/** Whether the person's role grants all that the resource admits. */
export function may({ data }: Backend, user: User, { resource, permission }: Access) {
  const granted = data.roles.get(roleID(user))?.resources.find((access) => access.resource === resource)?.permission;
  return permission.every((action) => granted?.includes(action));
}

/** Without sight of the whole organisation, a person sees those of the own departments. */
export function isVisibleTo(backend: Backend, user: User): (person: Pick<User, 'userID'>) => boolean {
  if (may(backend, user, RoleResources.DATAVISIBILITY_RULES_ALL)) return () => true;
  const departments = backend.data.departments.all().filter(({ users }) => users.includes(user.userID));
  const visible = new Set([user.userID, ...departments.flatMap(({ users }) => users)]);
  return ({ userID }) => visible.has(userID);
}
