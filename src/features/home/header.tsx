import { Image } from 'expo-image';
import UserRound from 'lucide-react-native/icons/user-round';

import { useAuthedUser } from '@/services/users/use-authed-user';
import { Circle, color, Text, XStack } from '@/ui';

import { ConfirmationLogout } from './confirmation-logout';
import { HomeHamburgerMenu } from './home-hamburger-menu';
import { NotificationBell } from './notification-bell';
import { QuestionnaireUpdateProvider } from './questionnaire-update-provider';

/** Greets the signed-in person; in English in every language. */
export function Header() {
  const { data: user } = useAuthedUser();
  return (
    <XStack h={48} ai="center" pl="$tw4" pr="$tw1.5" gap="$tw2">
      <ProfilePicture uri={user?.photoURL} />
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

/** The figure beneath shows while there is no picture, or none that can be loaded. */
function ProfilePicture({ uri }: { uri?: string }) {
  return (
    <Circle size={32} bg="$primary50" ov="hidden" role="img" aria-label="Account Profile Picture">
      <UserRound size={20} color={color.primary500} />
      {!!uri && <Image source={uri} contentFit="cover" style={{ position: 'absolute', width: 32, height: 32 }} />}
    </Circle>
  );
}
