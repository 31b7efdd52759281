import { QueryClientProvider } from '@tanstack/react-query';
import { type PropsWithChildren } from 'react';

import { I18nProvider } from '@/i18n/i18n-context';
import { queryClient } from '@/services/query/query-client';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { CustomToast, PortalProvider, ToastProvider, ToastViewport, UiKitProvider } from '@/ui';

/** For tests: what the shell puts around every screen, without its background duties. */
export function AppFrame({ children }: PropsWithChildren) {
  return (
    <UiKitProvider>
      <ToastProvider>
        <QueryClientProvider client={queryClient}>
          <RootStoreProvider>
            <I18nProvider>
              <PortalProvider shouldAddRootHost>
                {children}
                <CustomToast />
                <ToastViewport />
              </PortalProvider>
            </I18nProvider>
          </RootStoreProvider>
        </QueryClientProvider>
      </ToastProvider>
    </UiKitProvider>
  );
}
