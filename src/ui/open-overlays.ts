import { useContext, useEffect, useSyncExternalStore } from 'react';
import { isWeb } from 'tamagui';

import { OverlayOrderContext } from './overlay-order';

interface Overlay {
  /** A screen has bars of its own. */
  kind: 'dialog' | 'sheet' | 'screen';
  /** Its place in the pile. */
  order: number;
}

let open: readonly Overlay[] = [];
const listeners = new Set<() => void>();

function change(overlays: readonly Overlay[]) {
  open = overlays;
  listeners.forEach((listener) => listener());
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Keeps a dialog, a sheet or the like in the list for as long as it is open. */
export function useListedOverlay(kind: Overlay['kind'], isOpen: boolean, order: number): void {
  useEffect(() => {
    if (!isOpen) return;
    const overlay = { kind, order };
    change([...open, overlay]);
    return () => change(open.filter((one) => one !== overlay));
  }, [kind, isOpen, order]);
}

/** Whether one of this kind lies over the screen, and so over its bars. */
export const useHasOverlay = (kind: Overlay['kind']) =>
  useSyncExternalStore(subscribe, () => open.some((one) => one.kind === kind));

/**
 * Whether a screen reader has to leave out what stands here, because a sheet or dialog lies over it: on phones it would
 * stay where it was. Browsers know it from the upper one, which is modal.
 */
export function useIsCovered(): boolean {
  const order = useContext(OverlayOrderContext);
  return useSyncExternalStore(subscribe, () => !isWeb && open.some((one) => one.order > order));
}
