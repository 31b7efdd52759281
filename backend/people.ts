import { type Backend } from './backend';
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
