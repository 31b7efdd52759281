import { atom } from 'jotai';

import { atomWithPersistedState } from '@/services/stores/persisted-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** Offline mode: the app works from what it holds on the phone. */
export const enableOfflineModeAtom = atomWithPersistedState('enableOfflineModeAtom', false);

/** The person switched offline mode on in the settings, so a returning network doesn't end it. */
export const isOfflineModeManuallyEnabledAtom = atomWithPersistedState('isOfflineModeManuallyEnabled', false);

export const showNotAvailableOfflineAtom = atom(false);

/** The offline flag for code outside the screens. */
export class ConnectivityStateRepository {
  constructor(private readonly store = rootStateStore) {}

  getEnabledOfflineMode(): boolean {
    return this.store.get(enableOfflineModeAtom);
  }

  setEnabledOfflineMode(enabled: boolean): void {
    this.store.set(enableOfflineModeAtom, enabled);
  }
}

export const connectivityStateRepository = new ConnectivityStateRepository();
