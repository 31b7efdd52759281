import Check from 'lucide-react-native/icons/check';
import {
  cloneElement,
  type ComponentProps,
  type KeyboardEvent,
  type PropsWithChildren,
  type ReactElement,
} from 'react';
import { StyleSheet } from 'react-native';
import { getTokenValue, isWeb, styled, View, withStaticProperties, XStack } from 'tamagui';

import { plainText } from './plain-look';
import { PlainText } from './plain-views';
import { Text } from './text';
import { color } from './tokens';

// A plain view without a name: variants and a theme that no row needs would make long lists slower.
const Frame = styled(View, {
  flexDirection: 'row',
  alignItems: 'center',
  gap: '$tw3',
  paddingHorizontal: '$tw4',
  paddingVertical: '$tw5',
  // What lies behind the row's content stays inside the row and before the page.
  position: 'relative',
  zIndex: 0,

  variants: {
    disabled: {
      // Phones take a row that the Tab key leaves out for no row at all, and don't read it out.
      true: { opacity: 0.5, pointerEvents: 'none', 'aria-disabled': true, ...(isWeb && { tabIndex: -1 }) },
    },
  } as const,
});

// Not a variant, which would be looked up in each row anew.
const PressableFrame = styled(Frame, {
  role: 'button',
  tabIndex: 0,
  cursor: 'pointer',
  hoverStyle: { backgroundColor: '$backgroundHover' },
  pressStyle: { backgroundColor: '$backgroundPress' },
  // Its colour and width are the browser's: each style more is felt in long lists.
  focusVisibleStyle: { outlineStyle: 'solid', outlineOffset: -3 },
});

/** What a browser does for its own buttons. A row isn't one, because it may hold a switch or a check box. */
function pressByKey(event: KeyboardEvent<HTMLElement>) {
  if (event.target === event.currentTarget && (event.key === 'Enter' || event.key === ' ')) {
    event.preventDefault();
    event.currentTarget.click();
  }
}

const ListRow = Frame.styleable(
  function ListItem(props, ref) {
    return props.onPress ? (
      <PressableFrame ref={ref} {...(isWeb && { onKeyDown: pressByKey })} {...props} />
    ) : (
      <Frame ref={ref} {...props} />
    );
  },
  // The frame takes the theme.
  { disableTheme: true },
);

const Title = styled(Text, { name: 'ListItemTitle', fontWeight: '$semiBold' });

const parts = StyleSheet.create({
  text: plainText,
  description: { ...plainText, fontSize: 12, lineHeight: 18, color: color.neutralGray500 },
  helperText: { ...plainText, color: color.primary },
});

/** Most have no look of their own, and do without the kit's styles: those take longer than to draw the text. */
function ListItemText({ children, ...look }: ComponentProps<typeof Text>) {
  if (Object.keys(look).length > 0) return <Text {...look}>{children}</Text>;
  return <PlainText style={parts.text}>{children}</PlainText>;
}

// Nobody gives these two another look.
const Description = ({ children }: PropsWithChildren) => (
  <PlainText numberOfLines={2} style={parts.description}>
    {children}
  </PlainText>
);

const HelperText = ({ children }: PropsWithChildren) => <PlainText style={parts.helperText}>{children}</PlainText>;

function ListItemIcon({ children }: { children: ReactElement<{ color?: string; size?: number }> }) {
  return cloneElement(children, { color: color.neutralGray800, size: getTokenValue('$tw5', 'size') });
}

/** Marks the row as the chosen one. */
function SelectIndicator(props: ComponentProps<typeof XStack>) {
  return (
    <XStack
      pos="absolute"
      t={0}
      l={0}
      r={0}
      b={0}
      zIndex={-1}
      ai="center"
      jc="flex-end"
      mx="$tw4"
      px="$tw2"
      br="$tw2"
      bg="$primary50"
      {...props}
    >
      <Check size={getTokenValue('$tw5', 'size')} color={color.primary} />
    </XStack>
  );
}

/** A row of a list. With `onPress` it is a button. */
export const ListItem = withStaticProperties(ListRow, {
  Text: ListItemText,
  Title,
  Description,
  HelperText,
  Icon: ListItemIcon,
  SelectIndicator,
});
