import { type ReactElement } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { color } from '@/ui';

interface Props {
  icon: ReactElement;
  /** For a screen reader: only the icon shows. */
  label: string;
  onPress: () => void;
  /** Twice as wide as the others in its row. */
  isMain?: boolean;
  isDisabled?: boolean;
  testID?: string;
}

/** Adds a file to whatever it stands below. */
export const QuestionnaireAttachmentButton = ({ icon, label, onPress, isMain, isDisabled = false, testID }: Props) => (
  <Pressable
    role="button"
    aria-label={label}
    testID={testID}
    disabled={isDisabled}
    onPress={onPress}
    style={({ pressed }) => [
      styles.button,
      isMain && styles.main,
      pressed && styles.pressed,
      isDisabled && styles.disabled,
    ]}
  >
    {icon}
  </Pressable>
);

// A question draws up to four of them: React Native's own parts cost a fraction of the kit's.
const styles = StyleSheet.create({
  button: {
    flexGrow: 1,
    flexBasis: 0,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 50,
    backgroundColor: color.shade0,
  },
  main: { flexGrow: 2 },
  pressed: { backgroundColor: color.primary100 },
  disabled: { opacity: 0.5 },
});
