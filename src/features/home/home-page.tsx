/*
 * Draws a scrolling column: the logo, one line beneath it, and the cards, whose numbers come from
 * one controller hook. The same hook says whether loading failed. The slogan then gives way to an
 * error with a button that calls the hook's `retry`, while the cards stay and get whatever metrics
 * there are.
 */
import { useAtomValue } from 'jotai';

import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { Button, ScrollView, Text, XStack, YStack } from '@/ui';
import Logo from '@/ui/logo';

import { CardList } from './card-list';
import { useNewHomeController } from './home-page-metrics';

/** The first screen after signing in: a door to each area, with what waits there today. */
export function HomePage() {
  // The bottom bar lies over the content, so its measured height becomes the margin that lets the
  // last card scroll clear of it.
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { homePageMetricsData, hasFailed, retry } = useNewHomeController();

  return (
    <ScrollView f={1}>
      <YStack p="$tw4" gap="$tw4" mb={bottomHeight}>
        <YStack ai="center" gap="$tw1">
          <Logo width={240} height={52} />
          {hasFailed ? <Failure onRetry={retry} /> : <Slogan />}
        </YStack>
        <CardList metrics={homePageMetricsData} />
      </YStack>
    </ScrollView>
  );
}

/**
 * The slogan's line height and the error row's minimum height. They have to stay equal, or the
 * cards shift when one replaces the other.
 */
const LINE_HEIGHT = 36;

function Slogan() {
  const { LL } = useI18nContext();
  return (
    <Text lineHeight={LINE_HEIGHT} color="$colorMuted" ta="center">
      {LL.home.home.newHome.logoSublabel()}
    </Text>
  );
}

/** Stands in the slogan's place, so that the cards don't move. */
function Failure({ onRetry }: { onRetry: () => void }) {
  const { LL } = useI18nContext();
  return (
    <XStack mih={LINE_HEIGHT} ai="center" gap="$tw2" role="alert">
      <Text flexShrink={1}>{LL.home.home.newHome.error()}</Text>
      <Button variant="outlined" py="$tw1" px="$tw3" hitSlop={8} onPress={onRetry}>
        {LL.common.retry()}
      </Button>
    </XStack>
  );
}
