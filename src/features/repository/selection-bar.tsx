/*
 * Stands above the list while entries are being ticked and offers what can be done with all of
 * them together. The ticked entries come from the selection hook; from them and the open tab the
 * bar works out which buttons to show and which to disable. A press on download starts at once,
 * while every other operation is handed up through onAsk, so this component changes no entry
 * itself.
 */
import ArchiveRestore from 'lucide-react-native/icons/archive-restore';
import CheckCheck from 'lucide-react-native/icons/check-check';
import Download from 'lucide-react-native/icons/download';
import FolderInput from 'lucide-react-native/icons/folder-input';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import UserPlus from 'lucide-react-native/icons/user-plus';
import X from 'lucide-react-native/icons/x';
import { type ReactElement } from 'react';

import { RepositoryItemOperations } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { Button, Title, XStack, YStack } from '@/ui';

import { useRepositoryDownload } from './item-download';
import { type ItemOperation } from './operation-dialog';
import { SEARCH_ROW_HEIGHT, SUB_HEADER_HEIGHT } from './repository-header';
import { useRepositoryPlace } from './repository-place';
import { type RepositorySelection } from './selection';

const { STARRED, REMOVE_STARRED, SHARE, MOVE_TO, TRASH, RESTORE, HARD_DELETE } = RepositoryItemOperations;

interface Props {
  selection: RepositorySelection;
  /**
   * Gets only the operation, not the entries: whoever passes it in has to know the selection
   * already.
   */
  onAsk: (operation: ItemOperation) => void;
}

/**
 * Says how much is ticked, and changes all of it at once. It is as high as the header in whose place it stands: the rows
 * don't move under the finger that ticks the first one.
 */
export function SelectionBar({ selection: { entities, toggleAll, stop }, onAsk }: Props) {
  const { common, repository } = useI18nContext().LL;
  const { tab } = useRepositoryPlace();
  const download = useRepositoryDownload();
  // True only if all are starred. With one starred and one not, the button adds the star, and a
  // second press can then take it from both. For an empty selection this and isOwn are true, but
  // then the buttons are disabled anyway.
  const areStarred = entities.every(({ isStarred }) => isStarred);
  // One shared entry among ten of one's own is enough to make this false, since an operation is
  // applied to the whole selection.
  const isOwn = entities.every(({ isSharedWithMe }) => !isSharedWithMe);
  // The operation also serves as the React key, so it may occur once in a list. Without isAllowed
  // a button counts as allowed; a forbidden one stays in its place, disabled, so the others don't
  // shift while ticking goes on.
  const operations: {
    operation: ItemOperation | 'download';
    label: string;
    icon: ReactElement<{ size?: number; color?: string }>;
    isAllowed?: boolean;
  }[] =
    tab === 'trash'
      ? [
          { operation: RESTORE, label: repository.restore(), icon: <ArchiveRestore size={20} /> },
          { operation: HARD_DELETE, label: repository.deleteForever(), icon: <Trash size={20} /> },
        ]
      : [
          { operation: 'download', label: repository.download(), icon: <Download size={20} /> },
          {
            operation: areStarred ? REMOVE_STARRED : STARRED,
            label: areStarred ? repository.removeToStarred() : repository.addToStarred(),
            icon: <Star size={20} />,
          },
          { operation: SHARE, label: repository.share(), icon: <UserPlus size={20} /> },
          // Only the owner moves and throws away.
          {
            operation: MOVE_TO,
            label: repository.moveToFolder(),
            icon: <FolderInput size={20} />,
            isAllowed: isOwn,
          },
          { operation: TRASH, label: repository.moveToTrash(), icon: <Trash size={20} />, isAllowed: isOwn },
        ];
  // Both rows take their heights from the header's own constants. A number written here would come
  // apart from the header as soon as that one changes.
  return (
    <YStack px="$tw2">
      <XStack h={SUB_HEADER_HEIGHT} ai="center">
        <Button variant="ghost" p="$tw3" aria-label={common.close()} onPress={stop}>
          <Button.Icon>
            <X size={20} />
          </Button.Icon>
        </Button>
        <Title f={1} px="$tw1" numberOfLines={1} render="span" role="status">
          {repository.selectedItems({ total: String(entities.length) })}
        </Title>
        <Button variant="ghost" p="$tw3" aria-label={common.selectAll()} onPress={toggleAll}>
          <Button.Icon>
            <CheckCheck size={20} />
          </Button.Icon>
        </Button>
      </XStack>
      <XStack h={SEARCH_ROW_HEIGHT} ai="center" jc="space-around">
        {operations.map(({ operation, label, icon, isAllowed = true }) => (
          <Button
            key={operation}
            variant="ghost"
            p="$tw3"
            disabled={entities.length === 0 || !isAllowed}
            aria-label={label}
            onPress={() => (operation === 'download' ? void download(entities) : onAsk(operation))}
          >
            <Button.Icon>{icon}</Button.Icon>
          </Button>
        ))}
      </XStack>
    </YStack>
  );
}
