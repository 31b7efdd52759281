/*
 * Offers recommendations in a sheet, to be ticked together with a text of one's own. The content
 * starts from the remedy in the form, keeps the choice in its own state, and hands it over as a
 * list when "Set" is pressed. The own text is also written to a draft at each change, under a key
 * made of the report's name and the question's path, so that it outlasts a sheet left without
 * "Set".
 */
import { type ComponentRef, useRef, useState } from 'react';
import { TextInput, View } from 'react-native';

import { fieldKey } from '@/audits/answering/entry-form';
import { type Question } from '@/domain/question';
import { useOpenReport } from '@/features/questionnaire/report-provider';
import { useUntakenText } from '@/services/session/untaken-text';
import { Button, color, ScrollView, Sheet, YStack } from '@/ui';
import { TitledSheet } from '@/ui/titled-sheet';

import { linesHigh, look } from './look';
import { useQuestion } from './open-question';
import { OptionContainer } from './option-container';
import { OptionLabel } from './question-option';
import { chosenLines, OWN, readRemedy, toggled } from './recommendations';

interface Props {
  isOpen: boolean;
  /** Gets the chosen recommendations only from "Set". */
  onClose: (chosen?: string[]) => void;
}

/**
 * `onClose` serves both the closing of the sheet and "Set". The caller tells them apart by the
 * list, and an empty list is a choice as well.
 */
export function QuestionRecommendationSelector({ isOpen, onClose }: Props) {
  const { form, name } = useOpenReport();
  const { path, question } = useQuestion();
  const offered = question.potentialRemedies ?? [];
  return (
    <TitledSheet title="Recommendations" isOpen={isOpen} onClose={onClose} height={75}>
      <RecommendationSelectorContent
        draft={`recommendation/${name}/${fieldKey(path)}`}
        offered={offered}
        getRemedy={() => form.getValue<Question>(path)?.remedy}
        onSet={onClose}
      />
    </TitledSheet>
  );
}

interface ContentProps {
  /** The name under which an own text stays that wasn't set. */
  draft: string;
  /**
   * Chosen by their text and not by their place, so equal texts share one tick.
   */
  offered: string[];
  /**
   * A function, so that the form is read when the content is first drawn and not each time the
   * sheet's owner is.
   */
  getRemedy: () => string | undefined;
  onSet: (chosen: string[]) => void;
}

/** On phones a sheet lies outside the question, and finds neither that nor the form. */
function RecommendationSelectorContent({ draft, offered, getRemedy, onSet }: ContentProps) {
  // Read once. A later change in the form doesn't disturb a choice that is being made.
  const [stored] = useState(() => readRemedy(getRemedy(), offered));
  const { text: ownText, write, forget } = useUntakenText(draft, stored.ownText);
  // A draft that differs from the stored own text was never set, and "Custom" gets ticked to show
  // it. With nothing stored and a draft "Call a plumber", `toggled` adds `OWN`. Where `OWN` is
  // chosen already the same call would remove it, hence the second condition.
  const [first] = useState(() => {
    const isOwnShown = ownText === stored.ownText || stored.selection.includes(OWN);
    return isOwnShown ? stored.selection : toggled(stored.selection, OWN);
  });
  // `first` is still needed afterwards: it tells whether "Custom" was ticked from the start, in
  // which case its field doesn't grab the focus.
  const [selection, setSelection] = useState(first);
  const hasOwn = selection.includes(OWN);
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  const field = useRef<TextInput>(null);
  return (
    <>
      <ScrollView
        ref={list}
        f={1}
        keyboardShouldPersistTaps="handled"
        // The keyboard makes the list shorter, and its last part is what is typed.
        onLayout={() => field.current?.isFocused() && list.current?.scrollToEnd()}
      >
        <YStack gap="$tw2" px="$tw4" pb="$tw4">
          {offered.map((remedy, position) => (
            <RecommendationSelectorItem
              key={position}
              label={remedy}
              isChosen={selection.includes(remedy)}
              onPress={() => setSelection(toggled(selection, remedy))}
            />
          ))}
          <RecommendationSelectorItem
            label="Custom"
            isChosen={hasOwn}
            onPress={() => setSelection(toggled(selection, OWN))}
          />
          {hasOwn && (
            <TextInput
              ref={field}
              // The list may be longer than the sheet.
              autoFocus={!first.includes(OWN)}
              multiline
              aria-label="Custom"
              placeholder="Type your custom answer here"
              placeholderTextColor={color.neutralGray500}
              defaultValue={ownText}
              style={[look.field, linesHigh(4)]}
              onChangeText={write}
            />
          )}
        </YStack>
      </ScrollView>
      <Sheet.Footer p="$tw4">
        <Button
          f={1}
          onPress={() => {
            // `ownText` is a constant of this render, so the line below still passes on the text
            // although its draft is dropped here.
            forget();
            onSet(chosenLines(selection, ownText));
          }}
        >
          Set
        </Button>
      </Sheet.Footer>
    </>
  );
}

interface ItemProps {
  label: string;
  isChosen: boolean;
  onPress: () => void;
}

/**
 * Keeps no state: the tick follows the selection that the content holds.
 */
function RecommendationSelectorItem({ label, isChosen, onPress }: ItemProps) {
  return (
    <OptionContainer selected={isChosen} role="checkbox" state={{ 'aria-checked': isChosen }} onPress={onPress}>
      <OptionLabel>{label}</OptionLabel>
      <View style={[look.check, isChosen && look.checkShown]} />
    </OptionContainer>
  );
}
