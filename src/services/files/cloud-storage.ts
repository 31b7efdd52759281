import { type FullMetadata, type StorageReference } from 'firebase/storage';

import { files } from '@/platform/files';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { firebaseRepository } from '@/services/firebase/firebase-repository';

import { getMimeType } from './file-names';
import { getPathOnPhone } from './local-files';
import { RETRY_TIME, STALL_TIME } from './send-files';

async function getStorage() {
  const storage = await firebaseRepository.getStorage();
  storage.maxUploadRetryTime = RETRY_TIME;
  storage.maxOperationRetryTime = RETRY_TIME;
  return storage;
}

/** What another machine on the way answers passes for a success, too: only a record that names the file is one of it. */
function checkRecord({ fullPath, size }: Partial<FullMetadata>, file: StorageReference, sentSize?: number) {
  const isWhole = size === undefined || sentSize === undefined || size === sentSize;
  if (fullPath !== file.fullPath || !isWhole) throw new NoAnswerError('CONNECTION_ERROR');
}

/** Sends a file of the phone. An interrupted one goes on where it was. */
export async function putInStorage(path: string, storedPath: string): Promise<void> {
  const storage = await getStorage();
  const { ref, uploadBytesResumable } = await import('firebase/storage');
  await files.lend(getPathOnPhone(path), async (content) => {
    const file = ref(storage, storedPath);
    const upload = uploadBytesResumable(file, content, { contentType: getMimeType(path) });
    let stall: ReturnType<typeof setTimeout> | undefined;
    const onMove = () => {
      clearTimeout(stall);
      stall = setTimeout(() => upload.cancel(), STALL_TIME);
    };
    onMove();
    upload.on('state_changed', onMove);
    try {
      const { metadata, totalBytes } = await upload;
      checkRecord(metadata, file, totalBytes);
    } finally {
      clearTimeout(stall);
    }
  });
}

/** Where whoever has the address can read the file. */
export async function getDownloadAddress(storagePath: string): Promise<string> {
  const storage = await getStorage();
  const { getDownloadURL, ref } = await import('firebase/storage');
  return getDownloadURL(ref(storage, storagePath));
}

/** Throws when the storage can't be asked: only its own word means that a file is gone. */
export async function isInStorage(storedPath: string): Promise<boolean> {
  const storage = await getStorage();
  const { getMetadata, ref } = await import('firebase/storage');
  try {
    const file = ref(storage, storedPath);
    checkRecord(await getMetadata(file), file);
    return true;
  } catch (error) {
    if ((error as { code?: string }).code === 'storage/object-not-found') return false;
    throw error;
  }
}
