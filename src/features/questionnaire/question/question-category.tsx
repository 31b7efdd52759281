/*
 * Shows the open question's category as a line of text, with a link to its attributes if there are
 * some. The name comes from the open question itself, but the attributes are looked up in the
 * report by the category ID of the question at the top level. Pressing the link sets the state
 * that mounts the sheet and opens it.
 */
import { useState } from 'react';
import { Text as PlainText } from 'react-native';

import { type CategoryAttributes } from '@/domain/questionnaire';
import { QuestionCategoryAttributes } from '@/features/questionnaire/late-sheets';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useI18nContext } from '@/i18n/i18n-context';

import { look } from './look';
import { useQuestion } from './open-question';

/** Names the question's category, and tells more about it where there is more. */
export function QuestionCategory() {
  const { LL } = useI18nContext();
  const { category } = useQuestion().question;
  const attributes = useQuestionsCategoryAttribute();
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<'open' | 'closed'>();
  // Has to stay below the hooks, which must run in the same order on each draw.
  if (!category) return null;
  // After the first opening, closing sets `closed` and not undefined, so the sheet stays mounted
  // with `isOpen` false.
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
  // The second part of a path is the position in `questions`, for a follow-up too: a path that
  // starts with 'questions', 3, 'conditionalQuestion' gives 3.
  const [, position] = useQuestion().path;
  const categoryID = questions[Number(position)]?.categoryID;
  // Without a match the list is empty, which leaves out the link.
  return categoryAttributes?.find((each) => each.categoryID === categoryID)?.attributes ?? [];
}
