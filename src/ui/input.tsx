/*
 * Puts the text field and the parts that go with it together as one `Input`. The container shares
 * the password's visibility through a context: the field reads it to decide on masking, and the
 * visibility button flips it. Left and right items lie over the field and take no room from it, so
 * the field needs padding of its own on that side.
 */
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { cloneElement, type ComponentProps, type ReactElement, useContext, useMemo, useState } from 'react';
import { getTokenValue, styled, withStaticProperties, XStack, YStack } from 'tamagui';

import { DebouncedInput } from './debounced-input';
import { InputField, PasswordVisibilityContext } from './input-field';
import { PressableIcon } from './pressable';
import { useSpokenNames } from './spoken-names';
import { color } from './tokens';

/** Owns whether the password in it is visible. */
function InputContainer(props: ComponentProps<typeof YStack>) {
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);
  // Keeps the context value the same object until the visibility changes, so that other renders of
  // the container don't re-render all who read it.
  const visibility = useMemo(
    () => ({
      isPasswordVisible,
      setIsPasswordVisible,
      // Flips the latest state, not the one this closure was made with, which the memo could
      // otherwise leave stale.
      togglePasswordVisibility: () => setIsPasswordVisible((isVisible) => !isVisible),
    }),
    [isPasswordVisible],
  );
  return (
    <PasswordVisibilityContext.Provider value={visibility}>
      <YStack jc="center" {...props} />
    </PasswordVisibilityContext.Provider>
  );
}

const LeftItems = styled(XStack, {
  position: 'absolute',
  top: 0,
  left: 0,
  height: '100%',
  alignItems: 'center',
  zIndex: 1,
});

const RightItems = styled(XStack, {
  position: 'absolute',
  top: 0,
  right: 0,
  height: '100%',
  alignItems: 'center',
  zIndex: 1,
});

function InputIcon({ children }: { children: ReactElement<{ size?: number; color?: string }> }) {
  // Overrides any colour and size that the icon was given.
  return cloneElement(children, { color: color.neutralGray600, size: getTokenValue('$tw5', 'size') });
}

const ButtonIcon = styled(PressableIcon, {
  padding: '$tw2.5',
  borderRadius: '$tw20',
});

function PasswordVisibilityButton(props: ComponentProps<typeof ButtonIcon>) {
  const visibility = useContext(PasswordVisibilityContext);
  const names = useSpokenNames();
  // Without a container there is no context: the password counts as hidden and a press does
  // nothing.
  const isVisible = visibility?.isPasswordVisible ?? false;
  return (
    <ButtonIcon
      aria-label={isVisible ? names.hidePassword : names.showPassword}
      onPress={visibility?.togglePasswordVisibility}
      {...props}
    >
      <InputIcon>{isVisible ? <Eye /> : <EyeOff />}</InputIcon>
    </ButtonIcon>
  );
}

export const Input = withStaticProperties(InputField, {
  Container: InputContainer,
  LeftItems,
  RightItems,
  Icon: InputIcon,
  ButtonIcon,
  PasswordVisibilityButton,
  Debounced: DebouncedInput,
});
