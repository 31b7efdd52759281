import { isWeb, styled, View } from 'tamagui';

/**
 * Lets a finger press what is drawn smaller than 44 × 44. In a browser the page's stylesheet (public/index.html) gives it
 * just that; on phones it is a margin, and what is smaller than 36 needs a `hitSlop` of its own.
 */
export const pressArea = isWeb
  ? ({ className: 'press-area', position: 'relative', zIndex: 0 } as const)
  : { hitSlop: 4 };

/** What everything that can be pressed has: a role, a place in the order of the Tab key and a ring that shows it. */
export const Pressable = styled(View, {
  ...pressArea,
  role: 'button',
  render: 'button',
  // A bare button inside a form would submit it.
  ...(isWeb && { type: 'button' }),
  tabIndex: 0,
  cursor: 'pointer',
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'center',
  backgroundColor: 'transparent',
  borderWidth: 0,
  focusVisibleStyle: { outlineColor: '$primary700', outlineStyle: 'solid', outlineWidth: 2, outlineOffset: 2 },
});

/** A pressable icon inside a field. It darkens what lies beneath, the field's border included. */
export const PressableIcon = styled(Pressable, {
  hoverStyle: { backgroundColor: '#0000000A' },
  pressStyle: { backgroundColor: '#00000014' },
});

/**
 * Tells a screen reader that a choice is made, or isn't; nothing where there is none to make. Phones know only "selected",
 * a browser's buttons only "pressed".
 */
export function chosenState(isChosen: boolean | undefined) {
  return isWeb ? { 'aria-pressed': isChosen } : { 'aria-selected': isChosen };
}
