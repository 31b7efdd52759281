import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import X from 'lucide-react-native/icons/x';
import { cloneElement, type ComponentProps, type ComponentType, type ReactElement } from 'react';
import { createStyledContext, getTokenValue, styled, ThemeableStack, withStaticProperties } from 'tamagui';

import { Button } from './button';
import { AlertCircle } from './glyphs';
import { useSpokenNames } from './spoken-names';
import { Text } from './text';
import { color } from './tokens';

type AlertVariant = 'error' | 'info' | 'success' | 'warning';

interface IconProps {
  size?: number;
  color?: string;
}

const icons: Record<AlertVariant, { Icon: ComponentType<IconProps>; color: string }> = {
  error: { Icon: CircleX, color: color.indicatorred },
  info: { Icon: AlertCircle, color: color.primary },
  success: { Icon: CircleCheck, color: color.primary },
  warning: { Icon: TriangleAlert, color: color.indicatoryellow },
};

const AlertContext = createStyledContext<{ variant: AlertVariant }>({ variant: 'info' });

const Frame = styled(ThemeableStack, {
  name: 'Alert',
  context: AlertContext,
  borderRadius: '$tw2',
  flexDirection: 'row',
  flexWrap: 'wrap',
  alignItems: 'flex-start',
  justifyContent: 'space-between',
  gap: '$tw2',
  paddingHorizontal: '$tw4',
  paddingVertical: '$tw2',

  variants: {
    variant: {
      error: { backgroundColor: '#FFF1F3' },
      info: { backgroundColor: '#EDFFFE' },
      success: { backgroundColor: '#EDFFFE' },
      warning: { backgroundColor: '#FFFAEC' },
    },
  } as const,

  defaultVariants: { variant: 'info' },
});

/** An icon of the caller's own takes the alert's colour. */
function AlertIcon({ children, ...props }: IconProps & { children?: ReactElement<IconProps> }) {
  const { variant } = AlertContext.useStyledContext();
  const { Icon, color } = icons[variant];
  const look = { color, size: getTokenValue('$tw4', 'size'), ...props };
  return children ? cloneElement(children, look) : <Icon {...look} />;
}

const AlertText = styled(Text, {
  name: 'AlertText',
  color: '$neutralGray800',
  fontSize: '$caption',
  lineHeight: '$caption',
  fontWeight: '$400',
  flex: 1,
  // Where letters are large, the button goes below.
  minWidth: '40%',
});

function AlertClose({ children, ...props }: ComponentProps<typeof Button>) {
  const names = useSpokenNames();
  return (
    <Button variant="ghost" p={0} h={18} aria-label={children ? undefined : names.close} {...props}>
      {children ?? <X size={getTokenValue('$tw4', 'size')} color={color.neutralGray800} />}
    </Button>
  );
}

/** A strip that states a condition: its icon, one short text and, where something can be done, `Alert.Close`. */
export const Alert = withStaticProperties(Frame, { Icon: AlertIcon, Text: AlertText, Close: AlertClose });
