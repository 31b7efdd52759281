import { StyleSheet } from 'react-native';

import { color, routerFonts } from '@/ui';
import { plainField, plainText } from '@/ui/plain-look';

const box = { gap: 8, padding: 12, borderWidth: 1, borderRadius: 8, borderColor: color.neutralGray200 };

/**
 * A product is opened every two seconds, and each key draws a part of it. So cards are made of React Native's own parts,
 * which cost a fraction of the kit's, in the kit's colours and fonts.
 */
export const look = StyleSheet.create({
  text: plainText,
  bold: { ...plainText, ...routerFonts.bold },
  caption: { ...plainText, fontSize: 12, lineHeight: 18, color: color.neutralGray600 },
  warning: { ...plainText, flex: 1, fontSize: 12, lineHeight: 18, color: color.indicatorred },
  fill: { flex: 1 },
  grow: { flex: 1, minWidth: 0 },
  right: { alignItems: 'flex-end' },

  search: { paddingBottom: 8 },
  updated: { paddingHorizontal: 16, paddingBottom: 8 },
  // The button that leads to the review covers no product.
  list: { paddingBottom: 120 },
  category: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
    backgroundColor: color.neutralGray100,
  },
  chip: { paddingHorizontal: 8, borderRadius: 12, backgroundColor: color.shade0 },

  card: {
    marginHorizontal: 16,
    marginVertical: 4,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: color.neutralGray200,
    backgroundColor: color.shade0,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12, borderRadius: 12 },
  pressed: { backgroundColor: color.primary50 },
  turned: { transform: [{ rotate: '180deg' }] },
  content: { gap: 12, paddingHorizontal: 12, paddingBottom: 12 },
  section: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  box,
  low: { ...box, backgroundColor: 'rgba(242, 116, 116, 0.2)' },
  enough: { ...box, backgroundColor: 'rgba(182, 240, 148, 0.3)' },
  // As large as its picture.
  mark: { width: 24, height: 24 },
  hidden: { display: 'none' },
  lowLabel: {
    ...plainText,
    ...routerFonts.bold,
    paddingHorizontal: 6,
    borderRadius: 4,
    color: color.shade0,
    backgroundColor: color.indicatorred,
  },

  // As high as the buttons that add something: they come a moment later.
  attachments: { minHeight: 72, gap: 8 },

  field: { ...plainField, width: 130 },
  focused: { borderColor: color.primary },
  wrong: { borderColor: color.indicatorred },
  label: { ...plainText, flex: 1, minWidth: 0 },
  unit: { ...plainText, minWidth: 44 },
});
