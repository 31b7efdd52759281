import { atom } from 'jotai';

/** The height of the bottom menu bar, in points: the bottom margin of every screen that it lies over. */
export const navBottomHeightAtom = atom(0);
