import { Kind, RepositoryItemOperations } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { MenuSheet } from '@/ui/menu-sheet';

import { useCopyLink } from './copy-link';
import { useRepositoryDownload } from './item-download';
import { type ItemOperation } from './operation-dialog';
import { type RepositoryTab, useRepositoryPlace } from './repository-place';
import { type RepositoryEntity } from './repository-repository';

const { OPEN, RENAME, STARRED, REMOVE_STARRED, SHARE, MOVE_TO, TRASH, RESTORE, HARD_DELETE } = RepositoryItemOperations;

type MenuOption = typeof OPEN | 'download' | 'copy-link' | ItemOperation;

/** What can be done with an entry where it is listed. Folders are opened by a press. */
export function getMenuOptions({ kind, isStarred, isSharedWithMe }: RepositoryEntity, tab: RepositoryTab) {
  if (tab === 'trash') return [RESTORE, HARD_DELETE];
  const isFile = kind === Kind.FILE;
  // Only the owner renames, moves and throws away.
  const isOwn = !isSharedWithMe && tab !== 'sharedWithMe';
  const options: (MenuOption | false)[] = [
    isFile && OPEN,
    'download',
    isOwn && RENAME,
    isStarred ? REMOVE_STARRED : STARRED,
    'copy-link',
    SHARE,
    isOwn && !(isFile && tab === 'recent') && MOVE_TO,
    isOwn && TRASH,
  ];
  return options.filter((option) => option !== false);
}

interface Props {
  entity: RepositoryEntity;
  onOpen: (entity: RepositoryEntity) => void;
  onAsk: (operation: ItemOperation) => void;
  onClose: () => void;
}

/** The sheet of one file or folder. */
export function ItemActions({ entity, onOpen, onAsk, onClose }: Props) {
  const { repository } = useI18nContext().LL;
  const { tab } = useRepositoryPlace();
  const download = useRepositoryDownload();
  const copyLink = useCopyLink();
  const labels: Record<MenuOption, string> = {
    [OPEN]: repository.open(),
    download: repository.download(),
    [RENAME]: repository.rename(),
    [STARRED]: repository.addToStarred(),
    [REMOVE_STARRED]: repository.removeToStarred(),
    'copy-link': repository.copyLink(),
    [SHARE]: repository.share(),
    [MOVE_TO]: repository.moveToFolder(),
    [TRASH]: repository.moveToTrash(),
    [RESTORE]: repository.restore(),
    [HARD_DELETE]: repository.deleteForever(),
  };
  const press = (option: MenuOption) => {
    if (option === OPEN) onOpen(entity);
    else if (option === 'download') void download([entity]);
    else if (option === 'copy-link') void copyLink(entity);
    else onAsk(option);
  };
  return (
    <MenuSheet
      title={entity.name}
      isOpen
      onClose={onClose}
      entries={getMenuOptions(entity, tab).map((option) => ({ label: labels[option], onPress: () => press(option) }))}
    />
  );
}
