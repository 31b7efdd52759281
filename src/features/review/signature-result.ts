import { useAtomValue } from 'jotai';
import { useEffect } from 'react';

import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getFolderPath } from '@/services/files/file-names';
import { processFile } from '@/services/files/local-files';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';

/** What the signature screen gives to the one that opened it. */
export interface SignatureResult {
  /** The address of the screen that asked. */
  requester: string;
  /** The place of the slot that was signed. */
  index: number;
  /** A new drawing lies in `SIGNATURE_FOLDER`. When only the words have changed, the path is that of the slot. */
  path: string;
  name: string;
  position: string;
  isSigned: true;
}

export const SIGNATURE_FOLDER = 'sig-test';

export const signatureResultAtom = personalCell<SignatureResult | null>(null);

/** Told once of each signature that was made for the requester, also when it appears only afterwards. */
export function useSignatureResult(requester: string, onResult: (result: SignatureResult) => void): void {
  const result = useAtomValue(signatureResultAtom, { store: rootStateStore });
  useEffect(() => {
    // Another effect may have taken it since the screen was drawn.
    if (result?.requester !== requester || rootStateStore.get(signatureResultAtom) !== result) return;
    rootStateStore.set(signatureResultAtom, null);
    onResult(result);
  }, [result, requester, onResult]);
}

/** Puts a new drawing into the folder of its report, and gives its path there. */
export async function keepSignature({ path }: Pick<SignatureResult, 'path'>, folderPath: string): Promise<string> {
  if (!path.startsWith(`${SIGNATURE_FOLDER}/`)) return path;
  const keptPath = await processFile({ uri: path, folderPath });
  // What stays behind only takes room.
  files.remove(getFolderPath(path)).catch((error: unknown) => observabilitySentry.logError(error));
  return keptPath;
}
