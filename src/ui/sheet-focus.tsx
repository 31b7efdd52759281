import { type PropsWithChildren } from 'react';
import { useSheet, View } from 'tamagui';

import { useIsCovered } from './open-overlays';

interface Props {
  titleId: string;
}

/** Makes a sheet's content a dialog for screen readers; closed or covered, they don't see it. */
export function SheetFocus({ children }: PropsWithChildren<Props>) {
  const { open, hasFit } = useSheet();
  const isCovered = useIsCovered();
  return (
    <View f={hasFit ? undefined : 1} aria-modal={open} aria-hidden={!open || isCovered}>
      {children}
    </View>
  );
}
