import X from 'lucide-react-native/icons/x';
import { type ComponentProps, type ReactElement, type ReactNode, useId } from 'react';
import {
  Adapt,
  createStyledContext,
  getTokenValue,
  Popover as KitPopover,
  useControllableState,
  withStaticProperties,
  YStack,
} from 'tamagui';

import { Button } from './button';
import { useOverlayOrder } from './overlay-order';
import { AdaptedSheet } from './sheet';
import { useSpokenNames } from './spoken-names';
import { Text } from './text';
import { useBackToClose } from './use-back-press';
import { useCloseWithScreen } from './use-close-with-screen';
import { useTouchesOutside } from './use-touches-outside';

type Props = Omit<ComponentProps<typeof KitPopover>, 'children'> & {
  /** The element that opens it. What it says names the popover, too. */
  trigger: ReactElement<{ id?: string }>;
  content: ReactNode;
  /** Becomes a bottom sheet on small touch screens. */
  shouldAdapt?: boolean;
};

export function PopoverComponent({ trigger, content, shouldAdapt, open, defaultOpen, onOpenChange, ...props }: Props) {
  const [isOpen = false, setIsOpen] = useControllableState({
    prop: open,
    defaultProp: defaultOpen ?? false,
    onChange: onOpenChange,
  });
  const zIndex = useOverlayOrder(isOpen);
  const ownId = useId();
  const triggerId = trigger.props.id ?? ownId;
  useBackToClose(isOpen, () => setIsOpen(false));
  useCloseWithScreen(isOpen, () => setIsOpen(false));
  useTouchesOutside(isOpen);

  return (
    <KitPopover size="$5" allowFlip zIndex={zIndex} open={isOpen} onOpenChange={setIsOpen} {...props}>
      <KitPopover.Trigger asChild id={triggerId}>
        {trigger}
      </KitPopover.Trigger>

      {shouldAdapt && (
        <Adapt when="sm" platform="touch">
          <AdaptedSheet isOpen={isOpen} zIndex={zIndex} titleId={triggerId}>
            <Adapt.Contents />
          </AdaptedSheet>
        </Adapt>
      )}

      <KitPopover.Content
        role="dialog"
        aria-labelledby={triggerId}
        px="$tw4"
        py="$tw3"
        borderWidth={1}
        boc="$borderColor"
        elevation="$2"
        // Its parent has no width in the browser, so each word would stand on a line of its own.
        $platform-web={{ width: 'max-content', maxWidth: 'calc(100vw - 32px)' }}
        y={0}
        opacity={1}
        enterStyle={{ y: -10, opacity: 0 }}
        exitStyle={{ y: -10, opacity: 0 }}
        transition={['quick', { opacity: { overshootClamping: true } }]}
      >
        <KitPopover.Arrow borderWidth={1} boc="$borderColor" />
        <YStack gap="$3">{content}</YStack>
      </KitPopover.Content>
    </KitPopover>
  );
}

const PopoverContext = createStyledContext({});

function PopoverText(props: ComponentProps<typeof Text>) {
  return <Text caption {...props} />;
}

function PopoverCloseButton(props: ComponentProps<typeof Button>) {
  const names = useSpokenNames();
  return (
    <KitPopover.Close asChild>
      {/* A finger's room, in the place of the icon alone. */}
      <Button variant="ghost" w={44} h={44} m={-12} p={0} aria-label={names.close} {...props}>
        <X size={getTokenValue('$tw5', 'size')} />
      </Button>
    </KitPopover.Close>
  );
}

export const Popover = withStaticProperties(PopoverComponent, {
  Props: PopoverContext.Provider,
  Text: PopoverText,
  CloseButton: PopoverCloseButton,
});
