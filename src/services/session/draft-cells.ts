import { atom, type PrimitiveAtom, useAtomValue } from 'jotai';

import { rootStateStore } from '@/services/stores/root-state-store';

import { drafts } from './drafts';
import { lastSignedInUser } from './personal-data';

/** Drafts of one kind, by names, that several screens write and see. They stay, also through a restart, until cleared. */
export function openDraftCells<Draft extends object>(empty: Draft) {
  const atoms = new Map<string, PrimitiveAtom<Draft>>();

  /** The draft of the person who is signed in. */
  function getAtom(name: string) {
    const ownName = `${lastSignedInUser.get()}/${name}`;
    const found = atoms.get(ownName) ?? atom({ ...empty, ...(drafts.read(name) as Partial<Draft>) });
    atoms.set(ownName, found);
    return found;
  }
  const get = (name: string) => rootStateStore.get(getAtom(name));

  return {
    get,

    change(name: string, fields: Partial<Draft>): void {
      const draft = { ...get(name), ...fields };
      rootStateStore.set(getAtom(name), draft);
      // A store that refuses it has reported that.
      drafts.write(name, draft).catch(() => undefined);
    },

    clear(name: string): void {
      rootStateStore.set(getAtom(name), empty);
      drafts.remove(name);
    },

    useDraft: (name: string) => useAtomValue(getAtom(name), { store: rootStateStore }),
  };
}
