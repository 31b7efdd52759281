import { RepositoryItemOperations } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';

import { type AskedChange, useChangeItems } from './change-items';
import { ConfirmChange } from './confirm-change';
import { FolderSelector } from './folder-selector';
import { NameDialog } from './name-dialog';
import { type RepositoryEntity } from './repository-repository';
import { ShareDialog } from './share-dialog';
import { trimFileStr } from './trim-names';

const { RENAME, STARRED, REMOVE_STARRED, SHARE, MOVE_TO, TRASH, RESTORE, HARD_DELETE } = RepositoryItemOperations;

/** What can be asked for about a file or a folder that is listed. */
export type ItemOperation =
  | typeof RENAME
  | typeof STARRED
  | typeof REMOVE_STARRED
  | typeof SHARE
  | typeof MOVE_TO
  | typeof TRASH
  | typeof RESTORE
  | typeof HARD_DELETE;

export interface AskedOperation {
  operation: ItemOperation;
  /** At least one. */
  entities: readonly RepositoryEntity[];
  /** The entities were ticked. */
  isBulk: boolean;
}

interface Props extends AskedOperation {
  /** The server has accepted it. */
  onDone: () => void;
  onClose: () => void;
}

/** Asks what an operation needs to know, or whether it is meant, and stays open until the server has accepted it. */
export function OperationDialog({ operation, entities, isBulk, onDone, onClose }: Props) {
  const { LL } = useI18nContext();
  const { mutate, isPending } = useChangeItems();
  const texts = LL.repository;
  const entity = entities[0]!;
  const total = String(entities.length);
  const names = { fileName: trimFileStr(entity.name, 30) };
  const name = isBulk ? texts.selectedItems({ total }) : entity.name;

  const change = (done: string, details: Omit<AskedChange, 'operation' | 'entityIDs'> = {}) =>
    mutate({ operation, entityIDs: entities.map(({ entityID }) => entityID), done, ...details }, { onSuccess: onDone });
  const confirm = (title: string, description: string, done: string) => (
    <ConfirmChange
      title={title}
      description={description}
      isPending={isPending}
      onClose={onClose}
      onConfirm={() => change(done)}
    />
  );

  switch (operation) {
    case RENAME:
      return (
        <NameDialog
          title={texts.renameModal.title({ fileName: trimFileStr(entity.name, 20) })}
          placeholder={texts.renameModal.placeholder()}
          name={entity.name}
          confirmLabel={LL.common.save()}
          isPending={isPending}
          onClose={onClose}
          onConfirm={(newName) => {
            const done = { oldName: names.fileName, newName: trimFileStr(newName, 30) };
            change(texts.renameModal.success(done), { name: newName });
          }}
        />
      );
    case SHARE: {
      const { success, bulkSuccess } = texts.shareModal;
      return (
        <ShareDialog
          name={name}
          entity={isBulk ? undefined : entity}
          isPending={isPending}
          onClose={onClose}
          onConfirm={(sharedUserIDs) =>
            isBulk
              ? change(bulkSuccess({ total }), { sharedUserIDs })
              : change(success(names), { sharedUserIDs, knownUserIDs: entity.sharedUsers ?? [] })
          }
        />
      );
    }
    case MOVE_TO: {
      const { title, success, bulkSuccess } = texts.moveToFolderModal;
      return (
        <FolderSelector
          title={title({ fileName: name })}
          isPending={isPending}
          onClose={onClose}
          onSelect={({ id, title: folderName }) => {
            const done = isBulk ? bulkSuccess({ total, folderName }) : success({ ...names, folderName });
            change(done, { parentID: id });
          }}
        />
      );
    }
    case STARRED:
    case REMOVE_STARRED: {
      const { add, remove, bulkAdd, bulkRemove } = texts.starModal;
      if (isBulk) {
        const { title, description, success } = operation === STARRED ? bulkAdd : bulkRemove;
        return confirm(title(), description({ total }), success({ total }));
      }
      const kind = texts[entity.kind]();
      return operation === STARRED
        ? confirm(add.title({ kind }), add.description({ kind }), add.success(names))
        : confirm(remove.title(), remove.description({ kind }), remove.success(names));
    }
    default: {
      const { title, description, success, bulkSuccess } = {
        [TRASH]: texts.moveToTrashModal,
        [RESTORE]: texts.restoreModal,
        [HARD_DELETE]: texts.deleteForeverModal,
      }[operation];
      return confirm(title(), description(), isBulk ? bulkSuccess({ total }) : success(names));
    }
  }
}
