import { LinearGradient } from 'expo-linear-gradient';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Info from 'lucide-react-native/icons/info';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import X from 'lucide-react-native/icons/x';
import {
  cloneElement,
  type ComponentProps,
  type ComponentType,
  createContext,
  type ReactElement,
  useContext,
  useLayoutEffect,
  useMemo,
  useState,
} from 'react';
import { StyleSheet } from 'react-native';
import { getTokenValue, ThemeableStack, View, withStaticProperties } from 'tamagui';

import { Button } from './button';
import { useSpokenNames } from './spoken-names';
import { Text } from './text';
import { color } from './tokens';

export type ToastVariant = 'default' | 'error' | 'info' | 'success' | 'warning';

interface Look {
  tint: string;
  Icon: ComponentType<{ size: number; color: string }>;
  iconColor: string;
}

const looks: Record<ToastVariant, Look> = {
  default: { tint: color.neutralGray100, Icon: CircleCheck, iconColor: color.neutralGray700 },
  error: { tint: '#FFF1F3', Icon: CircleX, iconColor: color.indicatorred },
  info: { tint: '#EDFFFE', Icon: Info, iconColor: color.primary },
  success: { tint: '#EDFFFE', Icon: CircleCheck, iconColor: color.primary },
  warning: { tint: '#FFFAEC', Icon: TriangleAlert, iconColor: color.indicatoryellow },
};

const ToastContext = createContext({ look: looks.default, setHasIcon: (_hasIcon: boolean) => {} });

function ToastCard({ variant, ...props }: ComponentProps<typeof ThemeableStack> & { variant?: ToastVariant }) {
  const [hasIcon, setHasIcon] = useState(false);
  const look = looks[variant ?? 'default'];

  return (
    <ToastContext.Provider value={useMemo(() => ({ look, setHasIcon }), [look])}>
      <View
        bg="$shade0"
        br="$tw2"
        shadowColor="#0000001F"
        shadowOffset={{ width: 0, height: 2 }}
        shadowRadius={8}
        elevationAndroid={8}
      >
        {variant && (
          <LinearGradient
            colors={[look.tint, color.shade0]}
            start={{ x: 0, y: 0.5 }}
            end={{ x: 1, y: 0.5 }}
            style={[StyleSheet.absoluteFill, { borderRadius: getTokenValue('$4', 'radius') }]}
          />
        )}
        <ThemeableStack
          boc="$shade0"
          borderWidth="$tw0.5"
          br="$tw2"
          gap="$tw1"
          px={hasIcon ? '$tw10' : '$tw4'}
          py="$tw2"
          jc="center"
          // Room for the icon's margins when there is only a title.
          mih={hasIcon ? 52 : undefined}
          {...props}
        />
      </View>
    </ToastContext.Provider>
  );
}

type Icon = ReactElement<{ size?: number; color?: string }>;

function ToastIcon({ children, ...props }: Omit<ComponentProps<typeof View>, 'children'> & { children?: Icon }) {
  const { look, setHasIcon } = useContext(ToastContext);
  const iconProps = { size: getTokenValue('$tw4', 'size'), color: look.iconColor };

  useLayoutEffect(() => {
    setHasIcon(true);
    return () => setHasIcon(false);
  }, [setHasIcon]);

  return (
    <View pos="absolute" t={0} b={0} l={0} mx="$tw3" jc="center" {...props}>
      {children ? cloneElement(children, iconProps) : <look.Icon {...iconProps} />}
    </View>
  );
}

// A swipe with the mouse would select the text instead.
function ToastTitle(props: ComponentProps<typeof Text>) {
  return <Text fontSize="$body" fontWeight="$semiBold" userSelect="none" {...props} />;
}

function ToastDescription(props: ComponentProps<typeof Text>) {
  return <Text caption fontWeight="$400" color="$neutralGray700" userSelect="none" {...props} />;
}

function ToastClose({ children, ...props }: ComponentProps<typeof Button>) {
  const names = useSpokenNames();
  return (
    <Button variant="ghost" aria-label={names.close} pos="absolute" t={0} b={0} r={0} p="$tw3" {...props}>
      {children ?? <X size={getTokenValue('$tw5', 'size')} color={color.neutralGray700} />}
    </Button>
  );
}

export const Toast = withStaticProperties(ToastCard, {
  Icon: ToastIcon,
  Title: ToastTitle,
  Description: ToastDescription,
  Close: ToastClose,
});
