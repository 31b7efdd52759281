import { Image } from 'react-native';

import { type PhotoProps } from './contracts';

/** For views that are captured: other kinds of picture come out blank there, or blurred. */
export function Photo({ uri, width, height }: PhotoProps) {
  return <Image source={{ uri }} resizeMode="stretch" style={{ width, height }} />;
}
