import { TextInput, type TextInputProps } from 'react-native';

import { linesHigh } from './look';

export interface TextAreaProps extends TextInputProps {
  /** The least that it has room for. */
  lines: number;
}

/** Grows with its text. */
export function TextArea({ lines, style, ...props }: TextAreaProps) {
  return <TextInput multiline style={[style, linesHigh(lines)]} {...props} />;
}
