/*
 * Draws the checklist of the open question as rows to tick. Each row follows just whether its own
 * label is among the answers, so a tick elsewhere gives it no reason to draw again. A press writes
 * the list and its joined text together through `enter`.
 */
import { memo } from 'react';
import { View } from 'react-native';

import { type ChecklistItem } from '@/domain/question';
import { useReportForm } from '@/features/questionnaire/report-form';
import { CheckMark } from '@/ui/check-mark';

import { look } from './look';
import { NOT_APPLICABLE } from './not-applicable-option';
import { useEntered, useQuestion } from './open-question';
import { OptionContainer } from './option-container';
import { flagIcons } from './question-flag-options';
import { OptionLabel } from './question-option';

export function QuestionChecklist() {
  const { checklistsV2 = [] } = useQuestion().question;
  return (
    <View style={look.column}>
      {checklistsV2.map((item, position) => (
        <Item key={position} {...item} />
      ))}
    </View>
  );
}

/** Items with the same label share one tick: the label is what the answer holds. */
const Item = memo(function Item({ label, hasRedFlag }: ChecklistItem) {
  const { path, enter } = useQuestion();
  const form = useReportForm();
  const isChecked = useEntered(({ answers }) => Boolean(answers?.includes(label)));
  const press = () => {
    // Read from the form at the press, because this row may not have been drawn since another one
    // was ticked. The not-applicable mark is dropped, so it can't stand beside a ticked item.
    const chosen = (form.getValue<string[]>([...path, 'answers']) ?? []).filter((each) => each !== NOT_APPLICABLE);
    // Labels keep the order of ticking: with A and B chosen, unticking A and ticking it again
    // gives B, A and the answer "B, A". Unticking the last one leaves an empty list and an empty
    // text.
    const answers = isChecked ? chosen.filter((each) => each !== label) : [...chosen, label];
    enter({ answers, answer: answers.join(', ') });
  };
  return (
    <OptionContainer selected={isChecked} role="checkbox" state={{ 'aria-checked': isChecked }} onPress={press}>
      <CheckMark isChecked={isChecked} />
      <OptionLabel>{label}</OptionLabel>
      {hasRedFlag && flagIcons.red}
    </OptionContainer>
  );
});
