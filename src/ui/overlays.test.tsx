/*
 * Tests that sheets and dialogs open, close and keep their contexts when drawn at a portal host.
 * One test puts a provider above the host and reads it from inside both kinds of overlay. The
 * others use small owners with their own open state, one for a sheet's close button and one for a
 * dialog's trigger. The clock is faked, so waiting means advancing it.
 */
import { act, screen, userEvent } from '@testing-library/react-native';
import { createContext, useContext, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { AlertDialog, Button, PortalProvider, Sheet, Text, UiKitProvider } from '@/ui';

import { renderInKit } from './testing';

beforeEach(() => jest.useFakeTimers());

const wait = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds));
/**
 * Makes a new user for each press, which happens after the timers have been faked.
 */
const press = (name: string) =>
  userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button', { name }));

// Phones draw sheets and dialogs at the portal host, far from where they stand in the tree.
test('what lies over the page sees every context above the portal host', async () => {
  // The default value gives a lost context away: a reader cut off from the provider would show
  // "nobody".
  const Session = createContext('nobody');
  const Reader = () => <Text>{useContext(Session)}</Text>;

  renderInKit(<></>).rerender(
    <UiKitProvider>
      <SafeAreaProvider>
        <Session.Provider value="auditor">
          <PortalProvider shouldAddRootHost>
            <Sheet modal open>
              <Sheet.Frame>
                <Reader />
              </Sheet.Frame>
            </Sheet>
            <AlertDialog open>
              <AlertDialog.Portal>
                <AlertDialog.Content>
                  <Reader />
                </AlertDialog.Content>
              </AlertDialog.Portal>
            </AlertDialog>
          </PortalProvider>
        </Session.Provider>
      </SafeAreaProvider>
    </UiKitProvider>,
  );
  await wait(200);
  // One text comes from the sheet and one from the dialog. Hidden elements are counted too,
  // because an overlay under another may be hidden from screen readers.
  expect(screen.getAllByText('auditor', { includeHiddenElements: true })).toHaveLength(2);
});

/**
 * The sheet is controlled, so its close button works only if it reports back through the change
 * handler.
 */
function Page() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button onPress={() => setIsOpen(true)}>Open</Button>
      <Sheet modal open={isOpen} onOpenChange={setIsOpen}>
        <Sheet.Frame>
          <Sheet.CloseButton />
          <Text>Content</Text>
        </Sheet.Frame>
      </Sheet>
    </>
  );
}

test("a closed sheet's content is hidden, and its button closes it", async () => {
  renderInKit(<Page />);
  await wait(200);
  // Queries leave out hidden elements unless told otherwise, so content that stays mounted but
  // hidden passes as well.
  expect(screen.queryByText('Content')).toBeNull();
  await press('Open');
  expect(screen.getByText('Content')).toBeVisible();
  await press('Close');
  expect(screen.queryByText('Content')).toBeNull();
});

/**
 * The button has no press handler of its own: it opens the dialog only if the trigger hands its
 * own on to its child.
 */
function Question() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <AlertDialog open={isOpen} onOpenChange={setIsOpen}>
      <AlertDialog.Trigger asChild>
        <Button>Delete</Button>
      </AlertDialog.Trigger>
      <AlertDialog.Portal>
        <AlertDialog.Content>
          <AlertDialog.Title>Delete the answers?</AlertDialog.Title>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}

test("a dialog's own trigger opens it", async () => {
  renderInKit(<Question />);
  await press('Delete');
  await wait(200);
  expect(screen.getByText('Delete the answers?')).toBeVisible();
});
