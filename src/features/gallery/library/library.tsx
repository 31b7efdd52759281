/*
 * Shows the attachments of a query as single pictures or as albums, depending on the grouping.
 * Both ways hand their groups and a `renderTile` to GalleryGrid, and both let a press tick while a
 * selection is going on. Otherwise a press opens the picture itself or, where a tile stands for a
 * day, a year or a site, a listing with a narrower filter.
 */
import { useCallback, useMemo } from 'react';

import { dayjs } from '@/domain/dates';
import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type AttachmentGroup, type GalleryQuery } from '@/features/gallery/data/gallery-queries';
import { type GalleryRequest } from '@/features/gallery/data/gallery-repository';
import { GalleryGrid } from '@/features/gallery/grid/gallery-grid';
import { AlbumTile, GalleryTile, getAlbumHeight } from '@/features/gallery/grid/gallery-tile';
import { getSectionLabel } from '@/features/gallery/grid/section-label';
import { useGalleryThumbnailTiles, useScreenWidth } from '@/features/gallery/grid/tile-size';
import { useTileLabel } from '@/features/gallery/grid/use-tile-label';
import { useOpenAttachment } from '@/features/gallery/open-attachment';
import { type Listing, openListing } from '@/features/gallery/open-listing';

import { type GallerySelection, tickedOf } from './selection';

interface Props {
  gallery: GalleryQuery;
  request: GalleryRequest;
  selection: GallerySelection;
}

/** The switch between groupings floats there. */
const SWITCH_ROOM = 64;

/**
 * One array for every render without data: a new one each time would make the memos that depend on
 * it run again.
 */
const none: AttachmentGroup[] = [];
const allOf = (groups: AttachmentGroup[]) => groups.flatMap(({ attachments }) => attachments);

/** What the library or the albums show in their present grouping. */
export function Library(props: Props) {
  const { groupBy } = props.request;
  return groupBy === 'years' || groupBy === 'sites' ? <Albums {...props} /> : <Pictures {...props} />;
}

/** The days in force say how many a day, a year or a site has: the listing must ask for the same ones. */
function listingOf(attachment: GalleryAttachment, { groupBy, ...filter }: GalleryRequest): Listing {
  const day = dayjs(attachment.submittedDate);
  const date = day.format('YYYY-MM-DD');
  // Dates written as YYYY-MM-DD sort as text in order of time, so plain comparison is enough. With
  // days from 2024-03-10 to 2025-02-01 in force, the year 2024 gives 2024-03-10 to 2024-12-31.
  const { startDate = '', endDate = '' } = filter;
  switch (groupBy) {
    case 'months':
      return { title: day.format('DD MMM YYYY'), filter: { ...filter, startDate: date, endDate: date } };
    case 'years': {
      const [first, last] = [`${day.year()}-01-01`, `${day.year()}-12-31`];
      const days = { startDate: startDate > first ? startDate : first, endDate: endDate < last ? endDate : last };
      return { title: String(day.year()), filter: { ...filter, ...days } };
    }
    // Reached for 'sites'; in 'all' and 'days' a press opens the picture and asks for no listing.
    default:
      return { title: attachment.siteName, filter: { ...filter, siteID: [attachment.siteID] } };
  }
}

