import { type ComponentProps, type PropsWithChildren } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Screen, ScrollView, Separator, Text, XStack } from '@/ui';

import { FilterSortHeader } from './filter-sort-header';

type Props = ComponentProps<typeof FilterSortHeader> & {
  onReset: () => void;
  onApply: () => void;
};

/** The frame of a screen that filters and sorts a list. Leaving it by its back button applies nothing. */
export function FilterScreen({ onReset, onApply, children, ...header }: PropsWithChildren<Props>) {
  const { LL } = useI18nContext();
  return (
    <Screen>
      <FilterSortHeader {...header} />
      <ScrollView f={1}>{children}</ScrollView>
      <XStack gap="$tw2" px="$tw4" py="$tw2">
        <Button f={1} variant="outlined" onPress={onReset}>
          {LL.common.reset()}
        </Button>
        <Button f={1} onPress={onApply}>
          {LL.common.apply()}
        </Button>
      </XStack>
    </Screen>
  );
}

export function FilterSection({ title, children }: PropsWithChildren<{ title: string }>) {
  return (
    <>
      <Text bold px="$tw4" pt="$tw5" pb="$tw2">
        {title}
      </Text>
      <Separator />
      {children}
    </>
  );
}
