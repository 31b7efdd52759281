/*
 * Joins the address and the chosen grouping into one request, queries the gallery with it and
 * hands the result to the parts of the screen. `gallery.subject` ties them together: the library
 * is keyed by it and the selection belongs to it, so ticks made for one subject do not show under
 * another.
 */
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { getDays, useGalleryParams } from '@/features/gallery/data/gallery-params';
import { useGalleryQuery } from '@/features/gallery/data/gallery-queries';
import { libraryGroupByAtom } from '@/features/gallery/data/gallery-state';
import { DownloadBar } from '@/features/gallery/download/download-bar';
import { GalleryDownloadDialog } from '@/features/gallery/download/gallery-download-dialog';
import { GalleryFrame } from '@/features/gallery/gallery-frame';
import { YStack } from '@/ui';

import { DownloadInfo } from './download-info';
import { GalleryFooter } from './gallery-footer';
import { GalleryMenu } from './gallery-menu';
import { GroupingSwitch } from './grouping-switch';
import { Library } from './library';
import { useGallerySelection } from './selection';

/** Every photo and video of every audit and issue. Its address says which ones, its menus how they are grouped. */
export function GalleryScreen() {
  const groupBy = useAtomValue(libraryGroupByAtom);
  const { params } = useGalleryParams();
  // Order matters: what `getDays` returns replaces fields of the same name in `params`. The memo
  // keeps the object the same between renders, as callbacks in Library depend on it.
  const request = useMemo(() => ({ ...params, ...getDays(params), groupBy }), [params, groupBy]);
  const gallery = useGalleryQuery(request);
  const selection = useGallerySelection(gallery.subject);

  return (
    <GalleryFrame>
      <GalleryMenu selection={selection} />
      <YStack f={1}>
        <Library key={gallery.subject} gallery={gallery} request={request} selection={selection} />
        {groupBy !== 'sites' && !selection.selection && <GroupingSwitch />}
      </YStack>
      {selection.selection && (
        <DownloadBar request={request} selection={selection.selection} onStart={selection.stop} />
      )}
      <GalleryFooter />
      <GalleryDownloadDialog />
      <DownloadInfo />
    </GalleryFrame>
  );
}
