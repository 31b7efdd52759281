import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

import { type ThumbnailProps } from './contracts';

export const Thumbnail = ({ uri, onLoadFailed }: ThumbnailProps) => (
  <Image
    source={uri}
    // A view that is used again must not show its old picture until the new one is there.
    recyclingKey={uri}
    contentFit="cover"
    style={StyleSheet.absoluteFill}
    onError={onLoadFailed}
  />
);
