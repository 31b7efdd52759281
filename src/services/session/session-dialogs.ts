import { atom } from 'jotai';

/** Why the session has ended by itself. Only one of the two dialogs shows, and the other device explains more. */
const endedBy = atom<'expiry' | 'other-device' | undefined>(undefined);

const whileEndedBy = (reason: 'expiry' | 'other-device') =>
  atom(
    (get) => get(endedBy) === reason,
    (get, set, isOpen: boolean) => {
      if (isOpen && get(endedBy) !== 'other-device') set(endedBy, reason);
      if (!isOpen && get(endedBy) === reason) set(endedBy, undefined);
    },
  );

/** Open after the server has refused to renew the session. */
export const showLoggedOutDialogAtom = whileEndedBy('expiry');

/** Open after another device has taken the session. */
export const showMultipleLoginAtom = whileEndedBy('other-device');
