import { useEffect } from 'react';

import { useDeviceInfoQuery } from '@/services/device/use-device-info-query';
import { useMutation } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { userUsecase } from '@/services/users/user-usecase';

import { firebaseMessaging, reportTokenFailure } from './firebase-messaging';

export function useUpdateTokenMutation() {
  return useMutation({
    mutationFn: (token: string) => userUsecase.updateNotificationToken(token),
    // The person has done nothing that could fail.
    meta: { skipGlobalError: true },
  });
}

/** Keeps the back end informed under which token it reaches the signed-in user. */
export function useTokenChangedController(): void {
  const { data: user } = useAuthedUser();
  const { data: device } = useDeviceInfoQuery();
  const { mutate: updateToken } = useUpdateTokenMutation();

  useEffect(() => {
    if (!user) return;
    let isCurrent = true;
    firebaseMessaging.getToken().then(
      (token) => isCurrent && token && updateToken(token),
      (error) => reportTokenFailure(error, { user_id: user.userID, context: 'token_changed_controller' }),
    );
    return () => {
      isCurrent = false;
    };
  }, [user, updateToken]);

  const isUsersDevice = user?.uuid !== undefined && user.uuid === device?.uuid;

  useEffect(
    () => (isUsersDevice ? firebaseMessaging.onTokenRefresh(updateToken) : undefined),
    [isUsersDevice, updateToken],
  );
}
