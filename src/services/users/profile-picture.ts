import { useMutationState } from '@tanstack/react-query';

import { useAuthedUser } from './use-authed-user';

/** Under it, new photos are on their way to the server. Each change has the address of its photo. */
export const profilePictureKey = ['users', 'profile-photo'];

/** The photo of the signed-in person, if there is one. A new one shows while it is on its way, and goes if it isn't taken. */
export function useProfilePicture(): string | undefined {
  const { data: user } = useAuthedUser();
  const onTheirWay = useMutationState({
    filters: { mutationKey: profilePictureKey, status: 'pending' },
    select: ({ state }) => state.variables as string,
  });
  return onTheirWay.at(-1) ?? user?.photoURL;
}
