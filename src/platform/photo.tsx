import { Image } from 'react-native';

import { type PhotoProps } from './contracts';

/** For views that are captured: other kinds of picture come out blank there, or blurred. */
export function Photo({ uri, width, height, onLoad, onLoadFailed }: PhotoProps) {
  return (
    <Image
      source={{ uri }}
      resizeMode="stretch"
      // Android would show it bit by bit, and a capture hold it half there.
      fadeDuration={0}
      style={{ width, height }}
      onLoad={onLoad}
      onError={onLoadFailed}
    />
  );
}
