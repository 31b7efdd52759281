import { type CategoryAttributes } from '@/domain/questionnaire';
import { useI18nContext } from '@/i18n/i18n-context';
import { Sheet, Text, YStack } from '@/ui';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  catAttributes: CategoryAttributes['attributes'];
}

export function QuestionCategoryAttributes({ isOpen, onClose, catAttributes }: Props) {
  const { LL } = useI18nContext();
  return (
    <Sheet
      modal
      snapPoints={[45]}
      dismissOnSnapToBottom
      open={isOpen}
      onOpenChange={(isOpen: boolean) => isOpen || onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        <Sheet.Header>
          <Sheet.Title>{LL.common.catAttr()}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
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
      </Sheet.Frame>
    </Sheet>
  );
}
