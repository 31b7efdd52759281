import { Image } from 'expo-image';
import UserRound from 'lucide-react-native/icons/user-round';

import { useProfilePicture } from '@/services/users/profile-picture';
import { Circle, color } from '@/ui';

/** The picture of the signed-in person. The figure beneath shows while there is none, or none that can be loaded. */
export function ProfilePicture({ size }: { size: number }) {
  const uri = useProfilePicture();
  return (
    <Circle size={size} bg="$primary50" ov="hidden" role="img" aria-label="Account Profile Picture">
      <UserRound size={size * 0.625} color={color.primary500} />
      {!!uri && (
        <Image
          source={uri}
          contentFit="cover"
          style={{ position: 'absolute', width: size, height: size, borderRadius: size / 2 }}
        />
      )}
    </Circle>
  );
}
