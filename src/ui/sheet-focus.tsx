import { type PropsWithChildren } from 'react';
import { useSheet, View } from 'tamagui';

interface Props {
  titleId: string;
}

/** Makes a sheet's content a dialog for screen readers; closed, they don't see it. */
export function SheetFocus({ children }: PropsWithChildren<Props>) {
  const { open, hasFit } = useSheet();
  return (
    <View f={hasFit ? undefined : 1} aria-modal={open} aria-hidden={!open}>
      {children}
    </View>
  );
}
