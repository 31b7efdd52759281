import { Navigator, Slot } from 'expo-router';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Screen, YStack } from '@/ui';

import { Header } from './header';
import { AVAILABLE_OFFLINE_ROUTE, NO_TAB_NAVIGATION } from './home-routes';
import { HorizontalMenu } from './horizontal-menu';
import { NotAvailableOfflinePage } from './not-available-offline-page';
import { TabNavigation } from './tab-navigation';

/** Above the header, for the signal. It stays without a network: the page must not move under a finger. */
const SIGNAL_ROOM = 50;

/** What frames every screen of the home area, and keeps those back that need the network while there is none. */
export function HomeLayout() {
  return (
    // The navigator stays when offline mode takes the screen away: without it, nobody would know which one it was.
    <Navigator>
      <Frame />
    </Navigator>
  );
}

/** The router's path is that of the screen in front, which may lie over the home area. */
function useHomePath() {
  const { routes, index } = Navigator.useContext().state;
  return `/home/${routes[index]?.name}`;
}

function Frame() {
  const { top } = useSafeAreaInsets();
  const { isOffline } = useConnectivity();
  const path = useHomePath();

  return (
    <Screen>
      <YStack
        role="banner"
        pt={Math.max(SIGNAL_ROOM, top)}
        bg="$shade0"
        zIndex={1}
        shadowColor="$shade100"
        shadowOffset={{ width: 0, height: 2 }}
        shadowRadius={8}
        shadowOpacity={0.08}
        elevationAndroid={4}
      >
        <Header />
        {!NO_TAB_NAVIGATION.includes(path) && <TabNavigation path={path} />}
      </YStack>
      <YStack f={1} role="main">
        {isOffline && !AVAILABLE_OFFLINE_ROUTE.includes(path) ? <NotAvailableOfflinePage /> : <Slot />}
      </YStack>
      <HorizontalMenu />
    </Screen>
  );
}