function Pictures({ gallery, request, selection: { selection, toggleAttachment, toggleGroup } }: Props) {
  const { groupBy } = request;
  const { tilesPerRow, thumbnailSize } = useGalleryThumbnailTiles();
  const labelOf = useTileLabel();
  const groups = gallery.query.data ?? none;
  const isByMonth = groupBy === 'months';
  const open = useOpenAttachment(useMemo(() => allOf(groups), [groups]));

  // `press` depends on this boolean and not on the selection, so it can stay the same from tick to
  // tick, and memoized tiles whose own tick has not changed need not be drawn again.
  const isSelecting = selection !== undefined;
  const press = useCallback(
    (attachment: GalleryAttachment) => {
      if (isSelecting) toggleAttachment(attachment);
      else if (isByMonth) openListing(listingOf(attachment, request));
      else open(attachment);
    },
    [isSelecting, toggleAttachment, isByMonth, request, open],
  );
  const renderTile = useCallback(
    (attachment: GalleryAttachment) => {
      // In 'months' the day is both the band on the picture and the label. `isSelected` below is
      // undefined without a selection, which makes the tile a button; false makes it an unticked
      // checkbox.
      const day = isByMonth ? dayjs(attachment.submittedDate).format('DD MMM') : undefined;
      return (
        <GalleryTile
          key={attachment.id}
          attachment={attachment}
          size={thumbnailSize}
          label={day ?? labelOf(attachment)}
          band={day}
          isSelected={selection?.attachments.has(attachment.id)}
          onPress={press}
        />
      );
    },
    [isByMonth, thumbnailSize, labelOf, selection, press],
  );
  // Without a selection `tickedOf` is undefined, and so the headers get no box. For months the key
  // serves as the label as it stands.
  const sections = useMemo(
    () => ({
      labelOf: isByMonth ? (key: string) => key : getSectionLabel,
      tickedOf: selection && ((group: AttachmentGroup) => tickedOf(selection, group)),
      onTick: toggleGroup,
    }),
    [isByMonth, selection, toggleGroup],
  );

  return (
    <GalleryGrid
      gallery={gallery}
      groups={groups}
      tilesPerRow={tilesPerRow}
      tileHeight={thumbnailSize}
      renderTile={renderTile}
      sections={groupBy === 'all' ? undefined : sections}
      bottomRoom={selection ? 0 : SWITCH_ROOM}
    />
  );
}

const ALBUM_GAP = 16;

/** One tile for each year or site. Two sites may have one name. */
function albumsOf(groups: AttachmentGroup[], isBySite: boolean): AttachmentGroup[] {
  // Keeps the first attachment of each album. By year the key is the same throughout a group, so
  // one is left of it; by site, a group with the sites 7, 7 and 9 keeps the first and the third.
  const albums = groups.flatMap(({ key, attachments }) => {
    const seen = new Set<string>();
    return attachments.filter(({ siteID }) => {
      const album = isBySite ? siteID : key;
      // `add` returns the set, which counts as true: a new album is noted and kept in one step.
      return !seen.has(album) && seen.add(album);
    });
  });
  return [{ key: '', attachments: albums }];
}

function Albums({ gallery, request, selection: { selection, toggleAttachment } }: Props) {
  const isBySite = request.groupBy === 'sites';
  // Two tiles and three gaps fill the width: 400 points give 200 - 24 = 176, and 2 × 176 + 3 × 16
  // is 400 again.
  const size = useScreenWidth() / 2 - 1.5 * ALBUM_GAP;
  const { data = none } = gallery.query;
  const groups = useMemo(() => albumsOf(data, isBySite), [data, isBySite]);

  const renderTile = useCallback(
    (attachment: GalleryAttachment) => {
      const { noOfAttachments, submittedDate, siteName } = attachment;
      const year = dayjs(submittedDate).format('YYYY');
      // A count that is missing or 0 gives no description, and the label below is then the name of
      // the site alone.
      const caption = { title: siteName, description: noOfAttachments ? `${noOfAttachments} Attachment` : undefined };
      const press = () => (selection ? toggleAttachment(attachment) : openListing(listingOf(attachment, request)));
      return (
        <AlbumTile
          key={attachment.id}
          attachment={attachment}
          size={size}
          label={isBySite ? [siteName, caption.description].filter(Boolean).join(', ') : year}
          band={isBySite ? undefined : year}
          isSelected={selection?.attachments.has(attachment.id)}
          onPress={press}
          {...(isBySite && caption)}
        />
      );
    },
    [isBySite, size, selection, toggleAttachment, request],
  );
  // The height must include the pile and, by site, the captions: a size of 176 gives 189.5 points
  // by year and 261.5 by site. Room at the bottom is left just when GalleryScreen shows the
  // switch.
  return (
    <GalleryGrid
      gallery={gallery}
      groups={groups}
      tilesPerRow={2}
      tileHeight={getAlbumHeight(size, isBySite)}
      gap={ALBUM_GAP}
      inset={ALBUM_GAP}
      renderTile={renderTile}
      bottomRoom={selection || isBySite ? 0 : SWITCH_ROOM}
    />
  );
}
