import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import FolderPlus from 'lucide-react-native/icons/folder-plus';
import Plus from 'lucide-react-native/icons/plus';
import Upload from 'lucide-react-native/icons/upload';
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { ROUTE } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Circle, color, ListItem, Sheet, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

/** Begins something new from anywhere in the home area. */
export function AddNewMenu() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const { push } = useRouter();
  const { bottom } = useSafeAreaInsets();
  const { runWithConnectivityCheck } = useConnectivity();
  const { allowCreateIssue } = useIssuePermissionController();

  const issues = [
    { label: LL.common.newIssue(), Icon: ClipboardCheck, path: '/issues/create' },
    { label: LL.common.newGenericIssue(), Icon: ClipboardCheck, path: '/issues/create-generic' },
  ];
  const entries = [
    ...(allowCreateIssue ? issues : []),
    { label: LL.common.newFolder(), Icon: FolderPlus, path: `${ROUTE.fileRepo}?action=new-folder` },
    { label: LL.common.fileUpload(), Icon: Upload, path: `${ROUTE.fileRepo}?action=file-upload` },
  ];
  return (
    <>
      <Pressable
        testID="add-btn"
        aria-label={LL.common.addNew()}
        px="$tw3"
        br="$tw2"
        hoverStyle={{ backgroundColor: '$backgroundHover' }}
        pressStyle={{ backgroundColor: '$primary50' }}
        onPress={runWithConnectivityCheck(() => setIsOpen(true))}
      >
        <Circle size={44} bg="$primary">
          <Plus size={25} color={color.shade0} />
        </Circle>
      </Pressable>
      <Sheet modal disableDrag open={isOpen} onOpenChange={setIsOpen} snapPointsMode="fit" unmountChildrenWhenHidden>
        <Sheet.Overlay />
        <Sheet.Frame pb={bottom + 8}>
          <Sheet.Header>
            <Sheet.Title>{LL.common.addNew()}</Sheet.Title>
            <Sheet.CloseButton />
          </Sheet.Header>
          <YStack>
            {entries.map(({ label, Icon, path }) => (
              <ListItem
                key={path}
                onPress={() => {
                  setIsOpen(false);
                  push(path);
                }}
              >
                <Icon size={20} color={color.neutralGray800} />
                <ListItem.Text>{label}</ListItem.Text>
              </ListItem>
            ))}
          </YStack>
        </Sheet.Frame>
      </Sheet>
    </>
  );
}
