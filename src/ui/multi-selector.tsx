/*
 * Shows rows with check marks in a searchable sheet and hands the ticked ids to the owner on
 * saving. The ticks live in the selection hook, while the sheet draws the rows and the footer and
 * reports which rows its search has found. Those found rows decide what the button for all rows
 * acts on and which of its two labels it shows. The owner holds the open state and learns of
 * changes through callbacks.
 */
import ListChecks from 'lucide-react-native/icons/list-checks';
import ListX from 'lucide-react-native/icons/list-x';
import { useEffect, useState } from 'react';
import { useEvent, XStack, YStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { Button } from './button';
import { CheckMark } from './check-mark';
import { ListItem } from './list-item';
import { type SelectorRow, SheetSelector, type SheetSelectorProps } from './sheet-selector';
import { color } from './tokens';
import { type SelectedIds, useSelectedItemController } from './use-selected-item-controller';

export interface MultiSelectorRow extends SelectorRow {
  /** The row only heads a group. */
  isSectionTitle?: boolean;
}

/**
 * What an owner may pass straight on to the sheet. The row drawing, labels and footer are left out
 * because they are set below.
 */
type SheetProps<Row extends MultiSelectorRow> = Pick<
  SheetSelectorProps<Row>,
  | 'data'
  | 'state'
  | 'isRefreshing'
  | 'onRefresh'
  | 'isSheetOpen'
  | 'sheetHeaderProps'
  | 'searchPlaceHolder'
  | 'searchKeys'
  | 'listEmptyProps'
  | 'estimatedItemSize'
  | 'hideSearchBar'
  | 'isShort'
>;

interface Props<Row extends MultiSelectorRow> extends SheetProps<Row> {
  onSheetOpenChange: (isOpen: boolean) => void;
  initialSelectedId?: SelectedIds;
  /**
   * Gets strings even where the rows have numbers as ids.
   */
  onSave: (ids: string[]) => void;
  onClear?: () => void;
  /** Is called before the row's tick changes. */
  onSelectItem?: (row: Row) => void;
  /** Is called after the button that ticks or unticks all. */
  onSelectItems?: (rows: readonly Row[], areSelected: boolean) => void;
  showSelectAll?: boolean;
  shouldClearWhenClosed?: boolean;
  selectDisabled?: boolean;
  /** Changes nothing: the button for all rows follows the ticks. */
  isAllSelectedByDefault?: boolean;
}

/** A sheet in which several values are ticked, then saved. Ticks that aren't saved stay when it is closed. */
export function MultiSelector<Row extends MultiSelectorRow>({
  data,
  isSheetOpen,
  onSheetOpenChange,
  initialSelectedId,
  onSave,
  onClear,
  onSelectItem,
  onSelectItems,
  showSelectAll = true,
  shouldClearWhenClosed = false,
  selectDisabled = false,
  isAllSelectedByDefault: _isAllSelectedByDefault,
  ...props
}: Props<Row>) {
  const { LL } = useI18nContext();
  // The ticks are looked up by id as keys of an object, so the number 12 and the string "12" would
  // be the same row.
  const { selectedId, toggleSelectedId, setSelectedIdValue, save, clear } = useSelectedItemController({
    initialSelectedId,
    onOpenChange: onSheetOpenChange,
    onSave,
    onClear,
  });

  // Keeps one identity across draws yet calls the latest function. With the plain one as a
  // dependency, the effect could run again at each draw of a closed sheet and clear again.
  const clearAfterClosing = useEvent(clear);
  useEffect(() => {
    // Effects also run after the first draw, so a selector that starts closed with this flag
    // clears at once.
    if (!isSheetOpen && shouldClearWhenClosed) {
      clearAfterClosing();
    }
  }, [isSheetOpen, shouldClearWhenClosed, clearAfterClosing]);

  const [found, setFound] = useState<readonly Row[]>([]);
  // Until the sheet reports rows, and also when it reports none, the button covers all the data.
  const considered = found.length > 0 ? found : data;
  // Headings count as ticked, or a list with one could never be complete. If the search finds rows
  // 12 and 3 and only 12 is ticked, this is false and the button ticks both; after that it is true
  // and the button unticks them. An empty list gives true.
  const areAllSelected = considered.every(({ id, isSectionTitle }) => isSectionTitle || selectedId[id] === true);

  const toggleAll = () => {
    const ids = considered.filter(({ isSectionTitle }) => !isSectionTitle).map(({ id }) => id);
    setSelectedIdValue(ids, !areAllSelected);
    // The rows include headings, unlike the ids above. The flag still has its value from before
    // the change, because new state shows only at the next draw.
    onSelectItems?.(considered, !areAllSelected);
  };

  const renderItem = (row: Row) => {
    const { id, title, description, isSectionTitle } = row;
    // A heading gets neither the checkbox role nor a press handler, so it can't be ticked.
    if (isSectionTitle) {
      return (
        <ListItem py="$tw4" disabled={selectDisabled}>
          <ListItem.Text f={1} color="$neutralGray500" fontWeight="$semiBold">
            {title}
          </ListItem.Text>
        </ListItem>
      );
    }

    // A row that was never touched may have no entry, which reads as unticked.
    const isSelected = selectedId[id] === true;
    return (
      <ListItem
        role="checkbox"
        aria-checked={isSelected}
        py="$tw4"
        disabled={selectDisabled}
        onPress={() => {
          onSelectItem?.(row);
          toggleSelectedId(id);
        }}
      >
        <CheckMark isChecked={isSelected} />
        <YStack f={1} gap="$tw1">
          <ListItem.Text color="$neutralGray800">{title}</ListItem.Text>
          {!!description && <ListItem.Description>{description}</ListItem.Description>}
        </YStack>
      </ListItem>
    );
  };

  // The ticks aren't part of the data, so the list gets them as extra data: without that, rows
  // already drawn could keep an old mark. The search result is asked for only when the button for
  // all rows is there to use it.
  return (
    <SheetSelector
      {...props}
      data={data}
      renderItem={renderItem}
      extraData={selectedId}
      isSheetOpen={isSheetOpen}
      onSheetOpenChange={onSheetOpenChange}
      setFilteredData={showSelectAll ? setFound : undefined}
      showSheetFooter
      saveLabel={LL.common.save()}
      clearLabel={LL.common.clear()}
      onSaveAction={save}
      onClearAction={clear}
      CustomFooterActions={
        showSelectAll ? (
          <XStack gap="$tw1">
            <Button
              f={1}
              variant={areAllSelected ? 'outlined' : 'solid'}
              icon={
                areAllSelected ? (
                  <ListX size={20} color={color.primary} />
                ) : (
                  <ListChecks size={20} color={color.neutralGray50} />
                )
              }
              onPress={toggleAll}
            >
              {areAllSelected ? LL.common.unselectAll() : LL.common.selectAll()}
            </Button>
          </XStack>
        ) : undefined
      }
    />
  );
}
