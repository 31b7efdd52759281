/*
 * Tells the person that the session has ended and leads to the login page. Whether it is open
 * lives in a shared atom, so any component can raise it through the hook without drawing the
 * dialog itself.
 */
import { useAtom, useSetAtom } from 'jotai';
import Save from 'lucide-react-native/icons/save';
import { useCallback } from 'react';

import { useRouter } from '@/services/navigation/use-router';
import { showLoggedOutDialogAtom } from '@/services/session/session-dialogs';
import { Button, color, Text, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/**
 * The callback keeps its identity between renders, so effects may depend on it.
 */
export function useLoggedOutController() {
  const setIsOpen = useSetAtom(showLoggedOutDialogAtom);
  return { showLoggedOutDialog: useCallback(() => setIsOpen(true), [setIsOpen]) };
}

/** Its texts are English in every language. */
export function LoggedOutDialog() {
  const [isOpen, setIsOpen] = useAtom(showLoggedOutDialogAtom);
  const { replace } = useRouter();

  // Closed first, as the shared state would otherwise keep it open over the login page. Replacing
  // leaves no way back to the page that was showing.
  const signIn = () => {
    setIsOpen(false);
    replace('/login');
  };

  return (
    <WarningDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      title="Session Expired"
      description="Your session has expired. Please sign in again to continue using the app."
    >
      <XStack gap="$tw2" ai="center" p="$tw3" br="$tw2" bg="$neutralGray50">
        <Save size={16} color={color.primary500} />
        <Text caption f={1}>
          Synced reports remain safe on server
        </Text>
      </XStack>
      <XStack jc="flex-end">
        <Button theme="blue" onPress={signIn}>
          Sign In
        </Button>
      </XStack>
    </WarningDialog>
  );
}
