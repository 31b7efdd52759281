import { Children, cloneElement, type ReactElement, type ReactNode } from 'react';
import {
  type ColorTokens,
  createStyledContext,
  getConfig,
  type GetProps,
  getTokenValue,
  getVariableValue,
  type RadiusTokens,
  type SizeTokens,
  styled,
  Text as KitText,
  type TextProps,
  type Token,
  useCurrentColor,
  withStaticProperties,
} from 'tamagui';

import { Pressable } from './pressable';

type ButtonVariant = 'solid' | 'outlined' | 'link' | 'ghost';

/** What a button tells its label and icon. */
export const ButtonContext = createStyledContext<{
  variant: ButtonVariant;
  size?: SizeTokens | number;
  color?: ColorTokens | string;
}>({ variant: 'solid', size: undefined, color: undefined });

export const ButtonFrame = styled(Pressable, {
  name: 'Button',
  context: ButtonContext,
  group: 'button',
  // Otherwise each button is measured in every frame, also on screens that lie under another one.
  containerType: 'normal',
  borderRadius: '$tw11',
  paddingVertical: '$2.5',
  paddingHorizontal: '$4',

  variants: {
    size: {
      '...size': (name: SizeTokens) => ({
        height: name,
        borderRadius: name as RadiusTokens,
        gap: getTokenValue(name as Token, 'space') / 5,
      }),
    },
    variant: {
      solid: {
        borderWidth: 1,
        borderColor: '$primary',
        backgroundColor: '$primary',
        hoverStyle: { borderColor: '$primary500', backgroundColor: '$primary500' },
        pressStyle: { borderColor: '$primary700', backgroundColor: '$primary700' },
        focusVisibleStyle: { borderColor: '$primary700', backgroundColor: '$primary700' },
      },
      outlined: {
        borderWidth: '$tw0.25',
        borderColor: '$primary',
        backgroundColor: '$shade0',
        hoverStyle: { borderColor: '$primary500', backgroundColor: '$neutralGray50' },
        pressStyle: { borderColor: '$primary700', backgroundColor: '$primary50' },
        focusVisibleStyle: { borderColor: '$primary700' },
      },
      link: {
        borderWidth: 0,
        borderColor: 'transparent',
        backgroundColor: 'transparent',
        hoverStyle: { borderColor: 'transparent', backgroundColor: 'transparent', opacity: 0.9 },
        pressStyle: { borderColor: 'transparent', backgroundColor: 'transparent' },
        focusVisibleStyle: { borderColor: 'transparent', backgroundColor: 'transparent' },
      },
      ghost: {
        borderWidth: 0,
        borderColor: 'transparent',
        backgroundColor: 'transparent',
        hoverStyle: { backgroundColor: '$backgroundHover' },
        pressStyle: { backgroundColor: '$primary50' },
      },
    },
    disabled: {
      true: {
        pointerEvents: 'none',
        opacity: 0.5,
        'aria-disabled': true,
        focusVisibleStyle: { borderColor: '$background' },
      },
    },
  } as const,

  defaultVariants: { variant: 'solid' },
});

export const ButtonText = styled(KitText, {
  name: 'ButtonText',
  context: ButtonContext,
  fontFamily: '$body',
  fontSize: '$body',
  lineHeight: '$body',
  fontWeight: '600',
  userSelect: 'none',
  cursor: 'pointer',
  flexShrink: 1,
  numberOfLines: 1,

  variants: {
    variant: {
      solid: { color: '$shade0' },
      outlined: {
        color: '$primary',
        '$group-button-hover': { color: '$primary500' },
        '$group-button-press': { color: '$primary700' },
        '$group-button-focusVisible': { color: '$primary700' },
      },
      link: {
        color: '$primary',
        '$group-button-hover': { color: '$primary500', textDecorationLine: 'underline' },
        '$group-button-press': { color: '$primary700', textDecorationLine: 'underline' },
      },
      ghost: {},
    },
  } as const,
});

type LabelProps = Pick<
  TextProps,
  'color' | 'fontWeight' | 'fontSize' | 'fontFamily' | 'fontStyle' | 'letterSpacing' | 'textAlign'
>;

type ButtonProps = GetProps<typeof ButtonFrame> & LabelProps & { icon?: ReactNode; iconAfter?: ReactNode };

const ButtonComponent = ButtonFrame.styleable<LabelProps & Pick<ButtonProps, 'icon' | 'iconAfter'>>(function Button(
  { icon, iconAfter, children, ...props },
  ref,
) {
  const { color, fontWeight, fontSize, fontFamily, fontStyle, letterSpacing, textAlign } = props;
  const given = { color, fontWeight, fontSize, fontFamily, fontStyle, letterSpacing, textAlign };
  const labelProps = Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined));

  return (
    <ButtonFrame ref={ref} gap="$tw2" {...props}>
      {icon}
      {Children.map(children as ReactNode, (child) =>
        typeof child === 'string' || typeof child === 'number' ? (
          <ButtonText {...labelProps}>{child}</ButtonText>
        ) : (
          child
        ),
      )}
      {iconAfter}
    </ButtonFrame>
  );
});

interface IconProps {
  size?: number;
  color?: string;
}

/** Gives an icon the size and colour of its button; what the icon sets itself stays. */
function ButtonIcon({ children, scaleIcon = 1 }: { children: ReactElement<IconProps>; scaleIcon?: number }) {
  const { size, color } = ButtonContext.useStyledContext();
  const currentColor = useCurrentColor(color);
  return cloneElement(children, { size: iconSize(size) * scaleIcon, color: currentColor, ...children.props });
}

/** A size that no text has, such as "$tw11", counts like a number. */
function iconSize(size: SizeTokens | number = '$true') {
  if (typeof size === 'number') {
    return size / 2;
  }
  const fontSize = getConfig().fontsParsed.$body?.size[size];
  return fontSize ? Number(getVariableValue(fontSize)) : getTokenValue(size as Token, 'size') / 2;
}

export const Button = withStaticProperties(ButtonComponent, {
  Props: ButtonContext.Provider,
  Text: ButtonText,
  Icon: ButtonIcon,
});
