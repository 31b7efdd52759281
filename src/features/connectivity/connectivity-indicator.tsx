import { useDeferredValue } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { type User } from '@/domain/user';
import { useI18nContext } from '@/i18n/i18n-context';
import { useNetworkState } from '@/platform/network-state';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Spinner, Text, XStack, YStack } from '@/ui';

import { NetworkSpeedController, type NetworkStatus } from './network-speed-controller';

/** How it stands with the network, on every screen. It follows the offline flag without holding up the screen. */
export function ConnectivityIndicator() {
  const isOffline = useDeferredValue(useConnectivity().isOffline);
  // The start of the session fetches the record anew, so this is about today.
  const isOffDay = (useAuthedUser().data as User | undefined)?.isOffdayToday === true;
  const { isLatencyLoading } = NetworkSpeedController.useQueryLatency();

  return (
    <>
      {!isOffline && <Signal isLoading={isLatencyLoading} />}
      {(isOffline || isOffDay) && <Banner isOffline={isOffline} isOffDay={isOffDay} />}
    </>
  );
}

/** Takes its room from the screens, and lies over what they leave free at the bottom edge. */
function Banner({ isOffline, isOffDay }: { isOffline: boolean; isOffDay: boolean }) {
  const texts = useI18nContext().LL.settings.screen;
  const { connected } = useNetworkState();
  const { bottom } = useSafeAreaInsets();
  const labels = [isOffDay && texts.nonOps(), isOffline && (connected ? texts.offlineMode() : texts.autoOfflineMode())];

  return (
    <YStack
      role="status"
      aria-live="polite"
      px="$tw4"
      pt="$tw1"
      pb={bottom + 4}
      mt={-bottom}
      bg={isOffline ? '$red11' : '$text'}
    >
      <Text caption bold ta="center" color="$neutralGray100">
        {labels.filter(Boolean).join(' ● ')}
      </Text>
    </YStack>
  );
}

const names: Record<NetworkStatus, string> = { excellent: 'Great', good: 'Good', slow: 'Slow' };
const bars = [1, 2, 3, 4];

function Signal({ isLoading }: { isLoading: boolean }) {
  const label = NetworkSpeedController.useNetworkLabel();
  const { top } = useSafeAreaInsets();
  if (!label) return null;

  const { networkStatus, networkColor, signalStrength } = label;

  return (
    <XStack
      pos="absolute"
      t={top}
      l={0}
      r={0}
      // Over the screen's column.
      maw="$page"
      mx="auto"
      px="$tw4"
      pt="$tw0.5"
      jc="flex-end"
      pointerEvents="none"
    >
      {isLoading ? (
        <Spinner size="small" color={networkColor} />
      ) : (
        <XStack ai="center" gap="$tw1">
          <XStack ai="flex-end" gap={2} aria-hidden>
            {bars.map((bar) => (
              <YStack key={bar} w={3} h={2 + 2 * bar} br={1} bg={bar <= signalStrength ? networkColor : '$gray5'} />
            ))}
          </XStack>
          <Text maxFontSizeMultiplier={1.2} color={networkColor} fontSize={11} lineHeight={14} fontWeight="600">
            {names[networkStatus]}
          </Text>
        </XStack>
      )}
    </XStack>
  );
}
