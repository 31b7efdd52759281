import { memo, type ReactElement } from 'react';
import { Text, View } from 'react-native';

import { type AnswerFlag } from '@/domain/answer-flag';
import { chosenState } from '@/ui/pressable';

import { look } from './look';
import { useEntered, useQuestion } from './open-question';
import { OptionContainer } from './option-container';

/** As long as it is: two options may differ in their last words only. */
export const OptionLabel = memo(function OptionLabel({ children }: { children: string }) {
  return <Text style={look.label}>{children}</Text>;
});

interface OptionProps<Value> {
  label: string;
  value: Value;
  icon?: ReactElement;
  isSelected: boolean;
  onPress: (value: Value) => void;
}

export function QuestionOption<Value>({ label, value, icon, isSelected, onPress }: OptionProps<Value>) {
  return (
    <OptionContainer selected={isSelected} state={chosenState(isSelected)} onPress={() => onPress(value)}>
      {icon}
      <OptionLabel>{label}</OptionLabel>
      <View style={[look.check, isSelected && look.checkShown]} />
    </OptionContainer>
  );
}

export interface AnswerOption {
  label: string;
  /** The answer that it gives. */
  value: string;
  icon?: ReactElement;
  /** Written beside the answer where the answer alone doesn't tell it. */
  flag?: AnswerFlag;
}

export function QuestionOptions({ options }: { options: readonly AnswerOption[] }) {
  return (
    <View style={look.column}>
      {options.map((option, position) => (
        <Answer key={position} {...option} />
      ))}
    </View>
  );
}

/** Follows the answer by itself: a press draws the row that is left and the one that is chosen. */
const Answer = memo(function Answer({ flag, ...option }: AnswerOption) {
  const { enter } = useQuestion();
  const isSelected = useEntered(({ answer }) => answer === option.value);
  return (
    <QuestionOption
      {...option}
      isSelected={isSelected}
      onPress={(answer) => enter(flag ? { answer, flag } : { answer })}
    />
  );
});
