/*
 * Draws the input that fits the type of a survey question, and turns each press or keystroke into
 * a new answer. Nothing is kept here: the answer comes in as a prop and goes out through
 * `onChange`, so the caller has to hand the new one back before the screen changes. An answer of
 * another type, or none, counts as empty.
 */
import { isChecklistOtherOptions, type NpsAnswer, type NpsPage, OTHER } from '@/domain/nps';
import { Button, Input, Text, TextArea, XStack, YStack } from '@/ui';
import { CheckMark } from '@/ui/check-mark';
import { chosenState, Pressable } from '@/ui/pressable';

interface Props {
  page: NpsPage;
  answer: NpsAnswer | undefined;
  /**
   * Gets the complete answer and not a part of it, so the old one can simply be replaced.
   */
  onChange: (answer: NpsAnswer) => void;
}

/**
 * Eleven values, because both 0 and 10 are scores.
 */
const scores = Array.from({ length: 11 }, (_, score) => score);

/** Its own texts are English in every language. */
export function QuestionInput(props: Props) {
  switch (props.page.question.type) {
    case 'score':
      return <ScoreInput {...props} />;
    case 'checklist':
      return <ChecklistInput {...props} />;
    case 'open':
      return <OpenInput {...props} />;
  }
}

function ScoreInput({ page, answer, onChange }: Props) {
  // Undefined and not 0 when there is no answer: 0 is a score, and its button would look chosen.
  const chosen = answer?.type === 'score' ? answer.score : undefined;
  return (
    <YStack gap="$tw2" role="group" aria-label={page.question.content}>
      <Text caption>Not likely</Text>
      <XStack fw="wrap" jc="center" gap="$tw2">
        {scores.map((score) => (
          <Button
            key={score}
            variant={score === chosen ? 'solid' : 'outlined'}
            {...chosenState(score === chosen)}
            w={40}
            h={40}
            p={0}
            onPress={() => onChange({ type: 'score', score })}
          >
            {score}
          </Button>
        ))}
      </XStack>
      <Text caption ta="right">
        Extremely likely
      </Text>
    </YStack>
  );
}

function ChecklistInput({ page, answer, onChange }: Props) {
  const { checklists = [], content } = page.question;
  const options = answer?.type === 'checklist' ? answer.options : [];
  const otherText = answer?.type === 'checklist' ? answer.otherText : '';
  const hasOther = checklists.some(isChecklistOtherOptions);
  // The option for others is left out when it comes last, since it has its own row with a text
  // field below. Of two plain options and that one, the two remain.
  const plain = checklists.filter((option, place) => place < checklists.length - 1 || !isChecklistOtherOptions(option));
  const toggle = (option: string) => {
    // The lengths tell whether the option was chosen. With a and b chosen, pressing b leaves 1 of
    // 2, so it is removed; pressing c leaves 2 of 2, so c is added at the end.
    const others = options.filter((each) => each !== option);
    const isChosen = others.length < options.length;
    // Taking back the choice of others drops its description too, so that no text stays without
    // its option. Other presses keep it.
    onChange({
      type: 'checklist',
      options: isChosen ? others : [...options, option],
      otherText: isChosen && option === OTHER ? '' : otherText,
    });
  };
  // Typing chooses the option for others by itself, and never twice. Emptying the field leaves it
  // chosen, with an empty description.
  const describe = (text: string) =>
    onChange({
      type: 'checklist',
      options: options.includes(OTHER) ? options : [...options, OTHER],
      otherText: text,
    });
  return (
    <YStack role="group" aria-label={content}>
      {plain.map((option) => (
        <Choice key={option} label={option} isChosen={options.includes(option)} onPress={() => toggle(option)} />
      ))}
      {hasOther && (
        <>
          <Choice label="Others (Please specify)" isChosen={options.includes(OTHER)} onPress={() => toggle(OTHER)} />
          <Input
            ml="$tw8"
            value={otherText}
            placeholder="Enter description"
            aria-label="Enter description"
            onChangeText={describe}
          />
        </>
      )}
    </YStack>
  );
}

function Choice({ label, isChosen, onPress }: { label: string; isChosen: boolean; onPress: () => void }) {
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChosen}
      jc="flex-start"
      gap="$tw3"
      p={0}
      py="$tw3"
      hoverStyle={{ backgroundColor: '$backgroundHover' }}
      onPress={onPress}
    >
      <CheckMark isChecked={isChosen} />
      <Text f={1} ta="left">
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * Passes the text on as typed, without trimming: an emptied field gives an answer with empty text,
 * not a missing one.
 */
function OpenInput({ page, answer, onChange }: Props) {
  return (
    <TextArea
      value={answer?.type === 'open' ? answer.text : ''}
      placeholder="Enter your opinion here"
      aria-label={page.question.content}
      numberOfLines={4}
      textAlignVertical="top"
      onChangeText={(text) => onChange({ type: 'open', text })}
    />
  );
}
