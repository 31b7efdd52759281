/*
 * Shows the round plus button and the menu it opens, with entries for new issues, a new folder and
 * an upload. Pressing an entry only navigates: the path, with its action in the query for the two
 * file entries, tells the target screen what to begin. Which entries there are depends on the
 * permission to create issues, and their paths on the screen in front.
 */
import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import FolderPlus from 'lucide-react-native/icons/folder-plus';
import Plus from 'lucide-react-native/icons/plus';
import Upload from 'lucide-react-native/icons/upload';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { ROUTE } from '@/services/navigation/routes';
import { useCloseWithPage, useRouter } from '@/services/navigation/use-router';
import { Circle, color } from '@/ui';
import { MenuSheet } from '@/ui/menu-sheet';
import { Pressable } from '@/ui/pressable';

/** Begins something new from anywhere in the home area. */
export function AddNewMenu() {
  const { LL } = useI18nContext();
  const [isOpen, setIsOpen] = useState(false);
  const { push, replace, pathname } = useRouter();
  // The check wraps the opening of the menu only; the entries navigate without another one.
  const { runWithConnectivityCheck } = useConnectivity();
  // Hides both issue entries at once. The folder and the upload don't depend on it.
  const { allowCreateIssue } = useIssuePermissionController();
  useCloseWithPage(isOpen, () => setIsOpen(false));

  const issues = [
    { label: LL.common.newIssue(), Icon: ClipboardCheck, path: '/issues/create' },
    { label: LL.common.newGenericIssue(), Icon: ClipboardCheck, path: '/issues/create-generic' },
  ];
  // What is new goes into the open folder only where people see which one that is.
  const isInRepository = pathname === ROUTE.fileRepo;
  // In the repository the folder entry leads to the route plus "?action=new-folder", elsewhere to
  // the route plus "?tab=myFiles&action=new-folder". The part before the action must end in
  // "action=", as the entries append the bare name. The query comes after the path, so in the
  // repository these entries still start with the pathname and replace the screen.
  const repository = `${ROUTE.fileRepo}?${isInRepository ? '' : 'tab=myFiles&'}action=`;
  const entries = [
    ...(allowCreateIssue ? issues : []),
    { label: LL.common.newFolder(), Icon: FolderPlus, path: `${repository}new-folder` },
    { label: LL.common.fileUpload(), Icon: Upload, path: `${repository}file-upload` },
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
      <MenuSheet
        title={LL.common.addNew()}
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        entries={entries.map(({ label, Icon, path }) => ({
          label,
          icon: <Icon size={20} color={color.neutralGray800} />,
          // Back needn't lead to the same screen once more.
          onPress: () => (path.startsWith(pathname) ? replace(path) : push(path)),
        }))}
      />
    </>
  );
}
