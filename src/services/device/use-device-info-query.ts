import { useQuery } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { deviceRepository } from './device-info';

/** This device; also while nobody is signed in. */
export function useDeviceInfoQuery() {
  const { data: user } = useAuthedUser();
  return useQuery({
    queryKey: ['device-info', user?.userID],
    queryFn: () => deviceRepository.getDeviceInfo(),
    // The device answers without a network.
    networkMode: 'always',
  });
}
