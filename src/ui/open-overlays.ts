import { useEffect, useSyncExternalStore } from 'react';

let open = { dialogs: 0, sheets: 0 };
const listeners = new Set<() => void>();

function add(kind: keyof typeof open, change: 1 | -1) {
  open = { ...open, [kind]: open[kind] + change };
  listeners.forEach((listener) => listener());
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Counts a dialog or a sheet for as long as it is open. */
export function useCountedOverlay(kind: keyof typeof open, isOpen: boolean): void {
  useEffect(() => {
    if (!isOpen) return;
    add(kind, 1);
    return () => add(kind, -1);
  }, [kind, isOpen]);
}

/** How many of each lie over the screen, and so over its bars. */
export const useOpenOverlays = () => useSyncExternalStore(subscribe, () => open);
