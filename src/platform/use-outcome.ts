import { useSyncExternalStore } from 'react';

import { type UseOutcome } from './contracts';

/** A phone's own fields show a key without waiting for anything that is drawn here. */
export const useOutcome: UseOutcome = useSyncExternalStore;
