import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ListNotice } from '@/features/filtering/list-notice';
import { ListRest } from '@/features/filtering/list-rest';
import { useScrollPlace } from '@/features/filtering/use-scroll-place';
import { type GalleryAttachment } from '@/features/gallery/data/attachments';
import { type AttachmentGroup, type GalleryQuery } from '@/features/gallery/data/gallery-queries';
import { useListState } from '@/services/query/list-state';
import { ListFailedItem, Spinner, VirtualList } from '@/ui';

import { getGridRows } from './grid-rows';
import { SectionHeader } from './section-header';
import { TILE_MARGIN } from './tile-size';

interface Props {
  gallery: GalleryQuery;
  groups: AttachmentGroup[];
  tilesPerRow: number;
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

const noGroups = new Set<string>();

/** All pictures that a request finds, in rows of tiles. */
export function GalleryGrid(props: Props) {
  const {
    gallery,
    groups,
    tilesPerRow,
    gap = 2 * TILE_MARGIN,
    inset = 0,
    renderTile,
    sections,
    bottomRoom = 0,
  } = props;
  const { query, restart, subject } = gallery;
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = query;
  const state = useListState(query);
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(noGroups);
  const rows = useMemo(
    () => getGridRows(groups, { tilesPerRow, hasHeaders: sections !== undefined, collapsed }),
    [groups, tilesPerRow, sections, collapsed],
  );
  const { listProps } = useScrollPlace<(typeof rows)[number]>(subject);

  // A page that was refused is asked for again by its own button.
  const loadMore = () => hasNextPage && !isFetchingNextPage && !isFetchNextPageError && void fetchNextPage();
  const collapse = (key: string) => {
    const others = new Set(collapsed);
    if (!others.delete(key)) others.add(key);
    setCollapsed(others);
    loadMore();
  };

  return (
    <ListRest>
      <VirtualList
        {...listProps}
        data={rows}
        keyExtractor={({ kind, key }) => `${kind}/${key}`}
        getItemType={({ kind }) => kind}
        extraData={renderTile}
        renderItem={({ item }) =>
          item.kind === 'header' ? (
            <SectionHeader
              label={sections?.labelOf(item.key) ?? ''}
              ticked={sections?.tickedOf?.(item.group)}
              onTick={() => sections?.onTick?.(item.group)}
              isCollapsed={collapsed.has(item.key)}
              onCollapse={() => collapse(item.key)}
            />
          ) : (
            <View
              style={[styles.row, { columnGap: gap, paddingHorizontal: inset, paddingBottom: item.isLast ? 18 : gap }]}
            >
              {item.attachments.map(renderTile)}
            </View>
          )
        }
        scrollEventThrottle={16}
        onEndReachedThreshold={0.8}
        onEndReached={loadMore}
        refreshing={query.isRefetching && !isFetchingNextPage}
        onRefresh={() => void restart()}
        ListEmptyComponent={<ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />}
        ListFooterComponent={
          <View style={{ paddingBottom: bottomRoom }}>
            {isFetchingNextPage && <Spinner color="$primary" py="$tw4" />}
            {isFetchNextPageError && !isFetchingNextPage && <ListFailedItem onRetry={() => void fetchNextPage()} />}
          </View>
        }
      />
    </ListRest>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row' } });
