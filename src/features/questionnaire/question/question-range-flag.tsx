import { Text, View } from 'react-native';

import { getRangeFlagDetail } from '@/domain/question-flag';
import { color } from '@/ui';

import { ErrorText } from './error-text';
import { look } from './look';
import { NotApplicableOption } from './not-applicable-option';
import { NumberField } from './number-field';
import { useEntered } from './open-question';
import { answerFlagMap } from './question-flag-options';

const words = { green: 'Green', yellow: 'Yellow', red: 'Red' } as const;

export function QuestionRangeFlag() {
  return (
    <View style={look.column}>
      <RangeBanner />
      <NotApplicableOption />
      <NumberField />
      <ErrorText field="answer" />
    </View>
  );
}

/** The flag that the number has so far. */
function RangeBanner() {
  const flag = useEntered((question) =>
    typeof question.answer === 'number'
      ? getRangeFlagDetail(question.answer, question.rangeOptions, question)
      : undefined,
  );
  if (!flag) return null;
  const name = answerFlagMap[flag];
  return (
    <Text aria-live="polite" style={[look.text, look.bold]}>
      Answer is within <Text style={{ color: color[`indicator${name}`] }}>{words[name]} Flag</Text> range
    </Text>
  );
}
