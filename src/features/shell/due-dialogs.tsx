/*
 * Shows the two dialogs that can come due anywhere in the app, a survey and an offer to update.
 * Each follows a shared atom, loads its scripts late, and empties its state when they can't be
 * had.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import { useEffect } from 'react';

import { appUpdateAtom, askForUpdate } from '@/services/app-update';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useRouter } from '@/services/navigation/use-router';
import { endSurvey, openSurveyAtom } from '@/services/survey/open-survey';
import { useAuthedUser } from '@/services/users/use-authed-user';

import { LateDialog } from './late-dialog';

/**
 * Both loaders stand outside the components because LateDialog loads again whenever it is given
 * another function.
 */
const loadSurvey = () => import('@/features/survey/survey-dialog');
const loadUpdate = () => import('@/features/app-update/update-dialog');

/** The survey, wherever the person is. */
export function Survey() {
  const survey = useAtomValue(openSurveyAtom);
  return (
    survey && (
      <LateDialog key={survey.npsReportId} load={loadSurvey} props={{ survey }} onFailure={() => endSurvey(survey)} />
    )
  );
}

/** Asks for a new version of the app each time that the home area or the settings come to the front, and offers it. */
export function AppUpdate() {
  const { pathname } = useRouter();
  const { data: user } = useAuthedUser();
  const [update, setUpdate] = [useAtomValue(appUpdateAtom), useSetAtom(appUpdateAtom)];
  const isSignedIn = user !== undefined;
  // Only the matched part counts: every page under "/home/" gives "/home/", so moving between them
  // doesn't ask again. "/settings/privacy-policy" gives undefined, so coming back to "/settings"
  // does.
  const area = /^\/home\/|^\/settings$/.exec(pathname)?.[0];

  useEffect(() => {
    if (isSignedIn && area) askForUpdate().catch((error: unknown) => observabilitySentry.logError(error));
  }, [isSignedIn, area]);

  // An offer still open is dropped at the login page.
  useEffect(() => {
    if (pathname === '/login') setUpdate(null);
  }, [pathname, setUpdate]);

  return update && <LateDialog load={loadUpdate} props={{ update }} onFailure={() => setUpdate(null)} />;
}
