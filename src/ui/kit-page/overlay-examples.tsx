/*
 * Draws the part of the kit page with toasts, popovers, sheets and an alert dialog. The small
 * components are used again inside each other: a sheet holds a second sheet, a popover, the dialog
 * and the toast buttons, the second sheet holds the dialog, and the dialog holds a popover. So up
 * to four layers can be stacked by hand. Sheets and the dialog keep whether they are open in local
 * state, toasts go through the controller from `useToastController`, and popovers get no open
 * state from here.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ComponentProps, useState } from 'react';

import {
  AlertDialog,
  Button,
  color,
  Input,
  Popover,
  ScrollView,
  Sheet,
  useToastController,
  XStack,
  YStack,
} from '@/ui';
import { MentionInput } from '@/ui/mention-input';

import { Example, Group } from './examples';

export function OverlayExamples() {
  // Both `ExampleSheet` buttons draw the same content, so only the way the height is found
  // differs: `[75]` is a share of the screen in percent, while "fit" follows the content.
  return (
    <Group name="What lies over the page">
      <Example about="Toasts: short notices that close by themselves">
        <ToastButtons />
      </Example>
      <Example about="Popovers: a few words about what was pressed; the second one is a sheet on small touch screens">
        <ExamplePopover name="Popover" />
        <ExamplePopover name="Adapting popover" shouldAdapt />
      </Example>
      <Example about="Sheets: of a fixed height, and as high as what they hold">
        <ExampleSheet name="Sheet" snapPoints={[75]} />
        <ExampleSheet name="Fitting sheet" snapPointsMode="fit" />
        <LowSheet />
      </Example>
      <Example about="Alert dialog: a question that has to be answered">
        <ExampleDialog />
      </Example>
    </Group>
  );
}

/**
 * Stands on the page and again inside `ExampleSheet`, where a toast has to show up while a modal
 * sheet is open.
 */
function ToastButtons() {
  const toast = useToastController();
  // Shared by the three toasts with a preset of their own. "Saved" and "Note" come without it,
  // which shows how a toast looks with a title alone.
  const message = 'The report was sent at 10:24.';
  return (
    <>
      <Button variant="outlined" onPress={() => toast.show('Saved')}>
        Default
      </Button>
      <Button variant="outlined" onPress={() => toast.show('Sent', { message, preset: 'success' })}>
        Success
      </Button>
      <Button variant="outlined" onPress={() => toast.show('Not sent', { message, preset: 'error' })}>
        Error
      </Button>
      <Button variant="outlined" onPress={() => toast.show('Check it', { message, preset: 'warning' })}>
        Warning
      </Button>
      <Button variant="outlined" onPress={() => toast.show('Note', { nativeToastOptions: { preset: 'none' } })}>
        Info
      </Button>
    </>
  );
}

/**
 * Without `shouldAdapt` the popover gets `undefined` and falls back on its own default. The
 * trigger has no `onPress`, and the close button no handler: `Popover` has to connect both.
 */
function ExamplePopover({ name, shouldAdapt }: { name: string; shouldAdapt?: boolean }) {
  return (
    <Popover
      shouldAdapt={shouldAdapt}
      trigger={<Button variant="outlined">{name}</Button>}
      content={
        <XStack ai="center" gap="$tw2">
          <Popover.Text>Counted by the auditor</Popover.Text>
          <Popover.CloseButton />
        </XStack>
      }
    />
  );
}

/** Holds the other overlays too: what opens last must lie on top. */
function ExampleSheet({ name, ...props }: { name: string } & ComponentProps<typeof Sheet>) {
  // The one source for whether the sheet is open: the button, the sheet's own gestures through
  // `onOpenChange`, and both footer buttons write it. "Save" and "Cancel" differ in look only,
  // since nothing is stored.
  const [isOpen, setIsOpen] = useState(false);
  // The caller's props are spread last, so they win over the ones written here. `SheetInSheet` is
  // mounted only while this sheet is open: closing the lower sheet takes the upper one and its
  // state away, and after opening again the upper one starts closed.
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        {name}
      </Button>
      <Sheet modal open={isOpen} onOpenChange={setIsOpen} dismissOnSnapToBottom {...props}>
        <Sheet.Overlay />
        <Sheet.Frame>
          <Sheet.Header fd="column">
            <XStack w="100%">
              <Sheet.Title>{name}</Sheet.Title>
              <Sheet.CloseButton />
            </XStack>
            <Sheet.Subtitle>Choose what opens above it</Sheet.Subtitle>
          </Sheet.Header>
          <ScrollView>
            <YStack px="$tw4" gap="$tw3" ai="flex-start">
              <Input w="100%" placeholder="A field" />
              <YStack w="100%">
                <ExampleComment />
              </YStack>
              {isOpen && <SheetInSheet />}
              <ExamplePopover name="Popover in the sheet" />
              <ExampleDialog />
              <ToastButtons />
            </YStack>
          </ScrollView>
          <Sheet.Footer px="$tw4">
            <Button f={1} variant="outlined" onPress={() => setIsOpen(false)}>
              Cancel
            </Button>
            <Button f={1} onPress={() => setIsOpen(false)}>
              Save
            </Button>
          </Sheet.Footer>
        </Sheet.Frame>
      </Sheet>
    </>
  );
}

