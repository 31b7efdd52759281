import { type ComponentProps, useRef } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import { Dialog } from '@/ui';
import { Ground } from '@/ui/ground';
import { useKeepSheet } from '@/ui/keep-sheet';
import { useListedOverlay } from '@/ui/open-overlays';
import { OverlayOrderContext, useOverlayOrder } from '@/ui/overlay-order';
import { useBackToClose } from '@/ui/use-back-press';
import { useWithScreen } from '@/ui/use-with-screen';

import { Camera } from './camera';
import { StepBackContext } from './step-back';

type Props = Omit<ComponentProps<typeof Camera>, 'onLeft'>;

/**
 * The camera over the screen that needs it. It closes with a photo or video, without waiting for what becomes of it.
 * When a link or a notification opens another screen, what was taken waits until the person is back.
 */
export function CameraSheet({ onClose, onUse, ...camera }: Props) {
  const { LL } = useI18nContext();
  const isShown = useIsInFront();
  const stepBack = useRef<() => void>(undefined);
  const goBack = () => (stepBack.current ?? onClose)();
  useBackToClose(isShown, goBack);
  useKeepSheet();
  const order = useOverlayOrder(isShown);
  useListedOverlay('screen', isShown, order);
  return (
    <Dialog modal keepChildrenMounted disableRemoveScroll open={isShown} onOpenChange={goBack}>
      <Dialog.Portal zIndex={order}>
        {useWithScreen(
          <Dialog.Content
            unstyled
            display={isShown ? 'flex' : 'none'}
            aria-label={LL.media.camera()}
            pos="absolute"
            t={0}
            l={0}
            r={0}
            b={0}
            bg="black"
            // Its first button would look pressed.
            onOpenAutoFocus={(event: Event) => {
              event.preventDefault();
              (event.target as HTMLElement).focus();
            }}
            // The choice of a size, and messages, lie outside.
            onInteractOutside={(event: Event) => event.preventDefault()}
          >
            <StepBackContext value={stepBack}>
              <OverlayOrderContext value={order}>
                <Ground>
                  <Camera
                    {...camera}
                    onClose={onClose}
                    onLeft={onClose}
                    onUse={(capture) => {
                      onUse(capture);
                      onClose();
                    }}
                  />
                </Ground>
              </OverlayOrderContext>
            </StepBackContext>
          </Dialog.Content>,
        )}
      </Dialog.Portal>
    </Dialog>
  );
}
