import { type UseQueryResult } from '@tanstack/react-query';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { color, ListItem } from '@/ui';
import { MultiSelector, type MultiSelectorRow } from '@/ui/multi-selector';

interface Props {
  label: string;
  /** The title of the sheet; the label when absent. */
  title?: string;
  subtitle: string;
  /** Nothing while they aren't there. */
  options: readonly MultiSelectorRow[] | undefined;
  /** Where the options come from, if they are fetched. */
  query?: UseQueryResult<unknown>;
  /** For many options. Without it, the sheet is as high as its few options. */
  searchPlaceHolder?: string;
  showSelectAll?: boolean;
  value: readonly string[];
  onChange: (value: string[]) => void;
}

/** One row of a filter screen, with the sheet in which its values are chosen. */
export function FilterRow({
  label,
  title = label,
  subtitle,
  options,
  query,
  searchPlaceHolder,
  showSelectAll = false,
  value,
  onChange,
}: Props) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const refetch = () => void query?.refetch();
  const state = options ? 'ready' : query?.isFetching ? 'loading' : 'failed';

  const open = () => {
    setIsOpen(true);
    if (state === 'failed') refetch();
  };
  return (
    <>
      <ListItem onPress={open}>
        <ListItem.Text f={1}>{label}</ListItem.Text>
        {value.length > 0 && <ListItem.HelperText>{value.length}</ListItem.HelperText>}
        <ChevronRight size={20} color={color.neutralGray600} />
      </ListItem>
      <MultiSelector
        data={options ?? []}
        state={state}
        isRefreshing={query?.isRefetching}
        onRefresh={query && refetch}
        isSheetOpen={isOpen}
        onSheetOpenChange={setIsOpen}
        sheetHeaderProps={{ title, subtitle }}
        isShort={!searchPlaceHolder}
        searchPlaceHolder={searchPlaceHolder}
        showSelectAll={showSelectAll}
        listEmptyProps={{
          height: 0,
          title: LL.schedule.schedule.noResults(),
          description: LL.schedule.schedule.noResultDescription(),
        }}
        initialSelectedId={value}
        onSave={onChange}
        onClear={() => onChange([])}
      />
    </>
  );
}
