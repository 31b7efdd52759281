/*
 * Opens a menu of the main areas that are enabled, and goes to the one that is pressed.
 * Connectivity decides which of them can be used: without a network the others stay in the list,
 * but are greyed and do nothing, and a warning says why. Each press goes through open(), which
 * checks the area again, closes the menu and then navigates.
 */
import Menu from 'lucide-react-native/icons/menu';
import X from 'lucide-react-native/icons/x';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE_NAME } from '@/services/navigation/routes';
import { useSetTimeoutEffect } from '@/services/navigation/set-timeout-effect';
import { useCloseWithPage, useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Alert, Button, color, ListItem, Popover, Text, Title, XStack, YStack } from '@/ui';

import { AVAILABLE_OFFLINE_ROUTE_NAME } from './home-routes';
import { type Area, useNavigationMenuOptions } from './navigation-menu-options';

/** The way to every main area. For another person it starts closed. */
export function HomeHamburgerMenu() {
  const { data: user } = useAuthedUser();
  // A new key makes React mount a fresh GoToMenu, which drops its open state. The step from no
  // user to the first one counts as such a change too.
  return <GoToMenu key={user?.userID} />;
}

function GoToMenu() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const { push } = useRouter();
  // Hides the global setTimeout within this component, so the delayed push below goes through this
  // hook.
  const { setTimeout } = useSetTimeoutEffect();
  const { isOffline, hasInternetConnection } = useConnectivity();
  const { enabledNavigationMenuOptions } = useNavigationMenuOptions();
  useCloseWithPage(isOpen, () => setIsOpen(false));

  // Either is enough: offline mode while there is a network, or a lost network outside offline
  // mode.
  const isRestricted = isOffline || !hasInternetConnection;
  const isAvailable = ({ name }: Area) => !isRestricted || AVAILABLE_OFFLINE_ROUTE_NAME.includes(name);

  // The menu is closed before the push in both branches. For the gallery the push follows 300 ms
  // later, for the other areas at once.
  const open = (area: Area) => {
    // aria-disabled only tells assistive technology about the state; the row still takes presses,
    // so they are stopped here.
    if (!isAvailable(area)) return;
    setIsOpen(false);
    if (area.name === ROUTE_NAME.GALLERY) {
      // Its many pictures would hold up the closing menu.
      setTimeout(() => push(area.path), 300);
    } else {
      push(area.path);
    }
  };

  const areas = enabledNavigationMenuOptions();
  return (
    <Popover
      shouldAdapt
      placement="bottom-end"
      open={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <Button
          variant="link"
          id="home-hamburger-menu-button"
          testID="home-hamburger-menu-button"
          aria-label={LL.common.goTo()}
          br={0}
          h="100%"
          px="$tw2.5"
        >
          <Menu color={color.text} />
        </Button>
      }
      content={
        <YStack miw={200}>
          <XStack ai="center" jc="space-between" $gtSm={{ display: 'none' }}>
            <Title>{LL.common.goTo()}</Title>
            <Button variant="ghost" p="$tw2" aria-label={LL.common.close()} onPress={() => setIsOpen(false)}>
              <X size={20} color={color.text} />
            </Button>
          </XStack>
          {isRestricted && (
            <Alert variant="warning" my="$tw2">
              <Alert.Icon />
              <Alert.Text>{LL.home.home.offline.featuresUnavailable()}</Alert.Text>
            </Alert>
          )}
          {areas.map((area) => {
            // One name serves twice: as a key of color for the icon, and with a "$" before it as a
            // theme token for the text. A new look has to exist in both.
            const look = isAvailable(area) ? 'neutralGray800' : 'neutralGray500';
            return (
              <ListItem
                key={area.name}
                px="$tw2"
                py="$tw3"
                aria-disabled={!isAvailable(area)}
                onPress={() => open(area)}
              >
                <area.Icon size={18} color={color[look]} />
                <ListItem.Text color={`$${look}`}>{LL.common[area.name]()}</ListItem.Text>
              </ListItem>
            );
          })}
          {areas.length === 0 && <Text gray>{LL.common.noOptions()}</Text>}
        </YStack>
      }
    />
  );
}
