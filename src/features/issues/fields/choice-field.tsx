/*
 * Shows a chosen value on a button and opens a sheet to pick another. The options may be at hand
 * or come from a query; with a query, a wrapper translates its state into what the sheet needs,
 * and the same inner field draws both cases. The choice isn't kept here: it goes to the caller
 * through onChange and comes back as value, while only the sheet's open state is local.
 */
import { type UseQueryResult } from '@tanstack/react-query';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useListState } from '@/services/query/list-state';
import { color, Spinner, Text, XStack } from '@/ui';
import { SingleSelector, type SingleSelectorRow } from '@/ui/single-selector';

import { Field, SelectorButton } from './field';

export interface ChoiceFieldProps {
  label: string;
  isRequired?: boolean;
  placeholder: string;
  options: readonly SingleSelectorRow[];
  value: string | undefined;
  /** Shown for a value that isn't among the options. */
  valueText?: string;
  /**
   * Gets the whole row and not just its ID, so that a caller can store the title along with it.
   */
  onChange: (choice: SingleSelectorRow) => void;
  /** For many options. Without it, the sheet is as high as its few options. */
  searchPlaceHolder?: string;
  /** Where the options come from, if they are fetched. */
  query?: UseQueryResult<unknown>;
  isDisabled?: boolean;
  /**
   * Blocks the button like isDisabled does, and adds a spinner.
   */
  isBusy?: boolean;
}

/** A field whose value is picked from a sheet. */
export function ChoiceField({ query, ...props }: ChoiceFieldProps) {
  // Two components instead of a condition inside one, because the list state hook may not be
  // called only sometimes.
  return query ? <FetchedChoiceField {...props} query={query} /> : <ReadyChoiceField {...props} />;
}

function FetchedChoiceField({ query, ...props }: ChoiceFieldProps & { query: UseQueryResult<unknown> }) {
  // Being offline is passed on as a failure, and a retry in the sheet refetches the query.
  const state = useListState(query);
  return (
    <ReadyChoiceField
      {...props}
      state={state === 'offline' ? 'failed' : state}
      onRefresh={() => void query.refetch()}
      isRefreshing={query.isRefetching}
    />
  );
}

type SheetState = Pick<Parameters<typeof SingleSelector>[0], 'state' | 'onRefresh' | 'isRefreshing'>;

/**
 * What remains in the rest object is the sheet's state, refresh handler and refreshing flag. All
 * three are undefined for a field without a query, so such a field never waits for a name.
 */
function ReadyChoiceField({
  label,
  isRequired,
  placeholder,
  options,
  value,
  valueText,
  onChange,
  searchPlaceHolder,
  isDisabled,
  isBusy,
  ...sheet
}: ChoiceFieldProps & SheetState) {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const chosen = options.find(({ id }) => id === value);
  // Who was chosen in a draft has no name before the options are there.
  const isAwaited = !!value && !chosen && sheet.state === 'loading';
  // The option's title comes first, then the caller's text, then a sign of waiting. For value 'u7'
  // without a matching option, valueText 'Ann' shows 'Ann'; without it the field shows '…' while
  // loading and the placeholder afterwards.
  const text = chosen?.title || (value && valueText) || (isAwaited ? '…' : undefined);
  // A search placeholder also decides the sheet's height: without one, the sheet is short.
  return (
    <Field label={label} isRequired={isRequired}>
      <SelectorButton
        aria-label={`${label}: ${text ?? placeholder}`}
        disabled={isDisabled || isBusy}
        onPress={() => setIsOpen(true)}
      >
        <XStack f={1} ai="center" gap="$tw1" miw={0}>
          {chosen?.icon}
          <Text fs={1} numberOfLines={1} gray={!text}>
            {text ?? placeholder}
          </Text>
        </XStack>
        {(isBusy || isAwaited) && <Spinner color="$primary" />}
        <ChevronDown size={16} color={color.neutralGray600} />
      </SelectorButton>
      <SingleSelector
        {...sheet}
        data={options}
        isSheetOpen={isOpen}
        setIsSheetOpen={setIsOpen}
        onSheetOpenChange={setIsOpen}
        onSelectItem={onChange}
        sheetHeaderTitle={label}
        isShort={!searchPlaceHolder}
        searchPlaceHolder={searchPlaceHolder}
        listEmptyTitle={LL.schedule.schedule.noResults()}
        listEmptyDescription={LL.schedule.schedule.noResultDescription()}
      />
    </Field>
  );
}
