/*
 * Lists the attributes of a category in a scrolling sheet, one row for each key with its value. It
 * keeps no state of its own: the caller says through `isOpen` whether the sheet shows, and has to
 * change that when `onClose` is called.
 */
import { type CategoryAttributes } from '@/domain/questionnaire';
import { useI18nContext } from '@/i18n/i18n-context';
import { Sheet, Text, YStack } from '@/ui';
import { TitledSheet } from '@/ui/titled-sheet';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  catAttributes: CategoryAttributes['attributes'];
}

export function QuestionCategoryAttributes({ isOpen, onClose, catAttributes }: Props) {
  const { LL } = useI18nContext();
  // Rows are keyed by position, so attributes that share a key still get a row each.
  return (
    <TitledSheet title={LL.common.catAttr()} isOpen={isOpen} onClose={onClose} height={45} isPullable>
      <Sheet.ScrollView f={1}>
        <YStack px="$tw4" pb="$tw4">
          {catAttributes.map(({ key, value }, position) => (
            <YStack key={position} py="$tw3" borderBottomWidth={1} boc="$neutralGray200">
              <Text numberOfLines={3}>
                {key} - {value}
              </Text>
            </YStack>
          ))}
        </YStack>
      </Sheet.ScrollView>
    </TitledSheet>
  );
}
