import { useAtom, useSetAtom } from 'jotai';
import Save from 'lucide-react-native/icons/save';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useCallback } from 'react';

import { useRouter } from '@/services/navigation/use-router';
import { showLoggedOutDialogAtom } from '@/services/session/logged-out-dialog';
import { AlertDialog, Button, color, Text, XStack, YStack } from '@/ui';

export function useLoggedOutController() {
  const setIsOpen = useSetAtom(showLoggedOutDialogAtom);
  return { showLoggedOutDialog: useCallback(() => setIsOpen(true), [setIsOpen]) };
}

/** Its texts are English in every language. */
export function LoggedOutDialog() {
  const [isOpen, setIsOpen] = useAtom(showLoggedOutDialogAtom);
  const { replace } = useRouter();

  const signIn = () => {
    setIsOpen(false);
    replace('/login');
  };

  return (
    <AlertDialog open={isOpen} onOpenChange={setIsOpen}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4">
          <AlertDialog.Header>
            <TriangleAlert color={color.secondary} />
            <AlertDialog.Title>Session Expired</AlertDialog.Title>
          </AlertDialog.Header>
          <AlertDialog.Description>
            Your session has expired. Please sign in again to continue using the app.
          </AlertDialog.Description>
          <XStack gap="$tw2" ai="center" p="$tw3" br="$tw2" bg="$neutralGray50">
            <Save size={16} color={color.primary500} />
            <Text caption f={1}>
              Synced reports remain safe on server
            </Text>
          </XStack>
          <YStack ai="flex-end">
            <Button theme="blue" onPress={signIn}>
              Sign In
            </Button>
          </YStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
