import { render } from '@testing-library/react-native';
import { type PropsWithChildren, type ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { PortalProvider } from 'tamagui';

import { ToastProvider } from './toast-state';
import { CustomToast, ToastViewport } from './toaster';
import { UiKitProvider } from './ui-kit-provider';

const phone = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, left: 0, right: 0, bottom: 34 },
};

/** What the kit's components need around them, nested as in the app. */
function Kit({ children }: PropsWithChildren) {
  return (
    <UiKitProvider>
      <SafeAreaProvider initialMetrics={phone}>
        <ToastProvider>
          <PortalProvider shouldAddRootHost>
            {children}
            <CustomToast />
            <ToastViewport />
          </PortalProvider>
        </ToastProvider>
      </SafeAreaProvider>
    </UiKitProvider>
  );
}

/** For tests of screens. Press with `userEvent`: `fireEvent.press` also presses disabled buttons. */
export function renderInKit(element: ReactElement) {
  return render(element, { wrapper: Kit });
}
