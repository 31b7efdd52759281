import { StyleSheet, TextInput, View } from 'react-native';

import { linesHigh } from './look';
import { type TextAreaProps } from './text-area';

const look = StyleSheet.create({
  frame: { flexGrow: 1 },
  field: { position: 'absolute', inset: 0, width: '100%', height: '100%', ...({ contain: 'strict' } as object) },
});

/** Fills a frame of its own and moves nothing, so that a key lays out this field alone, and not the whole question. */
export function TextArea({ lines, style, ...props }: TextAreaProps) {
  return (
    <View style={[look.frame, linesHigh(lines)]}>
      <TextInput multiline style={[style, look.field]} {...props} />
    </View>
  );
}
