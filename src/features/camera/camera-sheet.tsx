import { type ComponentProps } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Dialog } from '@/ui';
import { useOverlayOrder } from '@/ui/overlay-order';
import { useBackToClose } from '@/ui/use-back-press';

import { Camera } from './camera';

interface Props extends Omit<ComponentProps<typeof Camera>, 'onClose'> {
  open: boolean;
  onOpenChange: (isOpen: boolean) => void;
}

/** The camera over the screen that needs it. It closes with a photo or video, without waiting for what becomes of it. */
export function CameraSheet({ open, onOpenChange, onUse, ...camera }: Props) {
  const { LL } = useI18nContext();
  const close = () => onOpenChange(false);
  useBackToClose(open, close);
  return (
    <Dialog modal disableRemoveScroll open={open} onOpenChange={onOpenChange}>
      <Dialog.Portal zIndex={useOverlayOrder(open)}>
        <Dialog.Content
          unstyled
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
          <Camera
            {...camera}
            onClose={close}
            onUse={(capture) => {
              onUse(capture);
              close();
            }}
          />
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog>
  );
}
