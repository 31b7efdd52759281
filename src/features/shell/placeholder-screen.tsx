import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { H3, Screen, ScreenHeader, Text, YStack } from '@/ui';

/** Stands where a screen comes later: says which one, and leads back where the route has no header of its own. */
export function PlaceholderScreen({ hasHeader = true }: { hasHeader?: boolean }) {
  const { LL } = useI18nContext();
  const { pathname, back } = useRouter();

  return (
    <Screen>
      {hasHeader && (
        <ScreenHeader h={60}>
          <ScreenHeader.BackButton onPress={back} />
        </ScreenHeader>
      )}
      <YStack f={1} ai="center" jc="center" gap="$tw2" p="$tw4">
        <H3 ta="center">{LL.lms.comingSoon()}</H3>
        <Text gray ta="center">
          {pathname}
        </Text>
      </YStack>
    </Screen>
  );
}
