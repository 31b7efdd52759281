import { useState } from 'react';
import { Text as PlainText } from 'react-native';

import { type CategoryAttributes } from '@/domain/questionnaire';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useI18nContext } from '@/i18n/i18n-context';
import { Sheet, Text, YStack } from '@/ui';

import { look } from './look';
import { useQuestion } from './open-question';

/** Names the question's category, and tells more about it where there is more. */
export function QuestionCategory() {
  const { LL } = useI18nContext();
  const { category } = useQuestion().question;
  const attributes = useQuestionsCategoryAttribute();
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<'open' | 'closed'>();
  if (!category) return null;
  return (
    <>
      <PlainText numberOfLines={3} style={[look.text, look.gray]}>
        {LL.issue.issues.issueDetails.category()}
        {attributes.length > 0 && (
          <>
            {' ('}
            <PlainText role="button" style={look.link} onPress={() => setSheet('open')}>
              {LL.common.moreInfo()}
            </PlainText>
            )
          </>
        )}
        : {category.trim()}
      </PlainText>
      {sheet && (
        <QuestionCategoryAttributes
          isOpen={sheet === 'open'}
          onClose={() => setSheet('closed')}
          catAttributes={attributes}
        />
      )}
    </>
  );
}

/** A follow-up question has those of the question that it belongs to. */
function useQuestionsCategoryAttribute(): CategoryAttributes['attributes'] {
  const { categoryAttributes, questions } = useReportForm().getValues();
  const [, position] = useQuestion().path;
  const categoryID = questions[Number(position)]?.categoryID;
  return categoryAttributes?.find((each) => each.categoryID === categoryID)?.attributes ?? [];
}

interface SheetProps {
  isOpen: boolean;
  onClose: () => void;
  catAttributes: CategoryAttributes['attributes'];
}

function QuestionCategoryAttributes({ isOpen, onClose, catAttributes }: SheetProps) {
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
