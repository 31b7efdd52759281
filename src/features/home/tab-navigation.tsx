import { useEffect, useRef } from 'react';
import { ScrollView } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Text, XStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { AVAILABLE_OFFLINE_ROUTE_NAME } from './home-routes';
import { useNavigationMenuOptions } from './navigation-menu-options';

/** How far the strip scrolls for each tab before the current one. No tab is narrower, so the current one stays whole. */
const SCROLL_STEP = 65;

/** `path`: that of the screen below. */
export function TabNavigation({ path: current }: { path: string }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { enabledTabNavigationMenuOptions: tabs } = useNavigationMenuOptions();
  const strip = useRef<ScrollView>(null);

  const place = tabs.findIndex(({ path }) => path === current);
  useEffect(() => {
    if (place >= 0) {
      strip.current?.scrollTo({ x: place * SCROLL_STEP, animated: true });
    }
  }, [place]);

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
