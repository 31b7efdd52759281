import { atom, useAtomValue } from 'jotai';

import { Kind } from '@/domain/file-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { DownloadError } from '@/platform/download-error';
import { downloads } from '@/platform/downloads';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useIsFocused } from '@/services/navigation/use-router';
import { failureReason } from '@/services/query/mutation-failure';
import { rootStateStore } from '@/services/stores/root-state-store';
import { ListItem, Spinner, useToastController } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { findFreshEntry } from './repository-queries';
import { type RepositoryEntity, repositoryRepository } from './repository-repository';
import { trimFileStr } from './trim-names';

/** How many archives are on their way. One that ends must not close the dialog of another. */
const runningArchivesAtom = atom(0);
const countArchives = (change: number) => rootStateStore.set(runningArchivesAtom, (before) => before + change);

/** Others chose the name: no folder in it may lead elsewhere. */
export const getFileName = (name: string) => name.split(/[\\/]/).at(-1)!.replace(/^\.+$/, '') || 'file';

const hasEnded = (error: unknown) =>
  error instanceof DownloadError && (error.status === 401 || error.status === 403 || error.status === 410);

/** The address of a file ends after some time: the list has a new one. */
export async function downloadFile({ entityID, name, signedURL = '' }: RepositoryEntity): Promise<void> {
  const save = (address: string) => downloads.save({ address, name: getFileName(name) });
  try {
    await save(signedURL);
  } catch (error) {
    const fresh = hasEnded(error) ? await findFreshEntry(entityID) : undefined;
    if (!fresh?.signedURL) throw error;
    await save(fresh.signedURL);
  }
}

async function downloadFolder({ entityID, name }: RepositoryEntity): Promise<void> {
  countArchives(1);
  try {
    const address = await repositoryRepository.getDownloadURL([entityID]);
    await downloads.save({ address, name: `${getFileName(name)}.zip`, isArchive: true });
  } finally {
    countArchives(-1);
  }
}

/** Puts a file or a folder where the person finds it. */
export function useRepositoryDownload() {
  const { gallery } = useI18nContext().LL;
  const toast = useToastController();

  const reasonOf = (error: unknown) => {
    if (!(error instanceof DownloadError)) return failureReason(error);
    const { downloadErrors } = gallery;
    if (error.reason) return error.reason;
    if (error.failure === 'network') return downloadErrors.networkError();
    return error.failure === 'storage' ? downloadErrors.storageError() : downloadErrors.genericError();
  };

  return async (entity: RepositoryEntity) => {
    try {
      await (entity.kind === Kind.FILE ? downloadFile(entity) : downloadFolder(entity));
      toast.show(gallery.downloadSuccessful(), { message: trimFileStr(entity.name, 30) });
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(trimFileStr(entity.name, 30), { message: reasonOf(error), preset: 'error' });
    }
  };
}

/** An entry of the sheet of one file or folder. */
export function DownloadOption({ entity, onClose }: { entity: RepositoryEntity; onClose: () => void }) {
  const { repository } = useI18nContext().LL;
  const download = useRepositoryDownload();
  return (
    <ListItem
      py="$tw3"
      onPress={() => {
        onClose();
        void download(entity);
      }}
    >
      <ListItem.Text>{repository.download()}</ListItem.Text>
    </ListItem>
  );
}

/** Stands while archives are made and fetched. */
export function DownloadDialog() {
  const { title, description } = useI18nContext().LL.repository.downloadModal;
  const count = useAtomValue(runningArchivesAtom, { store: rootStateStore });
  const isInFront = useIsFocused();
  return (
    <WarningDialog open={isInFront && count > 0} onOpenChange={() => {}} title={title()} description={description()}>
      <Spinner size="large" color="$primary" />
    </WarningDialog>
  );
}
