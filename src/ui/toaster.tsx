import Constants, { ExecutionEnvironment } from 'expo-constants';
import { useContext, useEffect, useState } from 'react';
import { AccessibilityInfo, Animated, Platform } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AnimatePresence, Portal, PortalHost, PortalItem, useEvent, View, YStack } from 'tamagui';

import { useHasOverlay } from './open-overlays';
import { overAllOverlays } from './overlay-order';
import { Toast, type ToastVariant } from './toast';
import { type ToastData, ToastSettingsContext, useToastController, useToastState } from './toast-state';
import { useIsKeyboardShown } from './use-is-keyboard-shown';
import { useSwipeAway } from './use-swipe-away';

const hostName = 'toasts';

/** No bar at the lower edge of a screen is higher. */
const BAR_HEIGHT = 124;

/**
 * The place of the toasts: over what scrolls, so that they cover no bar with its buttons. A dialog has its buttons there
 * on small phones, and room below it. While a sheet or the keyboard fills the lower part, they stand below the status bar.
 */
export function ToastViewport() {
  const { top, bottom, left, right } = useSafeAreaInsets();
  const hasDialog = useHasOverlay('dialog');
  const hasSheet = useHasOverlay('sheet');
  const isLowerPartTaken = useIsKeyboardShown() || (hasSheet && !hasDialog);
  const edge = isLowerPartTaken ? { t: top + 5 } : { b: bottom + (hasDialog ? 5 : BAR_HEIGHT) };
  return (
    <Portal zIndex={overAllOverlays}>
      <View pos="absolute" {...edge} l={left} r={right} pointerEvents="box-none" aria-live="polite">
        <PortalHost name={hostName} />
      </View>
    </Portal>
  );
}

export function getVariant(preset: 'done' | 'error' | 'none'): ToastVariant {
  switch (preset) {
    case 'done':
      return 'success';
    case 'error':
      return 'error';
    default:
      return 'info';
  }
}

function variantOf({ preset, nativeToastOptions }: ToastData) {
  return nativeToastOptions?.preset ? getVariant(nativeToastOptions.preset) : (preset ?? 'default');
}

/** Draws the current toast. */
export function NativeToast() {
  const toast = useToastState();
  // A toast that ran out or was swiped away stays the current one, but isn't drawn any more.
  const [closedId, setClosedId] = useState(0);

  return (
    <PortalItem hostName={hostName}>
      <AnimatePresence>
        {toast && toast.id !== closedId && (
          <ToastFrame key={toast.id} toast={toast} onClose={() => setClosedId(toast.id)} />
        )}
      </AnimatePresence>
    </PortalItem>
  );
}

function ToastFrame({ toast, onClose }: { toast: ToastData; onClose: () => void }) {
  const { title, message } = toast;
  const { duration } = useContext(ToastSettingsContext);
  const { hide } = useToastController();
  const close = useEvent(onClose);
  const swipe = useSwipeAway(close);

  useEffect(() => {
    const timer = setTimeout(close, duration);
    return () => clearTimeout(timer);
  }, [close, duration]);

  useEffect(() => {
    // The other systems read out what appears in the viewport.
    if (Platform.OS === 'ios') {
      AccessibilityInfo.announceForAccessibility([title, message].filter(Boolean).join('. '));
    }
  }, [title, message]);

  return (
    <YStack
      w="100%"
      maw="$form"
      als="center"
      px="$tw4"
      pointerEvents="box-none"
      transition="quick"
      opacity={1}
      scale={1}
      y={0}
      enterStyle={{ opacity: 0, scale: 0.5, y: 25 }}
      exitStyle={{ opacity: 0, scale: 1, y: 20 }}
    >
      <Animated.View {...swipe}>
        <Toast variant={variantOf(toast)}>
          <Toast.Icon />
          <Toast.Title>{title}</Toast.Title>
          {!!message && <Toast.Description>{message}</Toast.Description>}
          <Toast.Close onPress={hide} />
        </Toast>
      </Animated.View>
    </YStack>
  );
}

/** The toast among the global overlays. Expo's own client from the app stores has no place for it. */
export function CustomToast() {
  return Constants.executionEnvironment === ExecutionEnvironment.StoreClient ? null : <NativeToast />;
}
