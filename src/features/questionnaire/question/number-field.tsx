/*
 * Gives the open question a single answer field with the number keyboard. What the field reads
 * goes through `readTypedNumber` before it becomes the answer, and the field is locked while the
 * answer is the not-applicable mark.
 */
import { useI18nContext } from '@/i18n/i18n-context';
import { numberKeyboard } from '@/platform/number-keyboard';

import { useIsNotApplicable } from './not-applicable-option';
import { useQuestion } from './open-question';
import { QuestionField } from './question-field';
import { readTypedNumber } from './typed-number';

export function NumberField() {
  const { LL } = useI18nContext();
  const { content = '' } = useQuestion().question;
  return (
    <QuestionField
      field="answer"
      label={content}
      placeholder={LL.questionnaire.placeholder.typeAnswer()}
      keyboardType={numberKeyboard}
      isLocked={useIsNotApplicable()}
      read={(text) => ({ answer: readTypedNumber(text) })}
    />
  );
}
