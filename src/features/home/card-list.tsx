/*
 * Draws the cards of the home page, one for each area except home itself, and each leads to its
 * area when pressed. The texts and routes are known at once, while the metrics arrive later and
 * may be partial, so a card is complete without its count. The sizes of the texts are worked out
 * from the window, not from the font setting of the device.
 */
import { useWindowDimensions } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { color, Text, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { type HomePageMetrics } from './home-page-metrics';
import { areaIcons, type AreaName } from './navigation-menu-options';
import { numberTruncator } from './number-truncator';

interface FeatureCard {
  /**
   * Picks the icon and the route of the card as well, and is its React key, so each id may occur
   * only once.
   */
  id: Exclude<AreaName, 'home'>;
  label: string;
  description: string;
  /** Missing until it has arrived. */
  count?: number;
  /** What is counted. */
  unit: string;
}

/**
 * Joins the fixed texts with the metrics, in the order in which the cards are shown. A metric that
 * is missing leaves its count undefined, which FeatureCardItem takes as not arrived yet.
 */
function useFeatureCards(metrics: Partial<HomePageMetrics>): FeatureCard[] {
  const { LL } = useI18nContext();
  const texts = LL.home.home.newHome;
  return [
    {
      id: ROUTE_NAME.SCHEDULES,
      label: LL.common.schedules(),
      description: texts.schedulesSublabel(),
      count: metrics.schedulesDueToday,
      unit: texts.dueToday(),
    },
    {
      id: ROUTE_NAME.ISSUES,
      label: LL.common.issues(),
      description: texts.issuesSublabel(),
      count: metrics.issuesOpen,
      unit: texts.open(),
    },
    {
      id: ROUTE_NAME.REPORTS,
      label: LL.common.reports(),
      description: texts.reportsSublabel(),
      count: metrics.reportsCompletedToday,
      unit: texts.completed(),
    },
    {
      id: ROUTE_NAME.REPOSITORY,
      label: texts.fileRepo(),
      description: texts.fileRepoSublabel(),
      count: metrics.availableStorage,
      unit: texts.availableStorage(),
    },
    {
      id: ROUTE_NAME.GALLERY,
      label: texts.gallery(),
      description: texts.gallerySublabel(),
      count: metrics.todaysGalleryCount,
      unit: texts.mediaItems(),
    },
    {
      id: ROUTE_NAME.INVENTORY,
      label: texts.inventory(),
      description: texts.inventorySublabel(),
      count: metrics.skuSchedules,
      unit: texts.dueToday(),
    },
  ];
}

/** Two cards a row. */
export function CardList({ metrics }: { metrics: Partial<HomePageMetrics> }) {
  const cards = useFeatureCards(metrics);
  // Two cards of 48.5% leave 3% of the row between them, and two of 49% on larger screens leave
  // 2%. A width above 50% would put each card in a row of its own.
  return (
    <XStack flexWrap="wrap" jc="space-between" rowGap="$tw3">
      {cards.map((card) => (
        <FeatureCardItem key={card.id} {...card} />
      ))}
    </XStack>
  );
}

/**
 * In a window of 360 × 640 the label is 12.96 high, as 360 * 0.036 is below 14 and 640 * 0.0145 is
 * only 9.28; the description would be 8.32 and is raised to 12. At 800 × 1280 the label is held at
 * 14 by its width but gets 18.56 from the height, and the description gets 16.64.
 */
function FeatureCardItem({ id, label, description, count, unit }: FeatureCard) {
  const { push } = useRouter();
  // The hook renders the card anew when the window changes, as on rotation, so the sizes follow.
  const { width, height } = useWindowDimensions();
  const Icon = areaIcons[id];
  // The longest name is one word, and a small phone must not break it. On a tablet it grows with the text below it.
  const labelSize = Math.max(Math.min(width * 0.036, 14), height * 0.0145);
  // They grow with the window, and stay readable in a small one.
  const descriptionSize = Math.max(height * 0.013, 12);
  // Also sets the height kept free for the pill: with the least size of 12 that is 12 * 1.5 + 4 =
  // 22. The line height of the pill's text uses the same factor, so change both together.
  const pillSize = Math.max(height * 0.012, 12);

  // The count is compared with undefined, so a count of 0 still gets its pill.
  return (
    <Pressable
      flexDirection="column"
      ai="flex-start"
      jc="space-between"
      gap="$tw2"
      w="48.5%"
      mih={height * 0.2}
      // A large screen has room for all cards: there they are as high as their content.
      $gtSm={{ w: '49%', mih: 0, gap: '$tw4', p: '$tw4' }}
      p="$tw3"
      br="$tw4"
      borderWidth={1}
      boc="$neutralGray200"
      bg="$shade0"
      hoverStyle={{ borderColor: '$primary300' }}
      pressStyle={{ backgroundColor: '$primary50', borderColor: '$primary300' }}
      onPress={() => push(ROUTE[id])}
    >
      <YStack w="100%" gap="$tw1">
        <Icon size={24} color={color.primary500} />
        <Text bold ta="left" tt="uppercase" fontSize={labelSize} lineHeight={labelSize * 1.5} allowFontScaling={false}>
          {label}
        </Text>
        <Text
          ta="left"
          fontSize={descriptionSize}
          lineHeight={descriptionSize * 1.4}
          color="$colorMuted"
          allowFontScaling={false}
        >
          {description}
        </Text>
      </YStack>
      {/* Its room is there before it, so that the cards don't grow when the counts arrive. */}
      <XStack maw="100%" mih={pillSize * 1.5 + 4}>
        {count !== undefined && (
          <XStack fs={1} px="$tw2" py="$tw0.5" br="$tw4" bg="$primary50">
            <Text
              bold
              fs={1}
              ta="left"
              fontSize={pillSize}
              lineHeight={pillSize * 1.5}
              color="$primary700"
              allowFontScaling={false}
            >
              {numberTruncator(count)} {unit}
            </Text>
          </XStack>
        )}
      </XStack>
    </Pressable>
  );
}
