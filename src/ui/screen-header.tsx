import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { cloneElement, type ComponentProps, type ReactElement } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getTokenValue, styled, useTheme, withStaticProperties, XStack } from 'tamagui';

import { Title } from './headings';
import { Pressable } from './pressable';
import { useSpokenNames } from './spoken-names';

function ScreenHeaderFrame(props: ComponentProps<typeof XStack>) {
  const { top } = useSafeAreaInsets();
  // The title lies beneath the buttons, but not beneath the page.
  return <XStack h={60} ai="center" pos="relative" zIndex={0} mt={top} {...props} />;
}

const ScreenHeaderButton = styled(Pressable, {
  name: 'ScreenHeaderButton',
  borderRadius: '$tw11',
  paddingVertical: '$tw2',
  paddingHorizontal: '$tw4',
  hoverStyle: { backgroundColor: '$backgroundHover' },
  pressStyle: { backgroundColor: '$primary50' },
});

type Icon = ReactElement<{ color?: string; width?: number; height?: number }>;

function ScreenHeaderIcon({ children }: { children: Icon }) {
  const size = getTokenValue('$tw5', 'size');
  return cloneElement(children, { color: useTheme().color.get(), width: size, height: size });
}

type ButtonIconProps = Omit<ComponentProps<typeof ScreenHeaderButton>, 'children'>;

function ScreenHeaderButtonIcon({ children, ...props }: ButtonIconProps & { children: Icon }) {
  return (
    <ScreenHeaderButton {...props}>
      <ScreenHeaderIcon>{children}</ScreenHeaderIcon>
    </ScreenHeaderButton>
  );
}

/** Doesn't navigate by itself: the screen gives it an `onPress`. */
function ScreenHeaderBackButton(props: ButtonIconProps) {
  const names = useSpokenNames();
  return (
    <ScreenHeaderButtonIcon aria-label={names.back} {...props}>
      <ArrowLeft />
    </ScreenHeaderButtonIcon>
  );
}

/** Centred on the whole header, beneath its buttons. */
function ScreenHeaderTitle(props: ComponentProps<typeof Title>) {
  return (
    <XStack pos="absolute" t={0} r={0} b={0} l={0} ai="center" jc="center" zIndex={-1}>
      <Title render="h1" ta="center" maxFontSizeMultiplier={1.2} {...props} />
    </XStack>
  );
}

/** The bar at the top of a screen, below the status bar. */
export const ScreenHeader = withStaticProperties(ScreenHeaderFrame, {
  Button: ScreenHeaderButton,
  Icon: ScreenHeaderIcon,
  ButtonIcon: ScreenHeaderButtonIcon,
  BackButton: ScreenHeaderBackButton,
  Title: ScreenHeaderTitle,
});
