import { Platform } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';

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
      // Both offer a minus sign.
      keyboardType={Platform.OS === 'ios' ? 'numbers-and-punctuation' : 'numeric'}
      isLocked={useIsNotApplicable()}
      read={(text) => ({ answer: readTypedNumber(text) })}
    />
  );
}
