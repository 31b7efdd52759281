/*
 * Shows one list of pictures that the address describes, either plain or divided into the groups
 * of a search. The raw parameters decide which of the two it is, and together with the parsed
 * filter they make the request. The groups in its answer go to the grid as they are, and flattened
 * to the opener, so that the detail screen can step from one group into the next.
 */
import { useCallback, useMemo } from 'react';

import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { useGalleryParams } from '@/features/gallery/data/gallery-params';
import { useGalleryQuery } from '@/features/gallery/data/gallery-queries';
import { type Grouping } from '@/features/gallery/data/gallery-repository';
import { GalleryFrame } from '@/features/gallery/gallery-frame';
import { GalleryHeader } from '@/features/gallery/gallery-header';
import { GalleryGrid } from '@/features/gallery/grid/gallery-grid';
import { GalleryTile } from '@/features/gallery/grid/gallery-tile';
import { useGalleryThumbnailTiles } from '@/features/gallery/grid/tile-size';
import { useTileLabel } from '@/features/gallery/grid/use-tile-label';
import { useOpenAttachment } from '@/features/gallery/open-attachment';
import { useI18nContext } from '@/i18n/i18n-context';

import { startCase } from './start-case';

/**
 * Typed as unknown[] so that includes() takes whatever the address holds, while satisfies still
 * checks the entries against Grouping.
 */
const searchGroupings: readonly unknown[] = ['questions', 'categories', 'issueID'] satisfies Grouping[];
const isSearchGrouping = (text: unknown): text is Grouping => searchGroupings.includes(text);

/**
 * Outside the component, so that the grid gets the same object at each render.
 */
const sections = { labelOf: (key: string) => key };

/** All pictures of one day, year or site, or one group of what a search has found. */
export function GalleryListingScreen() {
  const { LL } = useI18nContext();
  const { params, raw } = useGalleryParams();
  const { groupBy, search, title } = raw;
  const isFromSearch = isSearchGrouping(groupBy);
  // With groupBy "questions" and search "crack" both go into the request. With any other groupBy
  // it becomes "all" and the search is left out, even if the address has one.
  const request = useMemo(
    () => ({
      ...params,
      groupBy: isSearchGrouping(groupBy) ? groupBy : ('all' as const),
      ...(isSearchGrouping(groupBy) && typeof search === 'string' && { search }),
    }),
    [params, groupBy, search],
  );
  const gallery = useGalleryQuery(request);
  const { tilesPerRow, thumbnailSize } = useGalleryThumbnailTiles();
  const labelOf = useTileLabel();
  const { data } = gallery.query;
  // Without the memo, missing data would give a new empty array at each render, and the list and
  // the callbacks built on it would change with it.
  const groups = useMemo(() => data ?? [], [data]);
  const open = useOpenAttachment(useMemo(() => groups.flatMap(({ attachments }) => attachments), [groups]));

  const renderTile = useCallback(
    (attachment: GalleryAttachment) => (
      <GalleryTile
        key={attachment.id}
        attachment={attachment}
        size={thumbnailSize}
        label={labelOf(attachment)}
        onPress={open}
      />
    ),
    [thumbnailSize, labelOf, open],
  );
  // A title that is missing, or has no letters or digits, gives an empty heading, and the general
  // one is used.
  const heading = startCase(typeof title === 'string' ? title : '');
  return (
    <GalleryFrame>
      <GalleryHeader title={heading || LL.gallery.searchResults()} />
      <GalleryGrid
        key={gallery.subject}
        gallery={gallery}
        groups={groups}
        tilesPerRow={tilesPerRow}
        tileHeight={thumbnailSize}
        renderTile={renderTile}
        sections={isFromSearch ? sections : undefined}
      />
    </GalleryFrame>
  );
}
