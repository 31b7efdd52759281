/*
 * Builds the tree of contexts that the screens share, and mounts the app-wide dialogs, toasts and
 * listeners beside them. The nesting carries the meaning: a component can use only what stands
 * above it, so moving one may take a context away from it. Loading the module has an effect of its
 * own, before anything is drawn.
 */
import { DefaultTheme, ThemeProvider } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { type PropsWithChildren } from 'react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { AuthProvider } from '@/features/auth/auth-provider';
import { ConnectivityIndicator } from '@/features/connectivity/connectivity-indicator';
import { NetworkStatusProvider } from '@/features/connectivity/network-status-provider';
import { I18nProvider } from '@/i18n/i18n-context';
import { ConnectivityProvider } from '@/services/connectivity/connectivity-provider';
import { LocationProvider } from '@/services/location/location-provider';
import { ScreenParamsAtomProvider } from '@/services/navigation/screen-params';
import { NotificationProvider } from '@/services/push/notification-provider';
import { setupNotificationBackgroundHandler } from '@/services/push/setup-notification-background-handler';
import { HydrateAtoms } from '@/services/query/hydrate-atoms';
import { authController } from '@/services/session/auth-controller';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { UserLanguageSettingProvider } from '@/services/users/profile-language';
import { CustomToast, PortalProvider, routerFonts, ToastProvider, ToastViewport, UiKitProvider } from '@/ui';
import { Ground } from '@/ui/ground';

import { useThemeChoiceEffect } from './app-theme';
import { AwaitedScreen } from './awaited-screen';
import { DueSurvey } from './due-survey';
import { LoggedOutDialog } from './logged-out-dialog';
import { LostFilesDialog } from './lost-files-dialog';
import { LostStoreDialog } from './lost-store-dialog';
import { NotAvailableOffline } from './not-available-offline';
import { OfferedUpdate } from './offered-update';
import { ReportSubmittedDialog } from './report-submitted-dialog';
import { ServerStateProvider } from './server-state-provider';
import { StorageFailureNotice } from './storage-failure-notice';

// Runs as the module loads and not in an effect: a start in the background may have a message to
// handle without ever drawing this tree.
setupNotificationBackgroundHandler();

/** Holds until the platform has measured the window. */
const unmeasured = { frame: { x: 0, y: 0, width: 0, height: 0 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

/**
 * Every app-wide context around the screens. The portal host is the innermost one, because what a phone draws in it
 * (sheets, dialogs) sees only the contexts above it.
 */
export function Provider({ children }: PropsWithChildren) {
  // `ToastProvider` is outside `ServerStateProvider`, which needs the toast controller to tell of
  // failed changes. That one in turn is outside whatever queries, because it brings back the
  // stored results before its children draw. The dialogs find their atoms and texts in the two
  // providers below it. What follows `PortalProvider` wraps nothing, but stands inside
  // `HydrateAtoms` to reach the same contexts. The zero metrics let `SafeAreaProvider` draw its
  // children at once; without them it would draw nothing until the platform has answered.
  return (
    <UiKitThemeProvider>
      <UiKitProvider>
        <SafeAreaProvider initialMetrics={unmeasured}>
          <View style={{ flex: 1 }}>
            <ToastProvider swipeDirection="horizontal" duration={6000}>
              <ServerStateProvider>
                <RootStoreProvider>
                  <I18nProvider>
                    <HydrateAtoms>
                      <PortalProvider shouldAddRootHost>
                        <Ground>
                          {children}
                          <ConnectivityIndicator />
                        </Ground>
                        <DueSurvey />
                        <OfferedUpdate />
                        <AwaitedScreen />
                        <LoggedOutDialog />
                        <LostStoreDialog />
                        <LostFilesDialog />
                        <ReportSubmittedDialog />
                        <CustomToast />
                        <NotAvailableOffline />
                        <AuthProvider />
                        <ToastViewport />
                      </PortalProvider>
                      <authController.TokenRenewalProvider />
                      <LocationProvider />
                      <ScreenParamsAtomProvider />
                      <UserLanguageSettingProvider />
                      <NetworkStatusProvider />
                      <ConnectivityProvider />
                      <NotificationProvider />
                      <StorageFailureNotice />
                    </HydrateAtoms>
                  </I18nProvider>
                </RootStoreProvider>
              </ServerStateProvider>
            </ToastProvider>
          </View>
        </SafeAreaProvider>
      </UiKitProvider>
    </UiKitThemeProvider>
  );
}

/**
 * Only the fonts differ from the default theme. Made once at module level, the object stays the
 * same between renders, so the theme context doesn't wake its readers for nothing.
 */
const routerTheme = { ...DefaultTheme, fonts: routerFonts };

/** The router's own parts and the status bar are light, whatever the stored choice says. */
function UiKitThemeProvider({ children }: PropsWithChildren) {
  // Called above all the other providers of this tree, so the hook can't count on the query
  // client, the atom store or the translations that they give.
  useThemeChoiceEffect();
  return (
    <ThemeProvider value={routerTheme}>
      <StatusBar style="dark" />
      {children}
    </ThemeProvider>
  );
}
