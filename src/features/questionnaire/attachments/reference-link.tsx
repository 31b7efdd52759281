/*
 * Draws a small underlined text that, when pressed, pushes the address built from the question's
 * reference onto the app's router.
 */
import { StyleSheet, Text } from 'react-native';

import { referenceHref } from '@/features/questionnaire/review/reference-address';
import { useRouter } from '@/services/navigation/use-router';
import { color, routerFonts } from '@/ui';

/** Leads to the page that explains a question. In English in every language. */
export function ReferenceLink({ reference }: { reference: string }) {
  const { push } = useRouter();
  return (
    <Text role="link" style={styles.link} onPress={() => push(referenceHref(reference))}>
      (Reference)
    </Text>
  );
}

/**
 * `flex-start` keeps the link as wide as its text in a column, where it would otherwise stretch
 * and take presses beside it.
 */
const styles = StyleSheet.create({
  link: {
    ...routerFonts.regular,
    alignSelf: 'flex-start',
    fontSize: 14,
    lineHeight: 21,
    color: color.primary600,
    textDecorationLine: 'underline',
  },
});
