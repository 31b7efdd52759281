import { useAtom } from 'jotai';
import { useEffect } from 'react';

import { appUpdateAtom, askForUpdate } from '@/services/app-update';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { LateDialog } from './late-dialog';

const load = () => import('@/features/app-update/update-dialog');

/** Asks for a new version of the app each time that the home area or the settings come to the front, and offers it. */
export function OfferedUpdate() {
  const { pathname } = useRouter();
  const isSignedIn = useAuthedUser().data !== undefined;
  const [update, setUpdate] = useAtom(appUpdateAtom);
  const area = /^\/home\/|^\/settings$/.exec(pathname)?.[0];

  useEffect(() => {
    if (isSignedIn && area) askForUpdate().catch((error: unknown) => observabilitySentry.logError(error));
  }, [isSignedIn, area]);

  useEffect(() => {
    if (pathname === '/login') setUpdate(null);
  }, [pathname, setUpdate]);

  return update && <LateDialog load={load} props={{ update }} onFailure={() => setUpdate(null)} />;
}
