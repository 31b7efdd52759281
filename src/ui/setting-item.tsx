import { Link, type LinkProps } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { cloneElement, type ComponentProps, type ReactElement } from 'react';
import {
  type ColorTokens,
  getTokenValue,
  SizableText,
  type SizeTokens,
  styled,
  type Token,
  withStaticProperties,
  XStack,
} from 'tamagui';

import { Pressable } from './pressable';
import { color as palette } from './tokens';

const layout = {
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: '$tw5',
  paddingVertical: '$tw3',
  // A browser's button has some of its own.
  paddingHorizontal: 0,
} as const;

const Frame = styled(Pressable, {
  name: 'SettingItem',
  ...layout,
  hoverStyle: { backgroundColor: '$backgroundHover' },
  pressStyle: { backgroundColor: '$backgroundPress' },
  focusVisibleStyle: { backgroundColor: '$backgroundFocus' },
});

/** A browser passes no press on to a switch inside a disabled button. */
const DisabledFrame = styled(XStack, { name: 'SettingItem', ...layout });

const SettingRow = Frame.styleable<{ href?: LinkProps['href'] }>(function SettingItem(
  { href, disabled, ...props },
  ref,
) {
  if (disabled) return <DisabledFrame ref={ref} {...props} onPress={undefined} />;
  // The caller's own press handler takes the link's place.
  if (!href || props.onPress) return <Frame ref={ref} {...props} />;
  return (
    <Link href={href} asChild>
      <Frame ref={ref} render="a" style={{ textDecorationLine: 'none' }} {...props} />
    </Link>
  );
});

const LabelContainer = styled(XStack, { alignItems: 'center', gap: '$tw2' });

const SubLabel = styled(SizableText, { fontSize: '$caption', color: '$neutralGray500' });

interface SettingIconProps {
  children: ReactElement<{ size?: number; color?: string }>;
  size?: SizeTokens;
  color?: ColorTokens;
}

function SettingIcon({ children, size = '$tw6', color = '$shade100' }: SettingIconProps) {
  return cloneElement(children, {
    size: getTokenValue(size as Token, 'size'),
    color: getTokenValue(color as Token, 'color'),
  });
}

function Chevron(props: ComponentProps<typeof ChevronRight>) {
  return <ChevronRight size={getTokenValue('$tw4', 'size')} color={palette.gray11} {...props} />;
}

/** A row of a settings list: it opens `href`, does `onPress`, or, disabled, only holds a control such as a switch. */
export const SettingItem = withStaticProperties(SettingRow, {
  Label: SizableText,
  LabelContainer,
  SubLabel,
  Icon: SettingIcon,
  Chevron,
});
