import { useAtomValue } from 'jotai';
import { type PropsWithChildren } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { useRouter } from '@/services/navigation/use-router';
import { Screen } from '@/ui';

/** A screen of the gallery: between the menus of the home area, or at an address of its own. */
export function GalleryFrame({ children }: PropsWithChildren) {
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const insets = useSafeAreaInsets();
  const isAtHome = useRouter().pathname.startsWith('/home/');
  return isAtHome ? <Screen mb={bottomHeight}>{children}</Screen> : <Screen pt={insets.top}>{children}</Screen>;
}
