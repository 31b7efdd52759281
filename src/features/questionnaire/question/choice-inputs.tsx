/*
 * Turns the choices of the open question into a list for `QuestionOptions`. The two binary inputs
 * take ready lists from `useQuestionFlagOptions`, while the multiple-choice inputs map the
 * question's own choices and use the label as the value too.
 */
import { Text } from 'react-native';

import { toAnswerFlag } from '@/domain/answer-flag';

import { look } from './look';
import { useQuestion } from './open-question';
import { flagIcons, useQuestionFlagOptions } from './question-flag-options';
import { QuestionOptions } from './question-option';

export function QuestionBinary() {
  const { question } = useQuestion();
  return <QuestionOptions options={useQuestionFlagOptions(question).binaryFlagOptions} />;
}

export function QuestionBinaryWithRedFlag() {
  const { question } = useQuestion();
  return <QuestionOptions options={useQuestionFlagOptions(question).flagOptions} />;
}

/** The options carry letters, which are no part of the answer. */
export function QuestionMultipleChoice() {
  const { multipleChoices = [] } = useQuestion().question;
  // The letter follows from the position, as 65 is the character code of A: the first choice gets
  // A, and the third gets 65 + 2 = 67, which is C.
  const options = multipleChoices.map((label, position) => ({
    label,
    value: label,
    icon: <Text style={look.letter}>{`${String.fromCharCode(65 + position)}  `}</Text>,
  }));
  return <QuestionOptions options={options} />;
}

export function QuestionMultipleChoiceScore() {
  const { multipleChoiceScore = [] } = useQuestion().question;
  // The flag as it stands picks the icon, and its converted form goes along as the option's flag.
  // A choice without a flag gets no icon.
  const options = multipleChoiceScore.map(({ label, flag }) => ({
    label,
    value: label,
    icon: flag && flagIcons[flag],
    flag: toAnswerFlag(flag),
  }));
  return <QuestionOptions options={options} />;
}
