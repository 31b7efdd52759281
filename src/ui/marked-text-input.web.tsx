import { StyleSheet, Text, TextInput, View } from 'react-native';

import { type MarkedTextInputProps } from './marked-text-input';
import { markedText, plainField } from './plain-look';

/**
 * A browser's field shows plain text. So the same text lies behind it, with the marks, and gives the field its height. There
 * a mark can't be bold: the letters in front would no longer fit.
 */
export function MarkedTextInput({ pieces, ...props }: MarkedTextInputProps) {
  const text = pieces.map((piece) => piece.text).join('');
  return (
    <View>
      <Text aria-hidden style={[plainField, styles.behind]}>
        {pieces.map((piece, place) => (
          <Text key={place} style={piece.isMarked && markedText}>
            {piece.text}
          </Text>
        ))}
        {/* An empty last line is a line, too. */}
        {'\u200b'}
      </Text>
      <TextInput multiline autoCorrect={false} value={text} style={[plainField, styles.field]} {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  behind: { minHeight: 80, color: 'transparent' },
  field: { ...StyleSheet.absoluteFill, backgroundColor: 'transparent', overflow: 'hidden' },
});
