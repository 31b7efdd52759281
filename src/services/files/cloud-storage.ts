import { files } from '@/platform/files';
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

/** Sends a file of the phone. An interrupted one goes on where it was. */
export async function putInStorage(path: string, storedPath: string): Promise<void> {
  const storage = await getStorage();
  const { ref, uploadBytesResumable } = await import('firebase/storage');
  await files.lend(getPathOnPhone(path), async (content) => {
    const upload = uploadBytesResumable(ref(storage, storedPath), content, { contentType: getMimeType(path) });
    let stall: ReturnType<typeof setTimeout> | undefined;
    const onMove = () => {
      clearTimeout(stall);
      stall = setTimeout(() => upload.cancel(), STALL_TIME);
    };
    onMove();
    upload.on('state_changed', onMove);
    try {
      await upload;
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
    await getMetadata(ref(storage, storedPath));
    return true;
  } catch (error) {
    if ((error as { code?: string }).code === 'storage/object-not-found') return false;
    throw error;
  }
}
