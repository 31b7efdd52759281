import { useEffect } from 'react';
import { isWeb } from 'tamagui';

/**
 * While `isActive`, the kit hears of every touch outside its popovers. It waits for the click at the document, and a
 * touched button keeps its click to itself: the popover would stay, even over the next page.
 */
export function useTouchesOutside(isActive: boolean) {
  useEffect(() => {
    if (!isWeb || !isActive) {
      return;
    }
    const passOn = (event: Event) => {
      if (event.isTrusted) {
        // After the press, which may be the one that closes the popover.
        setTimeout(() => document.dispatchEvent(new Event('click')));
      }
    };
    window.addEventListener('click', passOn, true);
    return () => window.removeEventListener('click', passOn, true);
  }, [isActive]);
}
