import { Children, type ComponentProps, isValidElement, type ReactNode, useContext, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  AlertDialog as KitAlertDialog,
  isWeb,
  ScrollView,
  useWindowDimensions,
  withStaticProperties,
  XStack,
  YStack,
} from 'tamagui';

import { useIsInFront } from '@/platform/use-is-in-front';

import { useIsCovered, useListedOverlay } from './open-overlays';
import { OverlayOrderContext, useOverlayOrder } from './overlay-order';
import { useBackToClose } from './use-back-press';
import { useKeyboardHeight } from './use-keyboard-height';
import { useWithScreen } from './use-with-screen';

const hasTrigger = (children: ReactNode) =>
  Children.toArray(children).some((child) => isValidElement(child) && child.type === KitAlertDialog.Trigger);

function AlertDialogRoot({ open: isWanted = false, ...props }: ComponentProps<typeof KitAlertDialog>) {
  // A link or a notification may open another screen: the question waits until the person is back.
  const open = useIsInFront() && isWanted;
  useBackToClose(open, () => props.onOpenChange?.(false));
  const order = useOverlayOrder(open);
  useListedOverlay('dialog', open, order);
  // Most dialogs wait for something that seldom happens, some of them on every screen.
  const [wasOpened, setWasOpened] = useState(open);
  if (open && !wasOpened) setWasOpened(true);
  if (!wasOpened && !hasTrigger(props.children)) return null;
  return (
    <OverlayOrderContext.Provider value={order}>
      {/* Hiding the page's scroll bar would make the page jump. */}
      <KitAlertDialog disableRemoveScroll open={open} {...props} />
    </OverlayOrderContext.Provider>
  );
}

function useHeightBehindKeyboard() {
  const { bottom } = useSafeAreaInsets();
  const keyboardHeight = useKeyboardHeight();
  return keyboardHeight > 0 ? keyboardHeight + bottom : 0;
}

/** The dialog stands in the middle of what the keyboard leaves free. */
function AlertDialogPortal({ children, ...props }: ComponentProps<typeof KitAlertDialog.Portal>) {
  return (
    <KitAlertDialog.Portal
      zIndex={useContext(OverlayOrderContext)}
      pb={useHeightBehindKeyboard()}
      aria-hidden={useIsCovered()}
      {...props}
    >
      {useWithScreen(children)}
    </KitAlertDialog.Portal>
  );
}

function focusFirstButton(event: Event) {
  event.preventDefault();
  (event.target as HTMLElement).querySelector<HTMLElement>('button, [tabindex="0"]')?.focus({ preventScroll: true });
}

const MARGIN = 20;

/** The most that fits between the system's bars, or above the keyboard. */
function useMostHeight() {
  const { height } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const covered = useHeightBehindKeyboard();
  return height - covered - 2 * Math.max(MARGIN, top, covered ? 0 : bottom);
}

/** Scrolls where letters are large and the screen is small. */
function AlertDialogContent({ children, gap, ai, ...props }: ComponentProps<typeof KitAlertDialog.Content>) {
  // The kit gives the focus back only to its own trigger, and the app opens dialogs by their state.
  const [opener] = useState(() => (isWeb ? (document.activeElement as HTMLElement | null) : null));
  return (
    <KitAlertDialog.Content
      elevate
      transition={['quick', { opacity: { overshootClamping: true } }]}
      enterStyle={{ x: 0, y: -20, opacity: 0, scale: 0.9 }}
      exitStyle={{ x: 0, y: 10, opacity: 0, scale: 0.95 }}
      x={0}
      y={0}
      scale={1}
      opacity={1}
      p={0}
      m={MARGIN}
      mah={useMostHeight()}
      onOpenAutoFocus={focusFirstButton}
      onCloseAutoFocus={(event: Event) => {
        event.preventDefault();
        opener?.focus({ preventScroll: true });
      }}
      {...props}
    >
      {/* Phones would stretch it to the greatest height. */}
      <ScrollView fg={0} bounces={false} keyboardShouldPersistTaps="handled">
        <YStack p="$tw4" gap={gap} ai={ai}>
          {children as ReactNode}
        </YStack>
      </ScrollView>
    </KitAlertDialog.Content>
  );
}

function AlertDialogOverlay(props: ComponentProps<typeof KitAlertDialog.Overlay>) {
  return (
    <KitAlertDialog.Overlay
      transition="quick"
      opacity={0.5}
      enterStyle={{ opacity: 0 }}
      exitStyle={{ opacity: 0 }}
      {...props}
    />
  );
}

function AlertDialogTitle(props: ComponentProps<typeof KitAlertDialog.Title>) {
  return <KitAlertDialog.Title fontWeight="$semiBold" fontSize="$title" lineHeight={20} {...props} />;
}

function AlertDialogDescription(props: ComponentProps<typeof KitAlertDialog.Description>) {
  return <KitAlertDialog.Description {...props} />;
}

function AlertDialogHeader(props: ComponentProps<typeof XStack>) {
  return <XStack ai="center" gap="$tw2" {...props} />;
}

// The kit calls both "Dialog Close", whatever the button inside says.
function AlertDialogCancel(props: ComponentProps<typeof KitAlertDialog.Cancel>) {
  return <KitAlertDialog.Cancel aria-label={undefined} {...props} />;
}

function AlertDialogAction(props: ComponentProps<typeof KitAlertDialog.Action>) {
  return <KitAlertDialog.Action aria-label={undefined} {...props} />;
}

/** Its open state belongs to the owner. Buttons that close it stand in `<AlertDialog.Cancel asChild>`. */
export const AlertDialog = withStaticProperties(AlertDialogRoot, {
  Trigger: KitAlertDialog.Trigger,
  Portal: AlertDialogPortal,
  Overlay: AlertDialogOverlay,
  Content: AlertDialogContent,
  Title: AlertDialogTitle,
  Header: AlertDialogHeader,
  Description: AlertDialogDescription,
  Cancel: AlertDialogCancel,
  Action: AlertDialogAction,
});
