/*
 * Draws a bar of fixed height with a name on the left and a chevron on the right that folds the
 * section. It keeps no state: `ticked` and `isCollapsed` come from the parent, and presses go back
 * to it through `onTick` and `onCollapse`. Whether `ticked` is given decides if the name is plain
 * text or a checkbox.
 */
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Minus from 'lucide-react-native/icons/minus';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { color, routerFonts } from '@/ui';

/** In points. */
export const HEADER_HEIGHT = 48;

interface Props {
  label: string;
  /** While pictures are ticked: "some" has lost a few since all were. */
  ticked?: 'none' | 'some' | 'all';
  /**
   * Wired up only when `ticked` is given; without it the name takes no presses.
   */
  onTick?: () => void;
  isCollapsed: boolean;
  onCollapse: () => void;
}

/** Stands above the pictures of a day, a month or whatever else they have in common. */
export function SectionHeader({ label, ticked, onTick, isCollapsed, onCollapse }: Props) {
  const { gallery } = useI18nContext().LL;
  const Chevron = isCollapsed ? ChevronDown : ChevronUp;
  // 'none' gets Minus here as well, but the box below stays empty then, so it is never seen.
  const Mark = ticked === 'all' ? Check : Minus;
  const name = (
    <Text numberOfLines={2} style={styles.label}>
      {label}
    </Text>
  );
  // 'none' is a non-empty string and so counts as true: the box shows, empty, and only a missing
  // `ticked` leaves it out. For a screen reader 'none' becomes false, 'some' "mixed" and 'all'
  // true.
  return (
    <View style={styles.header}>
      {ticked ? (
        <Pressable
          role="checkbox"
          aria-label={label}
          aria-checked={ticked === 'some' ? 'mixed' : ticked === 'all'}
          style={styles.name}
          onPress={onTick}
        >
          <View style={[styles.box, ticked !== 'none' && styles.ticked]}>
            {ticked !== 'none' && <Mark size={12} strokeWidth={4} color={color.shade0} />}
          </View>
          {name}
        </Pressable>
      ) : (
        <View style={styles.name}>{name}</View>
      )}
      <Pressable
        role="button"
        aria-label={`${isCollapsed ? gallery.details.show() : gallery.details.hide()} ${label}`}
        aria-expanded={!isCollapsed}
        style={styles.chevron}
        onPress={onCollapse}
      >
        <Chevron size={20} color={color.shade100} />
      </Pressable>
    </View>
  );
}

/**
 * A label may take two lines of 22 points, 44 in all, which fit the 48 of HEADER_HEIGHT. Check
 * that sum before enlarging the text.
 */
const styles = StyleSheet.create({
  header: { height: HEADER_HEIGHT, flexDirection: 'row', alignItems: 'center', backgroundColor: color.shade0 },
  name: { flex: 1, height: HEADER_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 12 },
  box: {
    width: 18,
    height: 18,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 3,
    borderWidth: 1,
    borderColor: color.primary,
  },
  ticked: { backgroundColor: color.primary },
  label: { ...routerFonts.bold, flex: 1, fontSize: 16, lineHeight: 22, color: color.neutralGray800 },
  chevron: { width: 48, height: HEADER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
});
