import { type ReactNode } from 'react';
import { Image, StyleSheet } from 'react-native';

import { useAttachmentAddress } from '@/services/files/attachment-address';
import { Spinner, YStack } from '@/ui';

interface Props {
  path: string;
  /** What the picture shows, for a screen reader. */
  name: string;
  fit: 'cover' | 'contain';
  /** Stands there while there is no picture. */
  children: ReactNode;
}

/** The picture of a selfie or signature. It fills its parent. */
export const SlotPicture = (props: Props) => (props.path ? <Picture {...props} /> : props.children);

function Picture({ path, name, fit, children }: Props) {
  const picture = useAttachmentAddress(path);
  if (picture.state === 'ready') {
    return (
      <Image
        source={{ uri: picture.address }}
        accessibilityLabel={name}
        resizeMode={fit}
        style={StyleSheet.absoluteFill}
        onError={picture.onLoadFailed}
      />
    );
  }
  if (picture.state === 'missing') return children;
  return (
    <YStack f={1} ai="center" jc="center">
      <Spinner />
    </YStack>
  );
}
