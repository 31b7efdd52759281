/*
 * Shows a warning bar with a number, which opens a sheet listing the products that are short. The
 * bar owns the open state; the sheet gets it as a prop and asks through onClose to be closed. Both
 * the review and the payoff use it, each with its own title and total.
 */
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';

import { type LowStockSku } from '@/domain/stock-counts';
import { useI18nContext } from '@/i18n/i18n-context';
import { writeDecimal } from '@/platform/decimal-comma';
import { color, Text, VirtualList, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';
import { TitledSheet } from '@/ui/titled-sheet';

interface Props {
  title: string;
  /**
   * Given apart from the list and shown as it is: the review passes the length of its list, the
   * payoff a total of its own. The two aren't compared here.
   */
  total: number;
  lowStockSkus: LowStockSku[];
}

/** Says how many products there is too little of, and lists them. Nothing when there is enough of each. */
export function LowStockList({ title, total, lowStockSkus }: Props) {
  // Has to stay above the early return, because React needs the same hooks in each render even
  // when nothing is drawn.
  const [isOpen, setIsOpen] = useState(false);
  // Either one being zero hides the bar, so a total without products never opens an empty sheet.
  if (total === 0 || lowStockSkus.length === 0) return null;
  return (
    <>
      <Pressable
        gap="$tw2"
        p="$tw3"
        br="$tw3"
        bg="$secondary50"
        borderWidth={1}
        boc="$secondary300"
        pressStyle={{ backgroundColor: '$secondary100' }}
        aria-label={`${title}: ${total}`}
        onPress={() => setIsOpen(true)}
      >
        <TriangleAlert size={20} color={color.secondary900} />
        <Text bold f={1} ta="left">
          {title}
        </Text>
        <Text bold color="$indicatorred">
          {total}
        </Text>
        <ChevronRight size={20} color={color.neutralGray800} />
      </Pressable>
      <LowStockSheet lowStockSkus={lowStockSkus} isOpen={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

/**
 * Takes the type of the list from Props, so the bar and its sheet can't drift apart.
 */
interface SheetProps extends Pick<Props, 'lowStockSkus'> {
  isOpen: boolean;
  onClose: () => void;
}

function LowStockSheet({ lowStockSkus, isOpen, onClose }: SheetProps) {
  const { LL } = useI18nContext();
  // Rows are keyed by their position, so a product listed twice causes no clash. The stack with
  // f={1} gives the virtual list a bounded height inside the sheet, which it needs to draw only
  // part of its rows. Even positions are tinted: the first row, the third and so on.
  return (
    <TitledSheet title={LL.inventory.payoff.lowStockItems()} isOpen={isOpen} onClose={onClose} height={60} isPullable>
      <YStack f={1}>
        <VirtualList
          data={lowStockSkus}
          keyExtractor={(_, place) => String(place)}
          contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: 16 }}
          renderItem={({ item, index }) => (
            <XStack
              ai="center"
              gap="$tw3"
              p="$tw3"
              mb="$tw2"
              br="$tw2"
              bg={index % 2 === 0 ? '$secondary50' : '$shade0'}
            >
              <YStack f={1} miw={0}>
                <Text bold ta="left" numberOfLines={1}>
                  {item.skuName}
                </Text>
                <Text caption gray ta="left" numberOfLines={1}>
                  {LL.inventory.review.skuId()} {item.skuID}
                </Text>
              </YStack>
              <Text bold miw={40} ta="right">
                {writeDecimal(item.count)}
              </Text>
              <Text caption px="$tw2" py="$tw0.5" br="$tw2" bg="$secondary100">
                {item.uom}
              </Text>
            </XStack>
          )}
        />
      </YStack>
    </TitledSheet>
  );
}
