import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

import { type ThumbnailProps } from './contracts';

export const Thumbnail = ({ uri, cacheKey = uri, fit = 'cover', onLoad, onLoadFailed }: ThumbnailProps) => (
  <Image
    source={{ uri, cacheKey }}
    // A view that is used again must not show its old picture until the new one is there.
    recyclingKey={cacheKey}
    contentFit={fit}
    style={StyleSheet.absoluteFill}
    onLoad={onLoad}
    onError={onLoadFailed}
  />
);
