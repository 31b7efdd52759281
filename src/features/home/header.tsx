/*
 * Lays out the top row of the home area: picture and greeting on the left, bell, menu and logout
 * on the right. The greeting takes the width that is left and is cut to one line, so a long name
 * can't push the buttons out.
 */
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Text, XStack } from '@/ui';

import { ConfirmationLogout } from './confirmation-logout';
import { HomeHamburgerMenu } from './home-hamburger-menu';
import { NotificationBell } from './notification-bell';
import { ProfilePicture } from './profile-picture';
import { QuestionnaireUpdateProvider } from './questionnaire-update-provider';

/** Greets the signed-in person; in English in every language. */
export function Header() {
  // The user may not be there yet; the row is drawn all the same, without the name.
  const { data: user } = useAuthedUser();
  return (
    <XStack h={48} ai="center" pl="$tw4" pr="$tw1.5" gap="$tw2">
      <ProfilePicture size={32} />
      <Text f={1} title bold numberOfLines={1}>
        Hi, {user?.displayName}!
      </Text>
      <XStack h="100%" ai="center">
        <NotificationBell />
        <HomeHamburgerMenu />
        <ConfirmationLogout />
      </XStack>
      <QuestionnaireUpdateProvider />
    </XStack>
  );
}
