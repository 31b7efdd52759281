// The kit's own provider has a portal host inside, above every context of the app.
import { TamaguiProvider } from '@tamagui/core';
import { type PropsWithChildren } from 'react';

import { config } from './config';

export function UiKitProvider({ children }: PropsWithChildren) {
  return (
    <TamaguiProvider config={config} defaultTheme="light">
      {children}
    </TamaguiProvider>
  );
}
