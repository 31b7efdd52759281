/*
 * Renders an element for a test inside the providers that the kit's components read from. The
 * toast and its viewport stand beside the element, inside the texts and the portals, so they share
 * its contexts.
 */
import { render } from '@testing-library/react-native';
import { type PropsWithChildren, type ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { PortalProvider } from 'tamagui';

import { createAccessor } from '@/i18n/accessor';
import english from '@/i18n/en';
import { I18nContext } from '@/i18n/i18n-context';

import { ToastProvider } from './toast-state';
import { CustomToast, ToastViewport } from './toaster';
import { UiKitProvider } from './ui-kit-provider';

/**
 * Passed as initial metrics, so the insets are known at the first render, without a native
 * measurement. They leave 844 - 47 - 34 = 763 of the height.
 */
const phone = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, left: 0, right: 0, bottom: 34 },
};

/**
 * Setting another locale does nothing here, so the texts stay English.
 */
const texts = { LL: createAccessor(english), locale: 'en', setLocale: () => undefined } as const;

/** What the kit's components need around them, nested as in the app. */
function Kit({ children }: PropsWithChildren) {
  return (
    <UiKitProvider>
      <SafeAreaProvider initialMetrics={phone}>
        <ToastProvider>
          <I18nContext.Provider value={texts}>
            <PortalProvider shouldAddRootHost>
              {children}
              <CustomToast />
              <ToastViewport />
            </PortalProvider>
          </I18nContext.Provider>
        </ToastProvider>
      </SafeAreaProvider>
    </UiKitProvider>
  );
}

/** For tests of screens, with English texts. Press with `userEvent`: `fireEvent.press` also presses disabled buttons. */
export function renderInKit(element: ReactElement) {
  // As a wrapper, the providers also stay around what a later `rerender` draws.
  return render(element, { wrapper: Kit });
}
