import { atom } from 'jotai';

/** Open after the session has ended by itself: every attempt to renew it has failed. */
export const showLoggedOutDialogAtom = atom(false);
