import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Kind, RepositoryItemOperations } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { ListItem, Sheet, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { NameDialog } from './name-dialog';
import { useRepositoryPlace } from './repository-place';
import { useChangeItem } from './repository-queries';
import { type RepositoryEntity } from './repository-repository';
import { trimFileStr } from './trim-names';

const { OPEN, RENAME, STARRED, REMOVE_STARRED, TRASH, RESTORE, HARD_DELETE } = RepositoryItemOperations;
type Action =
  | typeof OPEN
  | typeof RENAME
  | typeof STARRED
  | typeof REMOVE_STARRED
  | typeof TRASH
  | typeof RESTORE
  | typeof HARD_DELETE;

interface Props {
  entity: RepositoryEntity;
  onOpen: (entity: RepositoryEntity) => void;
  onClose: () => void;
}

/** What each action is called, what it asks first, and what it says when it is done. */
function useActionTexts({ name, kind }: RepositoryEntity) {
  const { repository } = useI18nContext().LL;
  const done = { fileName: trimFileStr(name, 30) };
  const what = { kind: repository[kind]() };
  const { starModal, moveToTrashModal, restoreModal, deleteForeverModal } = repository;
  return {
    [STARRED]: {
      label: repository.addToStarred(),
      title: starModal.add.title(what),
      description: starModal.add.description(what),
      done: starModal.add.success(done),
    },
    [REMOVE_STARRED]: {
      label: repository.removeToStarred(),
      title: starModal.remove.title(),
      description: starModal.remove.description(what),
      done: starModal.remove.success(done),
    },
    [TRASH]: {
      label: repository.moveToTrash(),
      title: moveToTrashModal.title(),
      description: moveToTrashModal.description(),
      done: moveToTrashModal.success(done),
    },
    [RESTORE]: {
      label: repository.restore(),
      title: restoreModal.title(),
      description: restoreModal.description(),
      done: restoreModal.success(done),
    },
    [HARD_DELETE]: {
      label: repository.deleteForever(),
      title: deleteForeverModal.title(),
      description: deleteForeverModal.description(),
      done: deleteForeverModal.success(done),
    },
  };
}

/** The sheet of one file or folder. Each change is confirmed first. */
export function ItemActions({ entity, onOpen, onClose }: Props) {
  const { LL } = useI18nContext();
  const { bottom } = useSafeAreaInsets();
  const { tab } = useRepositoryPlace();
  const { mutate } = useChangeItem();
  const [asked, setAsked] = useState<Exclude<Action, typeof OPEN>>();
  const texts = useActionTexts(entity);

  const actions: Action[] =
    tab === 'trash'
      ? [RESTORE, HARD_DELETE]
      : [
          ...(entity.kind === Kind.FILE ? [OPEN] : []),
          // Only the owner renames and throws away.
          ...(entity.isSharedWithMe ? [] : [RENAME]),
          entity.isStarred ? REMOVE_STARRED : STARRED,
          ...(entity.isSharedWithMe ? [] : [TRASH]),
        ];

  const labelOf = (action: Action) => {
    if (action === OPEN) return LL.repository.open();
    return action === RENAME ? LL.repository.rename() : texts[action].label;
  };

  const press = (action: Action) => {
    if (action !== OPEN) return setAsked(action);
    onClose();
    onOpen(entity);
  };

  if (asked === RENAME) {
    const { title, placeholder, success } = LL.repository.renameModal;
    return (
      <NameDialog
        title={title({ fileName: trimFileStr(entity.name, 20) })}
        placeholder={placeholder()}
        name={entity.name}
        confirmLabel={LL.common.save()}
        onClose={onClose}
        onConfirm={(name) => {
          const names = { oldName: trimFileStr(entity.name, 30), newName: trimFileStr(name, 30) };
          mutate({ entityID: entity.entityID, operation: RENAME, name, done: success(names) });
        }}
      />
    );
  }
  if (asked) {
    const { title, description, done } = texts[asked];
    return (
      <ConfirmDialog
        open
        onOpenChange={onClose}
        title={title}
        description={description}
        onConfirm={() => mutate({ entityID: entity.entityID, operation: asked, done })}
      />
    );
  }
  return (
    <Sheet modal open disableDrag snapPointsMode="fit" onOpenChange={onClose}>
      <Sheet.Overlay />
      <Sheet.Frame pb={bottom + 8}>
        <Sheet.Header>
          <Sheet.Title numberOfLines={2}>{entity.name}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <YStack>
          {actions.map((action) => (
            <ListItem key={action} py="$tw3" onPress={() => press(action)}>
              <ListItem.Text>{labelOf(action)}</ListItem.Text>
            </ListItem>
          ))}
        </YStack>
      </Sheet.Frame>
    </Sheet>
  );
}