/**
 * Keeps the text in a component of its own, so that typing draws only the field again and not the
 * whole sheet around it.
 */
function ExampleComment() {
  // Starts empty, so the counter under the field begins at "0/100". The list of candidates is
  // empty as well: an "@" finds nobody to suggest here.
  const [text, setText] = useState('');
  return (
    <MentionInput value={text} onChange={setText} candidates={[]} maxLength={100} placeholder="Mention somebody" />
  );
}

/**
 * Shows a sheet that holds little more than a header. It uses the frame made for fitted content
 * and, unlike `ExampleSheet`, has no scroll view. The title is long on purpose, to show what the
 * header does with one that doesn't fit beside the close button.
 */
function LowSheet() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        Low sheet
      </Button>
      <Sheet modal open={isOpen} onOpenChange={setIsOpen} snapPointsMode="fit">
        <Sheet.Overlay />
        <Sheet.FrameWithFitContent pb="$tw10">
          <Sheet.Header>
            <Sheet.Title>
              A title so long that it needs a second line, and then a third one, which is cut off
            </Sheet.Title>
            <Sheet.CloseButton />
          </Sheet.Header>
          <Button mx="$tw4" onPress={() => setIsOpen(false)}>
            Done
          </Button>
        </Sheet.FrameWithFitContent>
      </Sheet>
    </>
  );
}

/**
 * With 40 percent against the 75 of the sheet named "Sheet", the upper one leaves a strip of the
 * lower one in sight, so the order of the layers can be seen.
 */
function SheetInSheet() {
  // Separate from the state of the sheet around it, so closing the upper sheet leaves the lower
  // one open.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button variant="outlined" onPress={() => setIsOpen(true)}>
        Sheet over the sheet
      </Button>
      <Sheet modal open={isOpen} onOpenChange={setIsOpen} snapPoints={[40]}>
        <Sheet.Overlay />
        <Sheet.Frame>
          <Sheet.Header>
            <Sheet.Title>The upper sheet</Sheet.Title>
            <Sheet.CloseButton />
          </Sheet.Header>
          <YStack px="$tw4">
            <ExampleDialog />
          </YStack>
        </Sheet.Frame>
      </Sheet>
    </>
  );
}

/**
 * Stands on the page, in the first sheet and in the second one, and each place has its own state.
 */
function ExampleDialog() {
  // No button here sets this by hand. The trigger, "Cancel" and "Delete" are wrapped with
  // `asChild`, which lends the dialog's own press handling to the button inside, and the dialog
  // reports the change through `onOpenChange`.
  const [isOpen, setIsOpen] = useState(false);
  // "Delete" only shows a toast with this and removes nothing. Its `onPress` comes on top of the
  // closing that `AlertDialog.Action` does.
  const toast = useToastController();
  return (
    <AlertDialog open={isOpen} onOpenChange={setIsOpen}>
      <AlertDialog.Trigger asChild>
        <Button variant="outlined">Alert dialog</Button>
      </AlertDialog.Trigger>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4">
          <AlertDialog.Header>
            <TriangleAlert color={color.secondary} />
            <AlertDialog.Title>Delete the answers?</AlertDialog.Title>
          </AlertDialog.Header>
          <AlertDialog.Description>They are only on this phone and can't be brought back.</AlertDialog.Description>
          <ExamplePopover name="Popover in the dialog" />
          <XStack gap="$tw3" jc="flex-end">
            <AlertDialog.Cancel asChild>
              <Button variant="outlined">Cancel</Button>
            </AlertDialog.Cancel>
            <AlertDialog.Action asChild>
              <Button onPress={() => toast.show('Deleted', { preset: 'success' })}>Delete</Button>
            </AlertDialog.Action>
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
