import { isWeb } from 'tamagui';

import { routerFonts } from './fonts';
import { color } from './tokens';

/** The kit's text and field as plain styles, for screens whose every press draws so much that the kit costs too much. */
export const plainText = { ...routerFonts.regular, fontSize: 14, lineHeight: 21, color: color.neutralGray800 };

/** What a field and a button beside it have in common. */
export const plainBox = {
  ...plainText,
  // Android's own padding depends on the phone.
  paddingVertical: 8,
  paddingHorizontal: 12,
  borderWidth: 1,
  borderRadius: 4,
  borderColor: color.neutralGray300,
  backgroundColor: color.shade0,
};

export const plainField = {
  ...plainBox,
  // The border shows the focus.
  ...(isWeb && ({ outlineStyle: 'none' } as object)),
};

/** A person's name in a text that is being written. */
export const markedText = { color: '#25282b', backgroundColor: '#eae9f9' };
