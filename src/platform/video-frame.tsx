import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

import { type VideoFrameProps } from './contracts';

export function VideoFrame({ uri, onLoad, onLoadFailed }: VideoFrameProps) {
  return <Image source={uri} style={StyleSheet.absoluteFill} onLoad={onLoad} onError={onLoadFailed} />;
}
