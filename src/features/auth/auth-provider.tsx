import { useAtom, useAtomValue } from 'jotai';
import { useEffect, useEffectEvent } from 'react';

import { onAppActiveChange } from '@/platform/life-cycle';
import { useDeviceInfoQuery } from '@/services/device/use-device-info-query';
import { locationAtom } from '@/services/location/location-state';
import { useRouter } from '@/services/navigation/use-router';
import { appStateAtom } from '@/services/push/app-state';
import { isFailureOld } from '@/services/query/query-client';
import { endSessionHere, useMultipleLoginController } from '@/services/session/force-logout';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { MultipleLogin } from './multiple-login';

/** Where nobody is signed in yet, or just about to be. */
const exemptPaths = ['/', '/login', '/forgot-password', '/account-activation'];

/** Notices that another device has taken the session, also when the message about it never came. */
export function useForceLogoutBgHandler(): void {
  const { pathname } = useRouter();
  const { showMultipleLogin } = useMultipleLoginController();
  const { data: user, refetch } = useAuthedUser();
  const { data: device } = useDeviceInfoQuery();
  const { isRequestingPermission } = useAtomValue(locationAtom);
  const [appState, setAppState] = useAtom(appStateAtom);

  const onActiveChange = useEffectEvent((isActive: boolean) => {
    setAppState(isActive ? 'active' : 'background');
    // A permission prompt also takes the app out of the foreground.
    if (isActive && user && !isRequestingPermission) void refetch();
  });
  useEffect(() => onAppActiveChange((isActive) => onActiveChange(isActive)), []);

  const holder = user?.loggedDevices?.[0]?.taveloApp?.uuid;
  const isTaken = Boolean(holder && device && holder !== device.uuid) && !exemptPaths.includes(pathname);

  useEffect(() => {
    if (!isTaken || appState !== 'active') return;
    // Not right here: the other effects of this turn would fetch again what is cleared.
    const timer = setTimeout(() => {
      endSessionHere();
      showMultipleLogin();
    }, 0);
    return () => clearTimeout(timer);
  }, [isTaken, appState, showMultipleLogin]);
}

/** The record of a login comes without its role. If that couldn't be had right after, nothing is permitted until it is. */
export function useMissingRole(): void {
  const { pathname } = useRouter();
  const { data: user, errorUpdatedAt, refetch } = useAuthedUser();

  const askAgain = useEffectEvent(() => {
    const isMissing = user && !user.roleDetails;
    if (isMissing && isFailureOld({ errorUpdatedAt })) void refetch({ cancelRefetch: false });
  });
  useEffect(() => askAgain(), [pathname]);
}

export function AuthProvider() {
  useForceLogoutBgHandler();
  useMissingRole();
  return <MultipleLogin />;
}
