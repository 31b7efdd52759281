import { useAtomValue } from 'jotai';

import { type ArrivingFile } from '@/audits/attachments/arriving-files';
import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { type FileKeeper } from '@/audits/attachments/file-keeper';
import { type QuestionFileKind } from '@/audits/attachments/report-files';
import { useI18nContext } from '@/i18n/i18n-context';
import { type PickedFile } from '@/platform/contracts';
import { arrivalNote } from '@/services/files/arrival-note';
import {
  type Intake,
  isOriginal,
  pickDocuments,
  pickImages,
  storeCapture,
  type StoredFile,
} from '@/services/files/attachment-intake';
import { type Capture } from '@/services/files/capture-result';
import { rootStateStore } from '@/services/stores/root-state-store';
import { useToastController } from '@/ui';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

import { useTellNotTaken } from './use-tell-not-taken';

/** The position of a file, from 0. A sync gives it another path, but never another name. */
function findFile(files: string[], path: string): number {
  if (files.includes(path)) return files.indexOf(path);
  const name = getAttachmentMetadataKey(path);
  return files.findIndex((one) => getAttachmentMetadataKey(one) === name);
}

/** What the files belong to: a question of a report, or a product that is counted. */
export interface FileOwner {
  /** Tells its arriving files from those of others. */
  name: string;
  /** What the names of its files begin with. */
  base: string;
  report: { files: FileKeeper; keep(): Promise<void>; isOnPhone(): boolean };
  getFiles(kind: QuestionFileKind): string[];
  setFiles(kind: QuestionFileKind, files: string[]): void;
  /** Nothing when the file goes. */
  setDetails?(file: string, details: Omit<StoredFile, 'path'> | undefined): void;
}

/**
 * Adds files to what they belong to, and removes them. With the path of a file, what is added takes the place of that one,
 * whose file stays on the phone.
 */
export function useFileIntake({ name: question, base, report, getFiles, setFiles, setDetails }: FileOwner) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const tellNotStored = useTellNotStored();
  const arriving = useAtomValue(report.files.arrivingAtom, { store: rootStateStore });

  /** Files that take no other one's place. */
  const getNewFiles = (kind: QuestionFileKind) =>
    arriving.filter((file) => file.question === question && file.kind === kind && !file.replaced);

  const countFiles = (kind: QuestionFileKind) => getFiles(kind).length + getNewFiles(kind).length;

  const placeOf = (kind: QuestionFileKind, replaced?: string) => {
    const position = replaced === undefined ? countFiles(kind) : findFile(getFiles(kind), replaced);
    return { base, position };
  };

  const fail = useTellNotTaken();

  const remove = (kind: QuestionFileKind, file: string, successor: string[] = []) => {
    setDetails?.(file, undefined);
    const position = findFile(getFiles(kind), file);
    const files = getFiles(kind).flatMap((one, index) => (index === position ? successor : one));
    setFiles(kind, files);
    void report.files.deleteUnused([file]);
  };

  const enter = ({ uri, kind, replaced }: ArrivingFile, { path: stored, ...details }: StoredFile) => {
    setDetails?.(stored, details);
    const files = getFiles(kind);
    const position = replaced === undefined ? -1 : findFile(files, replaced);
    const others = files.map((file, index) => (index === position ? stored : file));
    setFiles(kind, position < 0 ? [...files, stored] : others);
    // At once: the report may be on its way to the server, or the app may end.
    void report.keep();
    if (!isOriginal(stored)) return;
    report.files.shrinkPicture(stored, uri).catch((error: unknown) => {
      // Somebody else may have signed in: the next opening tries again.
      if (!report.isOnPhone()) return;
      // What can't be read is no photo.
      remove(kind, stored, replaced === undefined ? [] : [replaced]);
      fail(error);
    });
  };

  /** Shows a file until it is stored. */
  const expectFile = (file: ArrivingFile) => {
    const letGo = report.files.expectFile(file);
    arrivalNote.add(file.uri);
    const endArrival = () => {
      letGo();
      arrivalNote.end(file.uri);
    };
    const arrive = (stored: StoredFile) => {
      if (report.files.isExpected(file)) enter(file, stored);
      else void report.files.deleteUnused([stored.path]);
      endArrival();
    };
    return { arrive, endArrival };
  };

  const keepPicked = async (
    kind: QuestionFileKind,
    replaced: string | undefined,
    pick: (place: Parameters<typeof pickDocuments>[0]) => Promise<Intake>,
  ) => {
    const arrivals = new Map<PickedFile, ReturnType<typeof expectFile>>();
    try {
      const { failed, leftOut } = await pick({
        ...placeOf(kind, replaced),
        onPicked: (picked) =>
          picked.forEach((file) => arrivals.set(file, expectFile({ uri: file.uri, kind, question, replaced }))),
        onStored: (stored, file) => arrivals.get(file)?.arrive(stored),
      });
      if (failed) tellNotStored();
      if (leftOut) toast.show(LL.errors.photosLeftOut(), { preset: 'error' });
    } catch (error) {
      fail(error);
    } finally {
      arrivals.forEach(({ endArrival }) => endArrival());
    }
  };

  return {
    arriving,
    getNewFiles,
    countFiles,

    async keepCapture(capture: Capture, replaced?: string) {
      const kind = capture.kind === 'photo' ? 'photos' : 'videos';
      const place = placeOf(kind, replaced);
      const { arrive, endArrival } = expectFile({ uri: capture.uri, kind, question, replaced });
      try {
        arrive(await storeCapture(capture, place));
      } catch (error) {
        fail(error);
      } finally {
        endArrival();
      }
    },

    /** The limit is that of the whole question. */
    pickPhotos: (limit: number, replaced?: string) =>
      keepPicked('photos', replaced, (place) =>
        pickImages({ ...place, limit: replaced === undefined ? limit - countFiles('photos') : 1 }),
      ),

    pickDocument: (replaced?: string) => keepPicked('documents', replaced, pickDocuments),

    deleteFile: (kind: QuestionFileKind, file: string) => remove(kind, file),
  };
}
