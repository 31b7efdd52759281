import { createContext, useState } from 'react';

/** Above everything that a page stacks itself. */
let highest = 100_000;

/** Above every sheet, dialog and popover. */
export const overAllOverlays = 1_000_000_000;

/** The place of the sheet or dialog around a component, 0 in a screen. */
export const OverlayOrderContext = createContext(0);

/**
 * The place of a sheet, dialog or popover in the pile: what opens last lies on top. The kit itself orders them by
 * mounting, which puts a dialog under the sheet that opens it.
 */
export function useOverlayOrder(isOpen: boolean) {
  const [order, setOrder] = useState({ wasOpen: false, zIndex: highest });
  if (isOpen !== order.wasOpen) {
    if (isOpen) {
      highest += 10;
    }
    setOrder({ wasOpen: isOpen, zIndex: isOpen ? highest : order.zIndex });
  }
  return order.zIndex;
}
