import { type ReactElement } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Separator, YStack } from 'tamagui';

import { ListEmptyItem } from './list-empty-item';
import { Sheet } from './sheet';
import { SheetFooter } from './sheet-footer';
import { SheetHeader } from './sheet-header';
import { useListSearch } from './use-list-search';
import { VirtualList } from './virtual-list';

export interface SelectorRow {
  id: string | number;
  title: string;
  description?: string;
}

export interface SheetSelectorProps<Row extends SelectorRow> {
  data: readonly Row[];
  renderItem: (row: Row) => ReactElement;
  isSheetOpen: boolean;
  onSheetOpenChange?: (isOpen: boolean) => void;
  sheetHeaderProps?: { title?: string; subtitle?: string };
  searchPlaceHolder?: string;
  hideSearchBar?: boolean;
  /** The search looks at title and description, whatever stands here. */
  searchKeys?: readonly string[];
  estimatedItemSize?: number;
  listEmptyProps?: { title: string; description?: string };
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

/** A sheet with a list that can be searched. */
export function SheetSelector<Row extends SelectorRow>({
  data,
  renderItem,
  isSheetOpen,
  onSheetOpenChange,
  sheetHeaderProps,
  searchPlaceHolder,
  hideSearchBar = false,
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
  const { bottom } = useSafeAreaInsets();
  const { text, setText, rows } = useListSearch(data, isSheetOpen, setFilteredData);

  return (
    <Sheet
      modal
      disableDrag
      snapPoints={[75]}
      transition="200ms"
      open={isSheetOpen}
      onOpenChange={onSheetOpenChange}
      // A screen may have a dozen of these sheets, and what is chosen in them is kept outside.
      unmountChildrenWhenHidden
    >
      <Sheet.Overlay />
      <Sheet.Frame b={0}>
        <SheetHeader {...sheetHeaderProps} />
        <YStack f={1} bg="$shade0" gap="$tw3">
          {!hideSearchBar && <Sheet.SearchBar search={text} onSearch={setText} placeholder={searchPlaceHolder} />}
          <VirtualList
            data={rows}
            renderItem={({ item }) => renderItem(item)}
            keyExtractor={({ id }) => String(id)}
            estimatedItemSize={estimatedItemSize || 70}
            extraData={extraData}
            ItemSeparatorComponent={RowSeparator}
            ListEmptyComponent={listEmptyProps && <ListEmptyItem {...listEmptyProps} />}
            // A touch on a row while the keyboard is up chooses the row.
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ paddingBottom: showSheetFooter ? 0 : bottom }}
          />
        </YStack>
        {showSheetFooter && (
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
