import { type ReactElement } from 'react';
import { XStack, YStack } from 'tamagui';

import { ListItem } from './list-item';
import { type SelectorRow, SheetSelector, type SheetSelectorProps } from './sheet-selector';

export interface SingleSelectorRow extends SelectorRow {
  icon?: ReactElement;
  disabled?: boolean;
}

interface Props<Row extends SingleSelectorRow> extends Pick<
  SheetSelectorProps<Row>,
  'state' | 'isRefreshing' | 'onRefresh' | 'isShort'
> {
  data: readonly Row[];
  isSheetOpen: boolean;
  /** Hears of the close button, the overlay and the keyboard. */
  onSheetOpenChange?: (isOpen: boolean) => void;
  /** Is called with false after a choice. */
  setIsSheetOpen: (isOpen: boolean) => void;
  onSelectItem: (row: Row) => void;
  sheetHeaderTitle?: string;
  sheetHeaderDescription?: string;
  listEmptyTitle?: string;
  listEmptyDescription?: string;
  searchPlaceHolder?: string;
  hideSearchBar?: boolean;
  searchKeys?: readonly string[];
  /** Draws something at the end of a row's title, such as a switch. */
  customListItemAction?: (row: Row) => ReactElement | null;
}

/** A sheet from which one value is picked. It marks none as the present one. */
export function SingleSelector<Row extends SingleSelectorRow>({
  setIsSheetOpen,
  onSelectItem,
  sheetHeaderTitle = '',
  sheetHeaderDescription = '',
  listEmptyTitle = '',
  listEmptyDescription = '',
  searchPlaceHolder = '',
  customListItemAction,
  ...props
}: Props<Row>) {
  return (
    <SheetSelector
      {...props}
      sheetHeaderProps={{ title: sheetHeaderTitle, subtitle: sheetHeaderDescription }}
      listEmptyProps={{ title: listEmptyTitle, description: listEmptyDescription }}
      searchPlaceHolder={searchPlaceHolder}
      estimatedItemSize={75}
      renderItem={(row) => (
        <ListItem
          disabled={row.disabled}
          onPress={() => {
            onSelectItem(row);
            setIsSheetOpen(false);
          }}
        >
          <YStack f={1} gap="$tw1">
            <XStack gap="$tw2" ai="center">
              {row.icon}
              <ListItem.Text f={1} numberOfLines={1}>
                {row.title}
              </ListItem.Text>
              {customListItemAction?.(row)}
            </XStack>
            {!!row.description && <ListItem.Description>{row.description}</ListItem.Description>}
          </YStack>
        </ListItem>
      )}
    />
  );
}
