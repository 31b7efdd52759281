import { atom, useAtomValue } from 'jotai';

import { Kind } from '@/domain/file-repository';
import { currentLL, useI18nContext } from '@/i18n/i18n-context';
import { DownloadError } from '@/platform/download-error';
import { downloads } from '@/platform/downloads';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getEnding } from '@/services/files/file-names';
import { failureReason } from '@/services/query/mutation-failure';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Spinner, useToastController } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { findFreshEntry } from './repository-queries';
import { type RepositoryEntity, repositoryRepository } from './repository-repository';
import { MAX_TICKED } from './selection';
import { trimFileStr } from './trim-names';

/** How many archives are on their way. One that ends must not close the dialog of another. */
const runningArchivesAtom = atom(0);
const countArchives = (change: number) => rootStateStore.set(runningArchivesAtom, (before) => before + change);

/**
 * The name under which it is saved. Others chose it: no folder in it may lead elsewhere, and who renamed the file may have
 * left out the ending, without which no app opens it.
 */
export function getFileName({ name, mimeType = '' }: Pick<RepositoryEntity, 'name' | 'mimeType'>): string {
  const last = name.split(/[\\/]/).at(-1)!.replace(/^\.+$/, '') || 'file';
  const ending = getEnding(mimeType);
  return ending && !/\.\w+$/.test(last) ? `${last}.${ending}` : last;
}

const hasEnded = (error: unknown) =>
  error instanceof DownloadError && (error.status === 401 || error.status === 403 || error.status === 410);

/** The address of a file ends after some time: the list has a new one. */
export async function withFreshAddress<Result>(
  { entityID, signedURL = '' }: RepositoryEntity,
  fetchFrom: (address: string) => Promise<Result>,
): Promise<Result> {
  try {
    return await fetchFrom(signedURL);
  } catch (error) {
    const fresh = hasEnded(error) ? await findFreshEntry(entityID) : undefined;
    if (!fresh?.signedURL) throw error;
    return fetchFrom(fresh.signedURL);
  }
}

export const downloadFile = (entity: RepositoryEntity) =>
  withFreshAddress(entity, (address) => downloads.save({ address, name: getFileName(entity) }));

async function downloadArchive(entities: readonly RepositoryEntity[], name: string): Promise<void> {
  countArchives(1);
  try {
    const address = await repositoryRepository.getDownloadURL(entities.map(({ entityID }) => entityID));
    await downloads.save({ address, name: `${name}.zip`, isArchive: true });
  } finally {
    countArchives(-1);
  }
}

/** The most that a download of several files and folders may hold. */
const MOST_BYTES = 100_000_000;

/** Says what there is too much of for one download. One file or folder may have any size. */
export function findExcess(entities: readonly Pick<RepositoryEntity, 'size'>[]): 'items' | 'bytes' | undefined {
  if (entities.length === 1) return undefined;
  if (entities.length > MAX_TICKED) return 'items';
  return entities.reduce((sum, { size = 0 }) => sum + size, 0) > MOST_BYTES ? 'bytes' : undefined;
}

/** What the person is told when a file didn't come. */
export function downloadFailureReason(error: unknown): string | undefined {
  if (!(error instanceof DownloadError)) return failureReason(error);
  const { downloadErrors } = currentLL().gallery;
  if (error.reason) return error.reason;
  if (error.failure === 'network') return downloadErrors.networkError();
  return error.failure === 'storage' ? downloadErrors.storageError() : downloadErrors.genericError();
}

/** Puts files and folders where the person finds them. At least one. */
export function useRepositoryDownload() {
  const { common, gallery, repository } = useI18nContext().LL;
  const toast = useToastController();

  return async (entities: readonly RepositoryEntity[]) => {
    const excess = findExcess(entities);
    if (excess) return toast.show(repository.downloadLimit[excess](), { preset: 'error' });
    const entity = entities[0]!;
    const isAlone = entities.length === 1;
    const message = isAlone
      ? trimFileStr(entity.name, 30)
      : repository.selectedItems({ total: String(entities.length) });
    try {
      if (isAlone && entity.kind === Kind.FILE) {
        toast.show(common.downloading(), { message });
        await downloadFile(entity);
      } else {
        await downloadArchive(entities, isAlone ? getFileName(entity) : 'files');
      }
      toast.show(gallery.downloadSuccessful(), { message, preset: 'success' });
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(message, { message: downloadFailureReason(error), preset: 'error' });
    }
  };
}

/** Stands while archives are made and fetched. */
export function DownloadDialog() {
  const { title, description } = useI18nContext().LL.repository.downloadModal;
  const count = useAtomValue(runningArchivesAtom, { store: rootStateStore });
  return (
    <WarningDialog open={count > 0} onOpenChange={() => {}} title={title()} description={description()}>
      <Spinner size="large" color="$primary" />
    </WarningDialog>
  );
}
