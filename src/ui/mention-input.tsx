import { useRef, useState } from 'react';
import { type TextInput } from 'react-native';

import {
  changeShownText,
  findMentionStart,
  insertMention,
  type MentionCandidate,
  splitMentions,
} from '@/domain/mentions';

import { MarkedTextInput } from './marked-text-input';
import { SuggestionsList } from './suggestions-list';
import { Text } from './text';
import { color } from './tokens';

interface Props {
  /** With mentions as `extractUserIds` and `replaceUserIds` read them. */
  value: string;
  onChange: (value: string) => void;
  candidates: readonly MentionCandidate[];
  /** The longest value. A mention counts as more there than its name. */
  maxLength: number;
  placeholder: string;
  autoFocus?: boolean;
}

/** A text of several lines in which people are mentioned with "@", and a counter. */
export function MentionInput({ value, onChange, candidates, maxLength, placeholder, autoFocus }: Props) {
  const input = useRef<TextInput>(null);
  const [caret, setCaret] = useState(value.length);
  /** Where the caret has to go. Otherwise it is the field's own. */
  const [selection, setSelection] = useState<{ start: number; end: number }>();
  const begun = findMentionStart(value, caret);

  const mention = (candidate: MentionCandidate) => {
    const changed = begun && insertMention(value, begun, candidate, maxLength);
    if (!changed) return;
    onChange(changed.text);
    setCaret(changed.caret);
    setSelection({ start: changed.caret, end: changed.caret });
    input.current?.focus();
  };

  return (
    <>
      <MarkedTextInput
        ref={input}
        pieces={splitMentions(value).map(({ shown, isMention }) => ({ text: shown, isMarked: isMention }))}
        selection={selection}
        placeholder={placeholder}
        placeholderTextColor={color.neutralGray500}
        aria-label={placeholder}
        autoFocus={autoFocus}
        onChangeText={(shown) => {
          setSelection(undefined);
          onChange(changeShownText(value, shown, maxLength));
        }}
        onSelectionChange={({ nativeEvent }) => setCaret(nativeEvent.selection.end)}
      />
      <SuggestionsList candidates={candidates} keyword={begun?.keyword} onSuggestionPress={mention} />
      <Text bold als="flex-end">
        {value.length}/{maxLength}
      </Text>
    </>
  );
}
