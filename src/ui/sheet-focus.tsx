import { type PropsWithChildren } from 'react';
import { isWeb, useSheet, View } from 'tamagui';

import { useIsCovered } from './open-overlays';

interface Props {
  titleId: string;
}

/** Makes a sheet's content a dialog for screen readers; closed or covered, they don't see it. */
export function SheetFocus({ children }: PropsWithChildren<Props>) {
  const { open, hasFit, setOpen } = useSheet();
  const isCovered = useIsCovered();
  // Not every sheet has a button that closes it, and iPhones have no Back.
  const gestures = isWeb ? {} : { onAccessibilityEscape: () => setOpen(false) };
  return (
    <View f={hasFit ? undefined : 1} aria-modal={open} aria-hidden={!open || isCovered} {...gestures}>
      {children}
    </View>
  );
}
