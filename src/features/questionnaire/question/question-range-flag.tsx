/*
 * Draws a number question whose answer falls under a flag. The banner follows the entered number,
 * while the hint below the field comes from the limits in the question and stays the same whatever
 * is typed.
 */
import { Text, View } from 'react-native';

import { getRangeFlagDetail } from '@/domain/question-flag';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { ErrorText } from './error-text';
import { look } from './look';
import { NotApplicableOption } from './not-applicable-option';
import { NumberField } from './number-field';
import { useEntered, useQuestion } from './open-question';
import { answerFlagMap } from './question-flag-options';

/**
 * Has the colour words of `answerFlagMap` as its keys, so one name finds both the word and the
 * indicator colour.
 */
const words = { green: 'Green', yellow: 'Yellow', red: 'Red' } as const;

export function QuestionRangeFlag() {
  return (
    <View style={look.column}>
      <RangeBanner />
      <NotApplicableOption />
      <View style={look.close}>
        <NumberField />
        <RangeHint />
        <ErrorText />
      </View>
    </View>
  );
}

/** Which numbers are taken at all. */
function RangeHint() {
  const { LL } = useI18nContext();
  const { minRange, maxRange } = useQuestion().question;
  // Asks for the type, as a limit of 0 is a limit too.
  const hasLeast = typeof minRange === 'number';
  const hasMost = typeof maxRange === 'number';
  if (!hasLeast && !hasMost) return null;
  // Shown when just one limit is set: a `maxRange` of 10 alone gives "≤ 10".
  const oneEnd = hasLeast ? `≥ ${minRange}` : `≤ ${maxRange}`;
  return (
    <Text style={[look.caption, look.gray]}>
      {hasLeast && hasMost ? LL.questionnaire.placeholder.range({ from: minRange, to: maxRange }) : oneEnd}
    </Text>
  );
}

/** The flag that the number has so far. */
function RangeBanner() {
  // An empty answer or "not applicable" is no number, so it has no flag and the banner goes.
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
