import { type ComponentProps, createContext, type PropsWithChildren, useContext, useId, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import {
  createSheet,
  isWeb,
  type SheetProps,
  styled,
  useSheet,
  View,
  withStaticProperties,
  XStack,
  YStack,
} from 'tamagui';

import { useIsInFront } from '@/platform/use-is-in-front';

import { Title } from './headings';
import { KeepSheetContext } from './keep-sheet';
import { useListedOverlay } from './open-overlays';
import { OverlayOrderContext, useOverlayOrder } from './overlay-order';
import { SearchBar } from './search';
import { SheetCloseButton } from './sheet-close-button';
import { SheetFocus } from './sheet-focus';
import { withSuspenseInitialRender } from './suspense-initial-render';
import { Text } from './text';
import { useBackToClose } from './use-back-press';
import { useCloseWithScreen } from './use-close-with-screen';
import { useWithScreen } from './use-with-screen';

const Frame = styled(YStack, {
  name: 'Sheet',

  variants: {
    unstyled: {
      false: {
        flex: 1,
        backgroundColor: '$shade0',
        borderTopLeftRadius: '$tw6',
        borderTopRightRadius: '$tw6',
        width: '100%',
        maxWidth: '$page',
        alignSelf: 'center',
        marginHorizontal: 'auto',
        maxHeight: '100%',
        overflow: 'hidden',
      },
    },
  } as const,

  defaultVariants: { unstyled: false },
});

const Overlay = styled(YStack, {
  name: 'SheetOverlay',

  variants: {
    unstyled: {
      false: {
        position: 'absolute',
        inset: 0,
        // As in the theme of this name, which doesn't reach the place where the kit draws the overlay.
        backgroundColor: 'rgba(0,0,0,0.5)',
        zIndex: 99_999,
        pointerEvents: 'auto',
        transition: 'lazy',
        opacity: 1,
        enterStyle: { opacity: 0 },
        exitStyle: { opacity: 0 },
      },
    },
  } as const,

  defaultVariants: { unstyled: false },
});

const KitSheet = createSheet({ Frame, Overlay, Handle: XStack });

function OrderedSheet(props: SheetProps) {
  const { open: isWanted = false, onOpenChange, unmountChildrenWhenHidden } = props;
  const [isKept, setIsKept] = useState(false);
  const open = useIsInFront() && isWanted;
  useBackToClose(open, () => onOpenChange?.(false));
  useCloseWithScreen(isWanted && !isKept, () => onOpenChange?.(false));
  const order = useOverlayOrder(open);
  useListedOverlay('sheet', open, order);
  return (
    // Hiding the page's scroll bar would make the page jump.
    <KitSheet
      disableRemoveScroll
      moveOnKeyboardChange={!isWeb}
      transition="medium"
      {...props}
      open={open}
      unmountChildrenWhenHidden={unmountChildrenWhenHidden && !isKept}
      portalProps={{ zIndex: order }}
    >
      <OverlayOrderContext.Provider value={order}>
        <KeepSheetContext.Provider value={setIsKept}>{useWithScreen(props.children)}</KeepSheetContext.Provider>
      </OverlayOrderContext.Provider>
    </KitSheet>
  );
}

const TitleIdContext = createContext<string | undefined>(undefined);

/** Keeps what stands in a sheet above the system's bar, and above the keyboard where the sheet can't move up enough. */
function SheetFloor() {
  const { bottom } = useSafeAreaInsets();
  const { hasFit, keyboardOccludedHeight } = useSheet();
  // A sheet that is as high as its content would only grow.
  return <View h={bottom + (hasFit ? 0 : keyboardOccludedHeight)} />;
}

function FrameContent({ children, namedBy }: PropsWithChildren<{ namedBy?: string }>) {
  const ownTitleId = useId();
  const titleId = namedBy ?? ownTitleId;
  return (
    <TitleIdContext.Provider value={titleId}>
      <SheetFocus titleId={titleId}>{children}</SheetFocus>
      <SheetFloor />
    </TitleIdContext.Provider>
  );
}

type FrameProps = ComponentProps<typeof KitSheet.Frame> & {
  /** The id of what names the sheet, if not its own title. */
  namedBy?: string;
};

function SheetFrame({ children, namedBy, ...props }: FrameProps) {
  return (
    <KitSheet.Frame {...props}>
      <FrameContent namedBy={namedBy}>{children}</FrameContent>
    </KitSheet.Frame>
  );
}

/** The frame of sheets that take the height of their content. It reaches below the screen's edge, its content doesn't. */
function FrameWithFitContent({ children, ...props }: ComponentProps<typeof Frame>) {
  const { top } = useSafeAreaInsets();
  return (
    // What the kit draws around it lets presses through to the overlay.
    <Frame flex={0} flexBasis="auto" bottom={-top} pointerEvents="auto" {...props}>
      <FrameContent>{children}</FrameContent>
      {props.bottom === undefined && <View h={top} />}
    </Frame>
  );
}

function SheetHeader(props: ComponentProps<typeof XStack>) {
  return <XStack ai="flex-start" px="$tw4" py="$tw5" {...props} />;
}

function SheetTitle(props: ComponentProps<typeof Title>) {
  return <Title id={useContext(TitleIdContext)} f={1} lineHeight={24} numberOfLines={2} pt="$tw2" {...props} />;
}

function SheetSubtitle(props: ComponentProps<typeof Text>) {
  return <Text color="$neutralGray500" {...props} />;
}

function SheetFooter(props: ComponentProps<typeof XStack>) {
  return <XStack ai="flex-end" py="$tw4" gap="$tw3" {...props} />;
}

interface AdaptedSheetProps {
  /** Whether the popover is open, which opens and closes this. */
  isOpen: boolean;
  zIndex: number;
  titleId: string;
}

/** The sheet that a popover becomes on small touch screens. */
export function AdaptedSheet({ isOpen, zIndex, titleId, children }: PropsWithChildren<AdaptedSheetProps>) {
  useListedOverlay('sheet', isOpen, zIndex);
  return (
    <KitSheet
      modal
      snapPointsMode="fit"
      dismissOnSnapToBottom
      disableRemoveScroll
      transition="medium"
      portalProps={{ zIndex }}
    >
      <OverlayOrderContext.Provider value={zIndex}>
        <SheetFrame px="$tw4" pt="$tw2" pb="$tw4" namedBy={titleId}>
          {children}
        </SheetFrame>
      </OverlayOrderContext.Provider>
      <KitSheet.Overlay />
    </KitSheet>
  );
}

/**
 * The bottom sheet. Its open state belongs to the owner, who hears of wishes to close it through `onOpenChange`.
 * A closed sheet keeps its content, and with it what was typed there, unless it has `unmountChildrenWhenHidden`.
 * On phones the content lies outside the screen, and finds neither its address nor its contexts: hand them over.
 */
export const Sheet = withStaticProperties(withSuspenseInitialRender(OrderedSheet), {
  Overlay: KitSheet.Overlay,
  Frame: SheetFrame,
  FrameWithFitContent,
  Header: SheetHeader,
  Title: SheetTitle,
  Subtitle: SheetSubtitle,
  Footer: SheetFooter,
  CloseButton: SheetCloseButton,
  SearchBar,
  ScrollView: KitSheet.ScrollView,
});
