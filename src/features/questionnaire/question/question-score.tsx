/*
 * Draws a score question as its weight and a slider, and enters the chosen position as a number. A
 * `score` of 5 gives a scale from 0 to 5, or from -5 to 5 with `negativeScoreToggle`.
 */
import { Text, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';

import { look } from './look';
import { useIsNotApplicable } from './not-applicable-option';
import { useEntered, useQuestion } from './open-question';
import { ScaleSlider } from './scale-slider';

export function QuestionScore() {
  const { LL } = useI18nContext();
  const { question, enter } = useQuestion();
  const { score = 0, scoreWeight = 0, negativeScoreToggle } = question;
  const answer = useEntered((entered) => entered.answer);
  const isNotApplicable = useIsNotApplicable();
  // An empty text and null are sorted out first, because `Number` turns both into 0 and an
  // unanswered question would look like a chosen 0. Undefined and "not-applicable" give NaN, so
  // they leave the slider without a value.
  const chosen = answer === '' || answer === null || Number.isNaN(Number(answer)) ? undefined : Number(answer);
  return (
    <View style={look.column}>
      <Text style={[look.text, { textAlign: 'right' }]}>
        {LL.questionnaire.weight()}: <Text style={look.bold}>{scoreWeight}</Text>
      </Text>
      <ScaleSlider
        label={question.content ?? ''}
        lowest={negativeScoreToggle ? -score : 0}
        highest={score}
        value={chosen}
        isDisabled={isNotApplicable}
        onChoose={(position) => enter({ answer: position })}
      />
    </View>
  );
}
