import { atom } from 'jotai';

import { files } from '@/platform/files';
import { confirmed } from '@/services/api/confirmed';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { openUnsentWork } from '@/services/session/open-unsent-work';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { arrivalNote } from './arrival-note';
import { getFileName, isOriginal, shrinkOriginal, type StoredFile } from './attachment-intake';
import { type FileKind } from './file-kind';
import { getMimeType } from './file-names';
import { deleteAttachmentByURI } from './local-files';
import { type SendableFile, uploadAttachment, type UploadedFile } from './upload-attachment';
import { findUploadFault, type UploadFileValidationErrorCodeEnum, type UploadRules } from './upload-rules';

export type ListedFile = Omit<SendableFile, 'size' | 'requestID'>;

export type Attachment = { file: ListedFile } & (
  | { status: 'not-started' | 'in-progress' }
  | { status: 'completed'; uploadedFile: UploadedFile }
  | { status: 'error'; error: unknown }
);

/** By ids of their own, in the order in which they were added. */
export type Attachments = Readonly<Record<string, Attachment>>;

/** The server's keys of the files that have arrived, by the ids of the attachments. */
export const getReferenceKeys = (attachments: Attachments): Record<string, string> =>
  Object.fromEntries(
    Object.entries(attachments).flatMap(([id, attachment]) =>
      attachment.status === 'completed' ? [[id, attachment.uploadedFile.referenceKey]] : [],
    ),
  );

/** What was just taken or picked. It can be shown, but not sent yet. */
export interface ArrivingFile {
  kind: FileKind;
  /** Temporary. */
  uri: string;
}

/** More would only slow each other down, and a browser opens no more than six connections. */
const AT_A_TIME = 3;

type StoredAttachment = Pick<Attachment, 'file'> & { uploadedFile?: UploadedFile };

const workOf = (userID: string) => openUnsentWork<Record<string, StoredAttachment>>('uploads', () => userID);

/**
 * Files that a person adds to what isn't sent yet: a comment, a new issue. Each goes to the server at once, and stays on the
 * phone, also through a restart, until it is removed or the list is cleared.
 */
export class UploadList {
  readonly attachmentsAtom = atom<Attachments>({});
  /** They become attachments when they are in their place. */
  readonly arrivingAtom = atom<readonly ArrivingFile[]>([]);
  private readonly work;
  private readonly running = new Map<string, AbortController>();

  constructor(
    userID: string,
    private readonly draft: string,
    private readonly options: UploadRules = {},
  ) {
    this.work = workOf(userID);
    const stored = Object.entries(this.work.read(draft) ?? {});
    const restored = stored.map(([id, { file, uploadedFile }]): [string, Attachment] => [
      id,
      uploadedFile ? { file, status: 'completed', uploadedFile } : { file, status: 'not-started' },
    ]);
    rootStateStore.set(this.attachmentsAtom, Object.fromEntries(restored));
    this.sendNext();
  }

  get = (): Attachments => rootStateStore.get(this.attachmentsAtom);

  expect(files: readonly ArrivingFile[]): void {
    rootStateStore.set(this.arrivingAtom, (before) => [...before, ...files]);
    files.forEach(({ uri }) => arrivalNote.add(uri));
  }

  endArrival(uri: string): void {
    rootStateStore.set(this.arrivingAtom, (before) => before.filter((file) => file.uri !== uri));
    arrivalNote.end(uri);
  }

  /** Takes an expected file from its place on the phone, unless the list was cleared meanwhile. Gives what `add` gives. */
  async arrive(uri: string, { path, name = getFileName(path) }: Pick<StoredFile, 'path' | 'name'>) {
    if (!rootStateStore.get(this.arrivingAtom).some((file) => file.uri === uri)) {
      void deleteAttachmentByURI(path);
      return undefined;
    }
    const adding = this.add({ path, name, type: getMimeType(name) });
    this.endArrival(uri);
    return adding;
  }

  /**
   * Gives the reason when the file isn't taken; it is gone from the phone then. The list holds the file when the call
   * returns, before its size is known: should the app end now, the next start deletes what no list names.
   */
  async add(file: ListedFile): Promise<UploadFileValidationErrorCodeEnum | undefined> {
    const id = crypto.randomUUID();
    const count = Object.keys(this.get()).length + 1;
    const findFault = (size: number) => findUploadFault({ name: file.name, size }, count, this.options);
    const fault = findFault(0);
    if (fault) {
      void deleteAttachmentByURI(file.path);
      return fault;
    }
    void this.write({ ...this.get(), [id]: { file, status: 'not-started' } });
    // An original is sent as a smaller copy. What can't be read fails as an upload, in front of the person.
    const isTooLarge = isOriginal(file.path) ? undefined : findFault(await files.size(file.path).catch(() => 0));
    if (isTooLarge) this.delete(id);
    this.sendNext();
    return isTooLarge;
  }

