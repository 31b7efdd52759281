import { type Ref } from 'react';
import { Text, TextInput, type TextInputProps } from 'react-native';

import { markedText, plainField } from './plain-look';

export interface MarkedTextInputProps extends Pick<
  TextInputProps,
  | 'placeholder'
  | 'placeholderTextColor'
  | 'autoFocus'
  | 'onChangeText'
  | 'onSelectionChange'
  | 'selection'
  | 'aria-label'
> {
  ref?: Ref<TextInput>;
  /** What stands in the field. Some pieces stand out. */
  pieces: { text: string; isMarked: boolean }[];
}

/** A field of several lines that grows with its text. */
export function MarkedTextInput({ pieces, ...props }: MarkedTextInputProps) {
  return (
    <TextInput multiline autoCorrect={false} scrollEnabled={false} style={[plainField, { minHeight: 80 }]} {...props}>
      {pieces.map(({ text, isMarked }, place) => (
        <Text key={place} style={isMarked && [markedText, { fontWeight: 'bold' }]}>
          {text}
        </Text>
      ))}
    </TextInput>
  );
}
