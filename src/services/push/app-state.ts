import { atom } from 'jotai';

/** Whether the app is in front. The check of the session's device keeps it up to date. */
export const appStateAtom = atom<'active' | 'background'>('active');