  retry(id: string): void {
    if (this.get()[id]?.status === 'error') void this.change(id, { status: 'not-started' });
    this.sendNext();
  }

  delete(id: string): void {
    const { [id]: gone, ...others } = this.get();
    if (!gone) return;
    void this.write(others);
    this.running.get(id)?.abort();
    void deleteAttachmentByURI(gone.file.path);
  }

  /** Takes out what has gone with something that was sent. Files that were added since stay. */
  deleteSent(referenceKeys: readonly string[]): void {
    for (const [id, key] of Object.entries(getReferenceKeys(this.get()))) {
      if (referenceKeys.includes(key)) this.delete(id);
    }
  }

  isEmpty = (): boolean => Object.keys(this.get()).length === 0 && rootStateStore.get(this.arrivingAtom).length === 0;

  clear(): void {
    rootStateStore.get(this.arrivingAtom).forEach(({ uri }) => this.endArrival(uri));
    Object.keys(this.get()).forEach((id) => this.delete(id));
  }

  /** Gives whether it is stored. What the store refuses is reported, and is lost only if the app ends now. */
  private async write(attachments: Attachments): Promise<boolean> {
    rootStateStore.set(this.attachmentsAtom, attachments);
    if (Object.keys(attachments).length > 0) {
      return this.work.write(this.draft, attachments).then(
        () => true,
        () => false,
      );
    }
    this.work.remove(this.draft);
    return true;
  }

  /** Changes a file that is still there: others are added and removed while a file is on its way. */
  private async change(id: string, state: Partial<Attachment>): Promise<boolean> {
    const attachment = this.get()[id];
    if (!attachment) return false;
    return this.write({ ...this.get(), [id]: { file: attachment.file, ...state } as Attachment });
  }

  private sendNext(): void {
    for (const [id, { file, status }] of Object.entries(this.get())) {
      if (this.running.size >= AT_A_TIME) return;
      if (status === 'not-started') void this.send(id, file);
    }
  }

  private async send(id: string, file: ListedFile): Promise<void> {
    const call = new AbortController();
    this.running.set(id, call);
    void this.change(id, { status: 'in-progress' });
    try {
      const small = await this.shrink(id, file);
      // Deleted meanwhile.
      if (!small) return;
      // Under one id, also after a restart: a reply that got lost doesn't make it two files.
      const upload = () => uploadAttachment({ ...small, requestID: id }, call.signal);
      void this.change(id, { status: 'completed', uploadedFile: await confirmed(upload) });
    } catch (error) {
      void this.change(id, { status: 'error', error });
    } finally {
      this.running.delete(id);
      this.sendNext();
    }
  }

  /** Photos are on the list as they were picked, so that none is lost when the app ends before its turn comes. */
  private async shrink(id: string, file: ListedFile): Promise<ListedFile | undefined> {
    if (!isOriginal(file.path)) return file;
    const path = await shrinkOriginal(file.path);
    if (!this.get()[id]) {
      void deleteAttachmentByURI(path);
      return undefined;
    }
    const small = { ...file, path };
    const isStored = this.change(id, { file: small, status: 'in-progress' });
    // Until the stored list names the smaller one, the next start needs the original.
    void isStored.then((isNamed) => isNamed && deleteAttachmentByURI(file.path));
    return small;
  }
}

const lists = new Map<string, UploadList>();

const folderOf = (userID: string) => `uploads/${userID}`;

/** Where files lie that the person who is signed in adds to a list. */
export const getUploadFolder = () => folderOf(lastSignedInUser.get() ?? '');

/** Removes what the app left behind when it ended: files that no list of the person holds. */
async function removeForgotten(userID: string): Promise<void> {
  const work = workOf(userID);
  const folder = folderOf(userID);
  try {
    const found = (await files.list(folder)).map((name) => `${folder}/${name}`);
    const held = work.keys().flatMap((draft) => Object.values(work.read(draft) ?? {}).map(({ file }) => file.path));
    await Promise.all(found.filter((path) => !held.includes(path)).map(files.remove));
  } catch (error) {
    observabilitySentry.logError(error);
  }
}

/**
 * The list of that name, of the person who is signed in. It outlives the screens that show it. The options are those of its
 * first use.
 */
export function getUploadList(draft: string, options?: UploadRules): UploadList {
  const userID = lastSignedInUser.get() ?? '';
  const isFirst = ![...lists.keys()].some((name) => name.startsWith(`${userID}/`));
  // Nobody has added a file yet.
  if (isFirst) void removeForgotten(userID);
  const name = `${userID}/${draft}`;
  const list = lists.get(name) ?? new UploadList(userID, draft, options);
  lists.set(name, list);
  return list;
}
