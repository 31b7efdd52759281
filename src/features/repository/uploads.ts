import { atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { type PickedFile } from '@/platform/contracts';
import { files } from '@/platform/files';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { persevere } from '@/services/api/persevere';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { shrinkPicked } from '@/services/files/attachment-intake';
import { getExtension, getMimeType } from '@/services/files/file-names';
import { deleteAttachmentByURI, moveTo } from '@/services/files/local-files';
import { type FileInPieces, sendInPieces } from '@/services/files/piece-upload';
import { findUploadFault, UploadFileValidationErrorCodeEnum, type UploadRules } from '@/services/files/upload-rules';
import { failureReason } from '@/services/query/mutation-failure';
import { authStateRepository } from '@/services/session/auth-state';
import { openUnsentWork } from '@/services/session/open-unsent-work';
import { personalCell } from '@/services/stores/personal-cell';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

import { addListed } from './repository-queries';
import { repositoryRepository } from './repository-repository';
import { trimFileStr } from './trim-names';

/** A file on its way into a folder. */
export interface RepositoryUpload {
  id: string;
  file: FileInPieces;
  /** Empty at the top. */
  parentID: string;
  hasFailed: boolean;
  /** From 0 to 100. */
  progress?: number;
  /** All pieces have arrived under this id, so only the entry may be missing. */
  arrivedAs?: string;
}

const rules: UploadRules = { maxFileSize: 100_000_000, additionalValidTypes: ['ppt', 'pptx', 'apk'] };
const FOLDER = 'repository-uploads';

export const uploadsAtom = personalCell<readonly RepositoryUpload[]>([]);

const getUploads = () => rootStateStore.get(uploadsAtom);
const countUnderWay = () => getUploads().filter(({ hasFailed }) => !hasFailed).length;
const find = (id: string) => getUploads().find((each) => each.id === id);

/** What is known of each file that hasn't arrived, by its upload's id. Uploads end with the app and with the session. */
const unfinished = openUnsentWork<Pick<RepositoryUpload, 'file' | 'parentID' | 'arrivedAs'>>('repository-uploads');

function remember({ id, file: { content: _, ...file }, parentID, arrivedAs }: RepositoryUpload): void {
  // What the store refuses is reported. The upload goes on.
  unfinished.write(id, { file, parentID, arrivedAs }).catch(() => undefined);
}

function change(id: string, changes: Partial<RepositoryUpload>): void {
  rootStateStore.set(uploadsAtom, (before) => before.map((each) => (each.id === id ? { ...each, ...changes } : each)));
  const changed = find(id);
  if (changed && 'arrivedAs' in changes) remember(changed);
}

function remove(ids: readonly string[]): void {
  rootStateStore.set(uploadsAtom, (before) => before.filter(({ id }) => !ids.includes(id)));
  ids.forEach((id) => unfinished.remove(id));
}

interface LostUpload {
  id: string;
  name: string;
  /** Why it wasn't taken. */
  fault?: UploadFileValidationErrorCodeEnum;
}

/** Files that weren't taken, or whose upload ended with the app or the session, until the person has read so. */
export const lostUploadsAtom = personalCell<readonly LostUpload[]>([]);

/** To be called when the person is back. A file of which only the entry was missing arrives now. */
export async function findLostUploads(): Promise<void> {
  const session = authStateRepository.getAbortSignal();
  const ended = unfinished.keys().filter((id) => !find(id));
  const lost = ended.map(async (id) => {
    const { file, parentID, arrivedAs } = unfinished.read(id) ?? {};
    if (!file) return [];
    try {
      if (!arrivedAs) return [{ id, name: file.name }];
      addListed(await repositoryRepository.createFile(file, arrivedAs, parentID ?? ''), parentID ?? '');
      unfinished.remove(id);
      return [];
    } catch (error) {
      // Without an answer nobody knows yet.
      return error instanceof RefusalError ? [{ id, name: file.name }] : [];
    }
  });
  const found = (await Promise.all(lost)).flat();
  if (session.aborted) return;
  rootStateStore.set(lostUploadsAtom, (before) => [...before.filter(({ fault }) => fault), ...found]);
}

export function forgetLostUploads(): void {
  rootStateStore.get(lostUploadsAtom).forEach(({ id }) => unfinished.remove(id));
  rootStateStore.set(lostUploadsAtom, []);
}

/** One kind that is known admits all that were picked with it. */
export function findBatchFault(picked: readonly Pick<PickedFile, 'name' | 'size'>[], underWay: number) {
  const faults = picked.map(({ name, size = 0 }) => findUploadFault({ name, size }, underWay + picked.length, rules));
  const { FILE_TYPE_INVALID } = UploadFileValidationErrorCodeEnum;
  return (
    faults.find((fault) => fault && fault !== FILE_TYPE_INVALID) ?? (faults.includes(undefined) ? undefined : faults[0])
  );
}

let cleaning: Promise<void> | undefined;

/** Uploads end with the app. What it left behind then goes before the first file comes. */
export const forgetEarlierUploads = () => (cleaning ??= files.remove(FOLDER).catch(observabilitySentry.logError));

/** Sends one file, from its first piece unless only the answer about its entry was lost. */
async function send({ id, file, parentID, arrivedAs }: RepositoryUpload, session: AbortSignal) {
  let storageReferenceID = arrivedAs;
  if (!storageReferenceID) {
    storageReferenceID = crypto.randomUUID();
    const query = { fileName: file.name, fileType: file.type, fileSize: file.size, storageReferenceID };
    const address = await persevere(() => repositoryRepository.getUploadURL(query), session);
    await sendInPieces(address, file, {
      cancelled: session,
      onProgress: (progress) => {
        if (find(id)?.progress !== progress) change(id, { progress });
      },
    });
    change(id, { arrivedAs: storageReferenceID });
  }
  const reference = storageReferenceID;
  return persevere(() => repositoryRepository.createFile(file, reference, parentID), session);
}

/** Gives the file's name there, or nothing when the session ended meanwhile. */
export async function upload(id: string): Promise<string | undefined> {
  const session = authStateRepository.getAbortSignal();
  change(id, { hasFailed: false, progress: undefined });
  const started = find(id);
  if (!started) return;
  try {
    const entries = await send(started, session);
    if (session.aborted) return;
    addListed(entries, started.parentID);
    remove([id]);
    void deleteAttachmentByURI(started.file.path);
    return entries[0]?.name ?? started.file.name;
  } catch (error) {
    if (session.aborted) return void deleteAttachmentByURI(started.file.path);
    // A refusal means that the server doesn't have the pieces, whatever it said before.
    const isUnknown = error instanceof NoAnswerError || error instanceof ServerError;
    change(id, { hasFailed: true, ...(isUnknown ? {} : { arrivedAs: undefined }) });
    throw error;
  }
}

/** Shows picked files in the folder of that id, or at the top, and gives their ids. `takeIn` has to follow. */
export function expectFiles(picked: readonly PickedFile[], parentID: string): string[] {
  const uploads = picked.map(({ name, type, size = 0, content }): RepositoryUpload => {
    const id = crypto.randomUUID();
    const path = `${FOLDER}/${id}.${getExtension(name)}`;
    // A Mac takes the letters of a name apart, and then nobody finds it.
    const file = {
      path,
      name: name.normalize('NFC'),
      type: type || getMimeType(name) || 'application/octet-stream',
      size,
      content,
    };
    return { id, file, parentID, hasFailed: false };
  });
  rootStateStore.set(uploadsAtom, (before) => [...before, ...uploads]);
  uploads.forEach(remember);
  return uploads.map(({ id }) => id);
}

/** What a photo is called when it has become a JPEG. */
const toPhotoName = (name: string) => (/\.jpe?g$/i.test(name) ? name : `${name.replace(/\.\w+$/, '')}.jpg`);

export class UnreadablePhotoError extends Error {
  constructor(cause: unknown) {
    super('The photo could not become a JPEG', { cause });
  }
}

/** Whether a JPEG of the photo waits to be sent, because it is smaller or the photo's own kind isn't taken. */
async function takeInAsJpeg(uri: string, id: string): Promise<boolean> {
  await forgetEarlierUploads();
  const jpeg = await shrinkPicked(uri).catch((error: unknown) => {
    throw new UnreadablePhotoError(error);
  });
  const path = await moveTo(`${FOLDER}/${id}-small`, jpeg);
  const size = await files.size(path);
  const photo = find(id)?.file;
  if (photo && (size < (photo.size || Infinity) || findBatchFault([photo], 0))) {
    change(id, { file: { path, name: toPhotoName(photo.name), type: 'image/jpeg', size } });
    return true;
  }
  void deleteAttachmentByURI(path);
  return false;
}

/**
 * Copies a picked file to where it waits: its temporary address may end before it is sent. A browser has the file itself,
 * and a copy of 100 MB would only keep the person waiting. Of a photo a smaller copy is enough, if there can be one.
 */
export async function takeIn({ uri, name, content }: PickedFile, id: string, isPhoto = false): Promise<void> {
  try {
    try {
      if (isPhoto && (await takeInAsJpeg(uri, id))) return;
    } catch (error) {
      // Its own kind isn't taken, so it can't go as it is.
      if (find(id) && findBatchFault([{ name }], 0)) throw error;
      observabilitySentry.logError(error);
    }
    if (content) return;
    await forgetEarlierUploads();
    const expected = find(id);
    if (!expected) return;
    const { file } = expected;
    await files.adopt(uri, file.path);
    change(id, { file: { ...file, size: await files.size(file.path) } });
    // Somebody has signed out meanwhile.
    if (!find(id)) void deleteAttachmentByURI(file.path);
  } catch (error) {
    remove([id]);
    throw error;
  } finally {
    files.discard(uri);
  }
}

/** Failed ones stay until somebody sends them again, takes them out or asks for their folder anew. */
export function forgetFailedUploads(isMeant: (upload: RepositoryUpload) => boolean): void {
  const failed = getUploads().filter((each) => each.hasFailed && isMeant(each));
  remove(failed.map(({ id }) => id));
  failed.forEach(({ file }) => void deleteAttachmentByURI(file.path));
}

/** Ids of the files on their way into a folder. They stay the same while the files only move on. */
export function useUploadsIn(parentID: string): string[] {
  const idsAtom = useMemo(
    () =>
      atom((get) =>
        get(uploadsAtom)
          .filter((each) => each.parentID === parentID)
          .map(({ id }) => id)
          .join(' '),
      ),
    [parentID],
  );
  const ids = useAtomValue(idsAtom, { store: rootStateStore });
  return useMemo(() => ids.split(' ').filter(Boolean), [ids]);
}

export const useUpload = (id: string) =>
  useAtomValue(uploadsAtom, { store: rootStateStore }).find((each) => each.id === id);

export function useRepositoryUpload() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const tellNotStored = useTellNotStored();
  const { error: texts } = LL.repository;

  const send = async (id: string) => {
    try {
      const name = await upload(id);
      if (name !== undefined) toast.show(LL.inventory.uploadComplete(), { message: trimFileStr(name, 30) });
    } catch (error) {
      observabilitySentry.logError(error);
      toast.show(texts.uploadFailed(), { message: failureReason(error), preset: 'error' });
    }
  };

  const tellRefused = (refused: readonly PickedFile[], fault: UploadFileValidationErrorCodeEnum, isAlone: boolean) => {
    if (isAlone && countUnderWay() === 0) {
      return toast.show(texts.uploadFailed(), { message: texts[fault](), preset: 'error' });
    }
    // A toast would give way to that of the next file which arrives.
    const lost = refused.map(({ name }) => ({ id: crypto.randomUUID(), name, fault }));
    rootStateStore.set(lostUploadsAtom, (before) => [...before, ...lost]);
  };

  const add = async (picked: readonly PickedFile[], parentID: string, { isPhoto = false, isAlone = true } = {}) => {
    const named = isPhoto ? picked.map((photo) => ({ ...photo, name: toPhotoName(photo.name) })) : picked;
    const fault = findBatchFault(named, countUnderWay());
    if (fault) {
      picked.forEach(({ uri }) => files.discard(uri));
      return tellRefused(picked, fault, isAlone);
    }
    const ids = expectFiles(picked, parentID);
    for (const [index, file] of picked.entries()) {
      try {
        await takeIn(file, ids[index]!, isPhoto);
        void send(ids[index]!);
      } catch (error) {
        observabilitySentry.logError(error);
        if (error instanceof UnreadablePhotoError) {
          tellRefused([file], UploadFileValidationErrorCodeEnum.FILE_TYPE_INVALID, isAlone);
        } else tellNotStored();
      }
    }
  };

  return {
    /** Into the folder of that id, or to the top: all that were picked, or none. */
    initFileUpload: (picked: readonly PickedFile[], parentID: string) => add(picked, parentID),
    /** From the phone's gallery. One that isn't taken keeps no other back, and photos are made smaller. */
    async initMediaUpload(picked: readonly PickedFile[], parentID: string) {
      // A smaller GIF would no longer move.
      const isPhoto = ({ isImage, name }: PickedFile) => isImage && getMimeType(name) !== 'image/gif';
      const isAlone = picked.length === 1;
      await Promise.all(picked.map((file) => add([file], parentID, { isPhoto: isPhoto(file), isAlone })));
    },
    /** Once, however often it is pressed: a second try would make a second file. */
    retry: (id: string) => void (find(id)?.hasFailed && send(id)),
  };
}
