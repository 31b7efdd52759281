import { type PropsWithChildren } from 'react';
import { View } from 'react-native';

import { useIsCovered } from './open-overlays';

/** All over which sheets and dialogs lie. */
export function Ground({ children }: PropsWithChildren) {
  return (
    <View style={{ flex: 1 }} aria-hidden={useIsCovered()}>
      {children}
    </View>
  );
}
