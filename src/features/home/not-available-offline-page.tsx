import { useI18nContext } from '@/i18n/i18n-context';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Text, withSuspenseInitialRender, YStack } from '@/ui';

/** When the app starts, offline mode is on for a moment: nobody should read this then. */
const DELAY = 300;

/** Takes the place of a screen that needs the network, in offline mode. */
export const NotAvailableOfflinePage = withSuspenseInitialRender(OfflineNotice, { delay: DELAY });

function OfflineNotice() {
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
