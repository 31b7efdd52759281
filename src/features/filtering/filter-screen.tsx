import { type PropsWithChildren, type ReactElement } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Screen, ScreenHeader, ScrollView, Separator, Text, Title, XStack } from '@/ui';

interface Props {
  onReset: () => void;
  onApply: () => void;
  /** Stands at the end of the header. */
  action?: ReactElement;
}

/** The frame of a screen that filters and sorts a list. Leaving it by its back button applies nothing. */
export function FilterScreen({ onReset, onApply, action, children }: PropsWithChildren<Props>) {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const { bottom } = useSafeAreaInsets();
  return (
    <Screen>
      <ScreenHeader py="$tw2">
        <ScreenHeader.BackButton onPress={back} />
        {action ? (
          <>
            <Title f={1} numberOfLines={1}>
              {LL.common.filterSort()}
            </Title>
            {action}
          </>
        ) : (
          <ScreenHeader.Title>{LL.common.filterSort()}</ScreenHeader.Title>
        )}
      </ScreenHeader>
      <ScrollView f={1}>{children}</ScrollView>
      <XStack gap="$tw2" px="$tw4" pt="$tw2" pb={bottom + 8}>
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
