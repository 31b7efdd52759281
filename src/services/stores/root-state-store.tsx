import { createStore, Provider } from 'jotai';
import { type ReactNode } from 'react';

/** Holds every cell of the app. Code outside the screens reads and writes cells through it. */
export const rootStateStore = createStore();

export function RootStoreProvider({ children }: { children: ReactNode }) {
  return <Provider store={rootStateStore}>{children}</Provider>;
}
