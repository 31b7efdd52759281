import { StyleSheet } from 'react-native';

import { color, routerFonts } from '@/ui';
import { plainBox, plainField, plainText } from '@/ui/plain-look';

/**
 * Each press of Next draws a whole question, and each key a part of one. So they are made of React Native's own parts,
 * which cost a fraction of the kit's, in the kit's colours and fonts.
 */
export const look = StyleSheet.create({
  frame: { flexGrow: 1, padding: 16, gap: 16 },
  close: { gap: 4 },
  /** Takes some of the room that a short question leaves. */
  growing: { flexGrow: 1, maxHeight: 260 },
  column: { gap: 8 },
  fields: { flexDirection: 'row', gap: 8 },

  text: plainText,
  label: { ...plainText, flex: 1 },
  letter: { ...plainText, minWidth: 20 },
  bold: routerFonts.bold,
  title: { ...plainText, ...routerFonts.bold, fontSize: 16, lineHeight: 24 },
  caption: { ...plainText, fontSize: 12, lineHeight: 18 },
  error: { ...plainText, fontSize: 12, lineHeight: 18, color: color.indicatorred },
  placeholder: { fontSize: 12, color: color.neutralGray600 },
  gray: { color: color.neutralGray600 },
  link: { color: color.primary600, textDecorationLine: 'underline' },

  box: { borderWidth: 1, borderRadius: 8, borderColor: color.neutralGray300 },
  boxRow: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 16 },
  boxTitle: { ...routerFonts.bold, color: color.primary600 },
  remedy: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 4 },
  iconButton: { padding: 13 },

  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 8,
    backgroundColor: color.neutralGray100,
    cursor: 'pointer',
  },
  pressed: { backgroundColor: color.neutralGray200 },
  chosen: { backgroundColor: color.primary100 },
  // Two sides of a box, always in their place: choosing an option moves nothing.
  check: {
    width: 8,
    height: 14,
    marginHorizontal: 6,
    borderRightWidth: 2,
    borderBottomWidth: 2,
    borderColor: color.primary600,
    transform: [{ rotate: '45deg' }],
    opacity: 0,
  },
  checkShown: { opacity: 1 },

  field: { ...plainField, flexGrow: 1, minWidth: 0, textAlignVertical: 'top' },
  unit: {
    ...plainBox,
    flexGrow: 2,
    flexBasis: 0,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
  },
  calendar: {
    ...plainBox,
    flexGrow: 1,
    flexBasis: 0,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 0,
  },
  focused: { borderColor: color.primary },
  wrong: { borderColor: color.indicatorred },
  locked: { opacity: 0.5 },
});

/** The least height of a field with several lines. */
export const linesHigh = (lines: number) => ({ minHeight: lines * plainText.lineHeight + 18 });
