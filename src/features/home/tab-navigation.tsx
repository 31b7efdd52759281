import { useCallback, useEffect, useRef } from 'react';
import { ScrollView, useWindowDimensions } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Text, XStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { AVAILABLE_OFFLINE_ROUTE_NAME } from './home-routes';
import { useNavigationMenuOptions } from './navigation-menu-options';

/** How far the strip scrolls for each tab before the current one. No tab is narrower, so its beginning stays in view. */
const SCROLL_STEP = 65;

/** `path`: that of the screen below. */
export function TabNavigation({ path: current }: { path: string }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { enabledTabNavigationMenuOptions: tabs } = useNavigationMenuOptions();
  const strip = useRef<ScrollView>(null);

  const { width } = useWindowDimensions();
  /** Where each tab ends in the strip, by path. */
  const ends = useRef(new Map<string, number>());

  const place = tabs.findIndex(({ path }) => path === current);
  const showCurrent = useCallback(() => {
    // The words of some languages are so long that a tab would still end beyond the edge.
    const hidden = (ends.current.get(current) ?? 0) - width;
    if (place >= 0) strip.current?.scrollTo({ x: Math.max(place * SCROLL_STEP, hidden), animated: true });
  }, [place, current, width]);
  // In another language the strip has another length, and may not have reached so far before.
  useEffect(showCurrent, [showCurrent, LL]);

  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={{ minWidth: '100%' }}
    >
      <XStack f={1} role="tablist" aria-label="Head Navigator">
        {tabs.map(({ name, path }) => {
          const isCurrent = path === current;
          const open = () => push(path);
          return (
            <Pressable
              key={name}
              role="tab"
              aria-selected={isCurrent}
              flexGrow={1}
              miw={SCROLL_STEP}
              px="$tw3"
              py="$tw2.5"
              borderBottomWidth={2}
              borderColor={isCurrent ? '$primary' : 'transparent'}
              focusVisibleStyle={{ outlineOffset: -2 }}
              hoverStyle={{ backgroundColor: '$backgroundHover' }}
              pressStyle={{ backgroundColor: '$primary50' }}
              onLayout={({ nativeEvent: { layout } }) => {
                ends.current.set(path, layout.x + layout.width);
                if (isCurrent) showCurrent();
              }}
              onPress={AVAILABLE_OFFLINE_ROUTE_NAME.includes(name) ? open : runWithConnectivityCheck(open)}
            >
              <Text bold={isCurrent} color={isCurrent ? '$primary' : '$text'} numberOfLines={1}>
                {LL.common[name]()}
              </Text>
            </Pressable>
          );
        })}
      </XStack>
    </ScrollView>
  );
}
