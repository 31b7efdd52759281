import { Image } from 'expo-image';

import { Caption, Circle } from '@/ui';

interface Props {
  displayName: string;
  photoUrl: string;
  color?: string;
}

/** The initials show while there is no picture, or none that can be loaded. */
export function Avatar({ displayName, photoUrl, color = '$primary100' }: Props) {
  return (
    <Circle size={40} bg={color as '$primary100'} ov="hidden" borderWidth={1} boc="$neutralGray300">
      <Caption>{displayName.slice(0, 2).toUpperCase()}</Caption>
      {!!photoUrl && (
        <Image source={photoUrl} contentFit="cover" style={{ position: 'absolute', width: 40, height: 40 }} />
      )}
    </Circle>
  );
}
