/*
 * Lays out groups of pictures as rows of headers and tiles in one scrolling list, and loads
 * further pages as its end comes near. The scroll offset and the collapsed sections are read from
 * the kept view of the query's subject and written back to it. A change of tile size recomputes
 * the offset so that the picture at the top stays in view.
 */
import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ListNotice } from '@/features/filtering/list-notice';
import { loadMore, NextPage } from '@/features/filtering/next-page';
import { usePullDown } from '@/features/filtering/use-pull-down';
import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type AttachmentGroup, type GalleryQuery } from '@/features/gallery/data/gallery-queries';
import { useListState } from '@/services/query/list-state';
import { RowList } from '@/ui/row-list';

import { followPicture, getGridRows, type GridRow } from './grid-rows';
import { getKeptView } from './kept-view';
import { HEADER_HEIGHT, SectionHeader } from './section-header';
import { TILE_MARGIN } from './tile-size';

/** Below the last tiles of a section. */
const SECTION_GAP = 18;

interface Props {
  gallery: GalleryQuery;
  groups: AttachmentGroup[];
  tilesPerRow: number;
  /** In points. */
  tileHeight: number;
  /** In points, between tiles. */
  gap?: number;
  /** In points, beside the rows. */
  inset?: number;
  /** Draws one tile. It changes when what it draws from does. */
  renderTile: (attachment: GalleryAttachment) => ReactNode;
  /** Groups have headers. */
  sections?: {
    labelOf: (key: string) => string;
    tickedOf?: (group: AttachmentGroup) => 'none' | 'some' | 'all';
    onTick?: (group: AttachmentGroup) => void;
  };
  /** What floats over the lower edge: the last row ends above it. */
  bottomRoom?: number;
}

/**
 * The kind goes in so that a header and a row of tiles can't share a key.
 */
const keyOf = ({ kind, key }: GridRow) => `${kind}/${key}`;

/** All pictures that a request finds, in rows of tiles. To be drawn anew for another request. */
export function GalleryGrid(props: Props) {
  const { gallery, groups, tilesPerRow, tileHeight, gap = 2 * TILE_MARGIN, inset = 0, renderTile, sections } = props;
  const { query, restart, subject } = gallery;
  const { fetchNextPage } = query;
  const state = useListState(query);
  const pullDown = usePullDown(restart);
  const kept = getKeptView(subject);
  const [collapsed, setCollapsed] = useState(kept.collapsed);
  // Rows depend on this flag and not on `sections`, so a new `sections` object alone doesn't
  // rebuild them.
  const hasHeaders = sections !== undefined;
  const rows = useMemo(
    () => getGridRows(groups, { tilesPerRow, hasHeaders, collapsed }),
    [groups, tilesPerRow, hasHeaders, collapsed],
  );

  // The height includes the space below the tiles: 18 after the last row of a section, `gap` after
  // the others. The function's identity changes with `tileHeight` or `gap`, which the check below
  // relies on.
  const heightOf = useCallback(
    (row: GridRow) => (row.kind === 'header' ? HEADER_HEIGHT : tileHeight + (row.isLast ? SECTION_GAP : gap)),
    [tileHeight, gap],
  );
  const [begun, setBegun] = useState({ tilesPerRow, heightOf, offset: kept.offset });
  // Sets state while rendering, which React answers by rendering again at once; `begun` then holds
  // the new `heightOf`, so the check doesn't loop. The earlier rows are rebuilt with the old
  // `tilesPerRow`, because the kept offset was measured in that layout.
  if (begun.heightOf !== heightOf) {
    const before = getGridRows(groups, { ...begun, hasHeaders, collapsed });
    const offset = followPicture(kept.offset, { ...begun, rows: before }, { rows, heightOf });
    setBegun({ tilesPerRow, heightOf, offset });
  }

  const renderRow = useCallback(
    (row: GridRow) => {
      if (row.kind === 'tiles') {
        return (
          <View style={[styles.tiles, { columnGap: gap, paddingHorizontal: inset }]}>
            {row.attachments.map(renderTile)}
          </View>
        );
      }
      const { key, group } = row;
      const collapse = () => {
        const others = new Set(collapsed);
        // `delete` tells whether the key was there, so this either opens the section or collapses
        // it. The set is a copy, since changing the old one in place wouldn't rebuild the rows.
        if (!others.delete(key)) others.add(key);
        kept.collapsed = others;
        setCollapsed(others);
        // A collapse shortens the list, so its end may come near without scrolling. With
        // `cancelRefetch: false` a fetch already under way is left to finish.
        void fetchNextPage({ cancelRefetch: false });
      };
      return (
        <SectionHeader
          label={sections?.labelOf(key) ?? ''}
          ticked={sections?.tickedOf?.(group)}
          onTick={() => sections?.onTick?.(group)}
          isCollapsed={collapsed.has(key)}
          onCollapse={collapse}
        />
      );
    },
    [gap, inset, renderTile, sections, collapsed, kept, fetchNextPage],
  );

  return (
    <RowList
      // Tiles of another size begin where the last ones were left.
      key={tileHeight}
      rows={rows}
      keyOf={keyOf}
      heightOf={heightOf}
      renderRow={renderRow}
      initialOffset={begun.offset}
      onScroll={(offset) => {
        // Written without setting state, so scrolling doesn't draw the grid anew.
        kept.offset = offset;
      }}
      onNearEnd={() => void loadMore(query)}
      isRefreshing={query.isRefetching && !query.isFetchingNextPage}
      onRefresh={() => void pullDown()}
      empty={<ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />}
      footer={
        <View style={{ paddingBottom: props.bottomRoom }}>
          <NextPage query={query} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({ tiles: { flexDirection: 'row' } });
