import { type FileKeeper } from '@/audits/attachments/file-keeper';
import { emptySlot, type Signature } from '@/domain/signatures';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { cameraHref, type Capture, useCapture } from '@/services/files/capture-result';
import { processFile } from '@/services/files/local-files';
import { useOwnAddress, useRouter } from '@/services/navigation/use-router';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

import { keepSignature, type SignatureResult, useSignatureResult } from './signature-result';

interface Slots {
  /** That of the screen. */
  pathname: string;
  report: { files: Pick<FileKeeper, 'expectFile' | 'deleteUnused'>; store(): Promise<void> };
  /** Holds the files of the report. */
  getFolder(): string;
  getSignature(index: number): Signature | undefined;
  setSignature(index: number, signature: Signature): void;
  setSelfie(index: number, path: string): void;
}

/** Fills the slots of an open report with a selfie and signatures. Each is on the phone at once. */
export function useSlots({ pathname, report, getFolder, getSignature, setSignature, setSelfie }: Slots) {
  const tellNotStored = useTellNotStored();
  const { push } = useRouter();
  const requester = useOwnAddress(pathname);

  const enter = async (change: () => void) => {
    change();
    // It reports its failures.
    await report.store().catch(tellNotStored);
  };

  /** When the file can't be stored, the slot stays as it was, and the person knows. A submission waits for the end. */
  const enterFile = async (uri: string, put: (folder: string) => Promise<string>, set: (path: string) => void) => {
    const endArrival = report.files.expectFile({ uri, kind: 'photos' });
    try {
      const path = await put(getFolder());
      await enter(() => set(path));
    } catch (error) {
      observabilitySentry.logError(error);
      tellNotStored();
    } finally {
      endArrival();
    }
  };

  useCapture(requester, async ({ uri }: Capture, index) => {
    await enterFile(
      uri,
      (folderPath) => processFile({ uri, folderPath }),
      (path) => setSelfie(index, path),
    );
    files.discard(uri);
  });

  const replaceSignature = (index: number, signature: Signature) => {
    const before = getSignature(index)?.path;
    setSignature(index, signature);
    if (before) void report.files.deleteUnused([before]);
  };

  useSignatureResult(requester, ({ index, requester: _, ...result }: SignatureResult) =>
    enterFile(
      result.path,
      (folder) => keepSignature(result, folder),
      (path) => replaceSignature(index, { ...result, path }),
    ),
  );

  return {
    /** Changes the report's entries, and brings them to the phone. */
    enter: (change: () => void) => void enter(change),
    onPressSelfie: (index: number) =>
      push(cameraHref({ requester, slot: index, mode: 'photo', side: 'front', isSelfie: true })),
    onPressSignature: (index: number) => {
      const { name, position, path } = getSignature(index) ?? emptySlot;
      push({ pathname: '/questionnaire/signature', query: { requester, index, name, position, path } });
    },
    onRemoveSignature: (index: number) => void enter(() => replaceSignature(index, emptySlot)),
  };
}
