import { atom, useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { DownloadError } from '@/platform/download-error';
import { fetchForOtherApp } from '@/platform/fetch-for-other-app';
import { useIsInFront } from '@/platform/use-is-in-front';
import { useRouter } from '@/services/navigation/use-router';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AlertDialog, Button, ProgressBar, Spinner, useToastController, XStack } from '@/ui';

import { hasPreview } from './file-preview';
import { downloadFailureReason, getFileName, withFreshAddress } from './item-download';
import { type RepositoryEntity } from './repository-repository';
import { trimFileStr } from './trim-names';

interface Opening {
  name: string;
  /** From 0 to 100, once it is known. */
  progress?: number;
  cancel: () => void;
}

/** The file that is fetched for another app: one at a time. */
const openingAtom = atom<Opening | undefined>(undefined);
const showOpening = (opening: Opening | undefined) => rootStateStore.set(openingAtom, opening);
const giveUp = () => rootStateStore.get(openingAtom)?.cancel();

/** Shows pictures and videos in the app, and all other files in the app that the phone has for them. */
export function useOpenFile() {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const toast = useToastController();

  const openInOtherApp = async (entity: RepositoryEntity) => {
    const { mimeType: type, size } = entity;
    const name = trimFileStr(entity.name, 30);
    const waiting = new AbortController();
    const { signal } = waiting;
    const cancel = () => {
      waiting.abort();
      showOpening(undefined);
    };
    const onProgress = (received: number, total = size) => {
      if (!signal.aborted) showOpening({ name, cancel, progress: total && (received / total) * 100 });
    };
    giveUp();
    showOpening({ name, cancel });
    try {
      const handOver = await withFreshAddress(entity, (address) =>
        fetchForOtherApp({ address, name: getFileName(entity), type, signal, onProgress }),
      );
      if (signal.aborted) return;
      showOpening(undefined);
      await handOver();
    } catch (error) {
      if (signal.aborted) return;
      // Whatever waits for the file ends with it.
      cancel();
      const message = error instanceof DownloadError ? downloadFailureReason(error) : LL.errors.notOpened();
      toast.show(name, { message, preset: 'error' });
    }
  };

  return (entity: RepositoryEntity) => {
    const { entityID, name, mimeType, signedURL } = entity;
    if (!hasPreview(mimeType)) void openInOtherApp(entity);
    else push({ pathname: '/repository/file-preview', query: { uri: signedURL, entityID, name, mimeType } });
  };
}

/** Stands while a file is fetched for another app. Whoever leaves the screen gives it up. */
export function OpeningDialog() {
  const isInFront = useIsInFront();
  const opening = useAtomValue(openingAtom, { store: rootStateStore });
  useEffect(() => (isInFront ? giveUp : undefined), [isInFront]);
  return opening ? <Waiting {...opening} /> : null;
}

/** Milliseconds. What comes sooner needs no dialog. */
const PATIENCE = 300;

function Waiting({ name, progress, cancel }: Opening) {
  const { common } = useI18nContext().LL;
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return (
    <AlertDialog open={isLate} onOpenChange={cancel}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4" w="90%" maw={480}>
          {/* Thai and Khmer have signs above and below their letters. */}
          <AlertDialog.Title lineHeight="$title">{common.downloading()}</AlertDialog.Title>
          <AlertDialog.Description>{name}</AlertDialog.Description>
          {progress === undefined ? (
            <Spinner size="large" color="$primary" />
          ) : (
            <ProgressBar progress={progress} textColor="$neutralGray800" aria-label={common.downloading()} />
          )}
          <XStack jc="flex-end">
            <Button variant="outlined" onPress={cancel}>
              {common.cancel()}
            </Button>
          </XStack>
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}
