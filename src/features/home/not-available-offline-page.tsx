import { useI18nContext } from '@/i18n/i18n-context';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Text, YStack } from '@/ui';

/** Takes the place of a screen that needs the network, in offline mode. */
export function NotAvailableOfflinePage() {
  const texts = useI18nContext().LL.home.home.offline;
  const { push } = useRouter();
  return (
    <YStack f={1} ai="center" jc="center" gap="$tw2" p="$tw4">
      <Text title bold ta="center">
        {texts.youAreOffline()}
      </Text>
      <Text gray ta="center">
        {texts.youAreOfflineDescription()}
      </Text>
      <Button variant="link" onPress={() => push(ROUTE.home)}>
        {texts.goToHome()}
      </Button>
    </YStack>
  );
}
