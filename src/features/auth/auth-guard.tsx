import { useAtomValue } from 'jotai';
import { type PropsWithChildren, useEffect, useEffectEvent, useRef } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { appUpdate } from '@/platform/app-update';
import { useIsInFront } from '@/platform/use-is-in-front';
import { awaitedScreenAtom } from '@/services/navigation/open-screen';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { authState } from '@/services/session/auth-state';
import { showLoggedOutDialogAtom } from '@/services/session/session-dialogs';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Spinner, SuspenseInitialRender, useToastController, YStack } from '@/ui';
import { NoScreen } from '@/ui/no-screen';

/** Milliseconds. Without a network, a record that isn't on the device never comes. */
const PATIENCE = 10_000;

/**
 * Stands around a screen that needs a signed-in user. Whether it is drawn depends on the user's record alone: a stored
 * one shows the screen while the start of the session is still being checked.
 */
export function AuthGuard({ children }: PropsWithChildren) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const { pathname, replace } = useRouter();
  const { data: user } = useAuthedUser();
  const isFocused = useIsInFront();
  const status = useAtomValue(authState.status);
  // After a refused login there is no session, either.
  const isSignedOut = status === 'unauthenticated' || (status === 'error' && !user);
  const isNextAwaited = useAtomValue(awaitedScreenAtom) !== undefined;

  // The user's record goes with the session, and with the screen the router forgets which one it was inside a layout.
  const drawnPath = useRef<string>(undefined);
  useEffect(() => {
    if (user && isFocused) drawnPath.current = pathname;
  }, [user, isFocused, pathname]);

  const goToLogin = useEffectEvent(() => {
    const path = drawnPath.current ?? pathname;
    // Everyone who opens the app without a session comes by the home page: nothing to explain there. A session that the
    // server has refused has a dialog for that.
    if (path !== ROUTE[ROUTE_NAME.HOME] && !rootStateStore.get(showLoggedOutDialogAtom)) {
      toast.show(LL.auth.login.error.reLogin(), {
        message: LL.auth.login.error.loginToAccess(),
        preset: 'error',
      });
    }
    replace({ pathname: '/login', query: { redirect: path } });
  });

  useEffect(() => {
    // A logout closes this screen by itself, as soon as the login can be drawn.
    if (!isFocused || !isSignedOut || isNextAwaited) return;
    // Not at once: a screen that has just come to the front still sees the path of the one before.
    const timer = setTimeout(() => goToLogin(), 0);
    return () => clearTimeout(timer);
  }, [isFocused, isSignedOut, isNextAwaited]);

  if (user) {
    return children;
  }
  return (
    <SuspenseInitialRender delay={PATIENCE} fallback={<Wait />}>
      <NoScreen reason={LL.errors.checkInternetConnection()} onRetry={() => void appUpdate.restart()} />
    </SuspenseInitialRender>
  );
}

const Wait = () => (
  <YStack f={1} ai="center" jc="center">
    <Spinner />
  </YStack>
);
