import '@/platform/locale-support';
import '@/platform/secure-random';

import { Stack, useNavigationContainerRef } from 'expo-router';
import { hideAsync, preventAutoHideAsync } from 'expo-splash-screen';
import { type ReactElement, useEffect } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { enableFreeze } from 'react-native-screens';

import { AuthGuard } from '@/features/auth/auth-guard';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { authController } from '@/services/session/auth-controller';
import { useKitFonts, YStack } from '@/ui';

import { Provider } from './provider';

const { registerNavigationContainer } = observabilitySentry.initSentry();
void authController.init();
void preventAutoHideAsync();
// A screen under another one isn't drawn again until it is back in front.
enableFreeze(true);

const screenOptions = { headerShown: false } as const;

/** Files of `src/app` that anyone may open. Both "index" and "+not-found" only lead on to the home page. */
const openRoutes = [
  'index',
  '+not-found',
  '(auth)',
  'kit',
  'settings/privacy-policy/index',
  'settings/terms-conditions/index',
  'settings/video-tutorial/index',
];

/** A camera's picture reaches the lower edge, its buttons don't. */
const routesToTheEdge = ['camera/index', 'camera/photo-preview'];

type FrameProps = { route: { name: string }; children: ReactElement };

/** All other screens end above the system's bar, and need no distance of their own. */
function ScreenFrame({ route, children }: FrameProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    // The home area has bars around its content.
    <YStack
      f={1}
      bg="$shade0"
      pb={routesToTheEdge.includes(route.name) ? 0 : bottom}
      role={route.name === 'home' ? undefined : 'main'}
    >
      {openRoutes.includes(route.name) ? children : <AuthGuard>{children}</AuthGuard>}
    </YStack>
  );
}

/** The router calls this itself, once for each screen that is open: so no hook may be in it. */
const frameScreen = (props: FrameProps) => <ScreenFrame {...props} />;

/** Everything waits for the fonts; a missing one is replaced by the system's and reported. */
export function RootLayout() {
  const container = useNavigationContainerRef();
  const fonts = useKitFonts();

  useEffect(() => registerNavigationContainer(container), [container]);

  useEffect(() => {
    if (fonts.isReady) {
      void hideAsync();
    }
  }, [fonts.isReady]);

  useEffect(() => {
    if (fonts.error) {
      observabilitySentry.logError(fonts.error);
    }
  }, [fonts.error]);

  if (!fonts.isReady) {
    return null;
  }
  return (
    <Provider>
      <Stack screenOptions={screenOptions} screenLayout={frameScreen} />
    </Provider>
  );
}
