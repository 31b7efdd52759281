import { type ComponentProps, Fragment, type ReactElement, useMemo } from 'react';
import { ScrollView, Separator, useWindowDimensions, View, YStack } from 'tamagui';

import { ListEmptyItem } from './list-empty-item';
import { ListFailedItem } from './list-failed-item';
import { Sheet } from './sheet';
import { SheetFooter } from './sheet-footer';
import { SheetHeader } from './sheet-header';
import { Spinner } from './spinner';
import { useKeyboardHeight } from './use-keyboard-height';
import { useListSearch } from './use-list-search';
import { VirtualList } from './virtual-list';

export interface SelectorRow {
  id: string | number;
  title: string;
  description?: string;
  /** The search finds the row by this too. */
  keywords?: string;
  /** Whatever is searched for, the row stays. */
  isAlwaysShown?: boolean;
}

export interface SheetSelectorProps<Row extends SelectorRow> {
  data: readonly Row[];
  /** How far rows are that have to be fetched. */
  state?: 'loading' | 'failed' | 'ready';
  isRefreshing?: boolean;
  /** Fetches the rows again: after a failure, and when the list is pulled down. */
  onRefresh?: () => void;
  renderItem: (row: Row) => ReactElement;
  isSheetOpen: boolean;
  onSheetOpenChange?: (isOpen: boolean) => void;
  sheetHeaderProps?: { title?: string; subtitle?: string };
  searchPlaceHolder?: string;
  hideSearchBar?: boolean;
  /** For a handful of rows: the sheet is only as high as they are, and has no search. */
  isShort?: boolean;
  /** The search looks at title, description and keywords, whatever stands here. */
  searchKeys?: readonly string[];
  estimatedItemSize?: number;
  /** The description stands there only during a search. */
  listEmptyProps?: ComponentProps<typeof ListEmptyItem>;
  /** Its change draws the rows anew. */
  extraData?: unknown;
  showSheetFooter?: boolean;
  onSaveAction?: () => void;
  onClearAction?: () => void;
  saveLabel?: string;
  clearLabel?: string;
  CustomFooterActions?: ReactElement;
  /** Hears of the rows that match the search; of none while there is no search. */
  setFilteredData?: (rows: readonly Row[]) => void;
}

const RowSeparator = () => <Separator mx="$tw4" />;

/** In usual letters: with less, title, search and buttons leave the rows no room. */
const ENOUGH_HEIGHT = 320;

/** What of the sheet has to go, so that rows can be chosen with large letters too. */
function useRoom() {
  const { height, fontScale } = useWindowDimensions();
  const keyboardHeight = useKeyboardHeight();
  const isLarge = fontScale > 1;
  const isTight = isLarge && (height - keyboardHeight) / fontScale < ENOUGH_HEIGHT;
  // The rest comes back when the keyboard is gone.
  return { height, isLarge, isTight, isOnlySearch: isTight && keyboardHeight > 0 };
}

/** A sheet with a list that can be searched. */
export function SheetSelector<Row extends SelectorRow>({
  data,
  state = 'ready',
  isRefreshing,
  onRefresh,
  renderItem,
  isSheetOpen,
  onSheetOpenChange,
  sheetHeaderProps,
  searchPlaceHolder,
  hideSearchBar = false,
  isShort = false,
  estimatedItemSize,
  listEmptyProps,
  extraData,
  showSheetFooter = false,
  onSaveAction,
  onClearAction,
  saveLabel = '',
  clearLabel = '',
  CustomFooterActions,
  setFilteredData,
}: SheetSelectorProps<Row>) {
  const { height, isLarge, isTight, isOnlySearch } = useRoom();
  const { text, setText, rows } = useListSearch(data, isSheetOpen, setFilteredData);

  const isSearched = rows !== data;
  // Typing draws the field alone; the rows follow when they are found.
  const list = useMemo(
    () => (
      <VirtualList
        data={rows}
        renderItem={({ item }) => renderItem(item)}
        keyExtractor={({ id }) => String(id)}
        estimatedItemSize={estimatedItemSize || 70}
        extraData={extraData}
        ItemSeparatorComponent={RowSeparator}
        ListEmptyComponent={
          listEmptyProps && (
            <ListEmptyItem {...listEmptyProps} description={isSearched ? listEmptyProps.description : undefined} />
          )
        }
        refreshing={isRefreshing}
        onRefresh={onRefresh}
        // A touch on a row while the keyboard is up chooses the row.
        keyboardShouldPersistTaps="handled"
      />
    ),
    [rows, renderItem, estimatedItemSize, extraData, listEmptyProps, isSearched, isRefreshing, onRefresh],
  );

  const content = () => {
    if (state === 'loading') return <Spinner size="large" color="$primary" f={1} />;
    if (state === 'failed') return <ListFailedItem onRetry={onRefresh} />;
    return (
      <>
        {!hideSearchBar && <Sheet.SearchBar search={text} onSearch={setText} placeholder={searchPlaceHolder} />}
        {list}
      </>
    );
  };

  return (
    <Sheet
      modal
      disableDrag
      {...(isShort ? { snapPointsMode: 'fit' } : { snapPoints: [isLarge ? 95 : 75] })}
      transition="200ms"
      open={isSheetOpen}
      onOpenChange={onSheetOpenChange}
      // A screen may have a dozen of these sheets, and what is chosen in them is kept outside.
      unmountChildrenWhenHidden
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        {isOnlySearch ? (
          <View h="$tw4" />
        ) : (
          <SheetHeader title={sheetHeaderProps?.title} subtitle={isTight ? undefined : sheetHeaderProps?.subtitle} />
        )}
        {isShort ? (
          <ScrollView mah={height / 2}>
            {data.map((row) => (
              <Fragment key={row.id}>{renderItem(row)}</Fragment>
            ))}
          </ScrollView>
        ) : (
          <YStack f={1} bg="$shade0" gap="$tw3">
            {content()}
          </YStack>
        )}
        {showSheetFooter && !isOnlySearch && (
          <SheetFooter
            onSave={onSaveAction}
            onClear={onClearAction}
            saveLabel={saveLabel}
            clearLabel={clearLabel}
            CustomActions={CustomFooterActions}
          />
        )}
      </Sheet.Frame>
    </Sheet>
  );
}
