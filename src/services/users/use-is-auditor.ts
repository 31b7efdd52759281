import { Origin } from './authed-user';
import { useAuthedUser } from './use-authed-user';

/** Whether the signed-in person's role is, or derives from, that of an auditor. */
export function useIsAuditor(): boolean {
  const { data: user } = useAuthedUser();
  return (user?.roleDetails?.origin ?? user?.role) === Origin.Auditor;
}
