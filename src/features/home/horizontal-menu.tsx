/*
 * Draws the bar with two entries on either side of the button for adding things. It measures
 * itself and puts its height into a shared atom, from which screens such as the home page take
 * their bottom margin. An entry either pushes its route or runs an action of its own, and it is
 * highlighted while its route is part of the current path. While the keyboard is shown nothing is
 * drawn, and the atom keeps the height measured last.
 */
import { useSetAtom } from 'jotai';
import House from 'lucide-react-native/icons/house';
import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';
import MessageCircleQuestionMark from 'lucide-react-native/icons/message-circle-question-mark';
import Settings from 'lucide-react-native/icons/settings';
import { useWindowDimensions, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { FreshChatController } from '@/services/support-chat/fresh-chat-controller';
import { Circle, color, Text, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';
import { useIsKeyboardShown } from '@/ui/use-is-keyboard-shown';

import { AddNewMenu } from './add-new-menu';
import { LogoMark } from './logo-mark';
import { type AreaIcon } from './navigation-menu-options';

/** The bar at the bottom edge, over the screen's content. It makes room for the keyboard. */
export function HorizontalMenu() {
  const { LL } = useI18nContext();
  const { runWithConnectivityCheck } = useConnectivity();
  const { handleShowChatCustomerService } = FreshChatController();
  // Only the setter is taken, so a new height redraws the screens that read the atom but not this
  // bar.
  const setHeight = useSetAtom(navBottomHeightAtom);

  // This hook comes after the others in the component, so the early return skips none of them and
  // their order holds from render to render.
  if (useIsKeyboardShown()) {
    return null;
  }
  return (
    <View
      role="navigation"
      style={{ position: 'absolute', left: 0, right: 0, bottom: 0 }}
      onLayout={({ nativeEvent: { layout } }) => {
        // Under another screen the bar has no height, and the lists above it would lose their place.
        if (layout.height > 0) setHeight(layout.height);
      }}
    >
      <XStack bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
        <XStack f={1}>
          <MenuItem label={LL.common.home()} route={ROUTE.home} Icon={House} />
          <MenuItem label={LL.common.overview()} route={ROUTE.overview} Icon={LayoutDashboard} />
        </XStack>
        <AddNewMenu />
        <XStack f={1}>
          <MenuItem label={LL.settings.screen.settings()} route="/settings" Icon={Settings} />
          <MenuItem
            label={LL.common.help()}
            Icon={MessageCircleQuestionMark}
            onPress={runWithConnectivityCheck(handleShowChatCustomerService)}
          />
        </XStack>
      </XStack>
    </View>
  );
}

/** Opens a route, or does something else. */
type MenuItemProps = { label: string; Icon: AreaIcon } & (
  { route: string; onPress?: undefined } | { route?: undefined; onPress: () => void }
);

/**
 * The type allows either `route` or `onPress`, never both or neither. That is why the fallback to
 * `push(route)` below can count on a route.
 */
function MenuItem({ label, Icon, route, onPress }: MenuItemProps) {
  const { push, pathname } = useRouter();
  // The label's size follows the window. At a width of 400 it is 400 × 0.028 = 11.2; below about
  // 393 the floor of 11 holds, and from 500 on the cap of 14.
  const { width } = useWindowDimensions();
  // Part of the path is enough, so a screen deeper under `/settings` still marks that entry. An
  // entry without a route, such as help, is never current.
  const isCurrent = route !== undefined && pathname.includes(route);
  // A share of the width, as long as it can be read and fits.
  const fontSize = Math.min(Math.max(width * 0.028, 11), 14);

  // The icon's box is 36 high whether it holds the circle of 36 or the plain icon of 25, so the
  // bar keeps its height when another entry becomes current.
  return (
    <Pressable
      flexDirection="column"
      // A long word takes room from its neighbour.
      flexGrow={1}
      flexShrink={1}
      py="$tw1.5"
      br="$tw2"
      aria-current={isCurrent ? 'page' : undefined}
      hoverStyle={{ backgroundColor: '$backgroundHover' }}
      pressStyle={{ backgroundColor: '$primary50' }}
      onPress={onPress ?? (() => push(route))}
    >
      <YStack h={36} ai="center" jc="center">
        {isCurrent && route === ROUTE.home ? (
          <Circle size={36} bg="$primary">
            <LogoMark />
          </Circle>
        ) : (
          <Icon size={25} color={isCurrent ? color.primary : color.shade100} />
        )}
      </YStack>
      <Text
        color={isCurrent ? '$primary' : '$shade100'}
        fontWeight={isCurrent ? '700' : '500'}
        fontSize={fontSize}
        lineHeight={fontSize * 1.4}
        allowFontScaling={false}
      >
        {label}
      </Text>
    </Pressable>
  );
}
