import { type ComponentProps } from 'react';

import { Sheet } from './sheet';

type Props = Omit<ComponentProps<typeof Sheet.Frame>, 'title'> & {
  title: string;
  isOpen: boolean;
  onClose: () => void;
  /** In per cent of the screen. Without it, the sheet is as high as its content. */
  height?: number;
  /** Whether it also closes when it is pulled down. */
  isPullable?: boolean;
};

/** A sheet with a title and a button that closes it. Each opening begins anew. Further props are those of its frame. */
export function TitledSheet({ title, isOpen, onClose, height, isPullable = false, children, ...frame }: Props) {
  return (
    <Sheet
      modal
      disableDrag={!isPullable}
      dismissOnSnapToBottom={isPullable}
      unmountChildrenWhenHidden
      {...(height ? { snapPoints: [height] } : { snapPointsMode: 'fit' })}
      open={isOpen}
      onOpenChange={(isStillOpen: boolean) => isStillOpen || onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame {...frame}>
        <Sheet.Header>
          <Sheet.Title>{title}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        {children}
      </Sheet.Frame>
    </Sheet>
  );
}
