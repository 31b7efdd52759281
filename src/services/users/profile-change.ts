import { currentLL } from '@/i18n/i18n-context';

import { type AuthedUser } from './authed-user';
import { type ProfileUpdate } from './user-repository';

/** Each change of a profile repeats the rest of it, so they are sent one after the other. */
export const profileScope = { id: 'profile' };

export function getProfile({ displayName, email, language, phoneNumber = '', role }: AuthedUser): ProfileUpdate {
  return { displayName, email, language, phoneNumber, role, targetEmail: email };
}

/** What the person is told when the server hasn't taken a setting: the old one is back, and nothing of the new is kept. */
export const changeFailure = () => ({ errorMessage: currentLL().settings.screen.notSaved });
