import { useAtomValue } from 'jotai';

import { tilesPerRowAtom } from '@/features/gallery/data/gallery-state';
import { getTokenValue, useWindowDimensions } from '@/ui';

/** Between two pictures. */
export const TILE_MARGIN = 0.5;

/** In a wide window a screen is a column in its middle. */
export function useScreenWidth(): number {
  const { width } = useWindowDimensions();
  return Math.min(width, getTokenValue('$page', 'size'));
}

/** In points. */
export function useGalleryThumbnailTiles() {
  const tilesPerRow = useAtomValue(tilesPerRowAtom);
  return { tilesPerRow, thumbnailSize: useScreenWidth() / tilesPerRow - TILE_MARGIN };
}
