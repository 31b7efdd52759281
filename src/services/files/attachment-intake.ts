import { type PickedFile } from '@/platform/contracts';
import { filePickers } from '@/platform/file-pickers';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { within } from '@/services/api/patience';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { type Capture } from './capture-result';
import { getQuestionAttachmentPath } from './file-names';
import { getPathOnPhone, moveFile, moveTo, removeRootFolderUnusedImagesBatch } from './local-files';
import { MediaQualityMap } from './media-quality';

/** Where new files go. */
export interface AttachmentPlace {
  /** What their names begin with, folders included. */
  base: string;
  /** The place of the first one, from 0: the length of its list, or the place of the file that is to be replaced. */
  position: number;
}

export interface StoredFile {
  path: string;
  /** ISO 8601 text. Only for what was made here: nobody knows it of files that come as they are. */
  createdAt?: string;
  /** The name of a document, as the person knows it. */
  name?: string;
}

export interface Intake {
  /** The paths of the stored files, in the order of the choice. For the list as it is now: it may have changed meanwhile. */
  paths: string[];
  /** How many of the picked files couldn't be stored. */
  failed: number;
  /** How many were chosen beyond the limit: browsers hold nobody to it. */
  leftOut: number;
}

/** Makes a picture fit for sending. */
export const compressImage = (uri: string, size = MediaQualityMap.large) => pictures.resize(uri, size);

/** Tells of a picture's name that it is stored as it was picked. It stands before the extension. */
const ORIGINAL = '.original';
const originalName = /\.original(-\d+)?\.\w*$/;

export const isOriginal = (path: string) => originalName.test(path);

/** The name of the file alone. An original is called what it will be. */
export const getFileName = (path: string) => path.split('/').at(-1)!.replace(originalName, '.jpg');

async function shrink(original: string): Promise<string> {
  const path = getPathOnPhone(original);
  try {
    return await moveTo(path.replace(originalName, ''), await compressImage(files.uri(path)));
  } catch (error) {
    // It may have moved with its report meanwhile.
    if (getPathOnPhone(original) === path) throw error;
    return shrink(original);
  }
}

/** One that never ends must not hold up the others. */
const SHRINK_MS = 60_000;

let earlierWork: Promise<unknown> = Promise.resolve();

/** A phone's memory holds few of its photos. */
function oneAtATime(work: () => Promise<string>): Promise<string> {
  const turn = earlierWork.then(work);
  earlierWork = within(SHRINK_MS, turn).catch(() => undefined);
  return turn;
}

/** Puts a smaller copy beside an original, and gives its path. */
export const shrinkOriginal = (path: string) => oneAtATime(() => shrink(path));

/** Gives the temporary address of a copy that is no larger than it has to be. The picked photo stays. */
export const shrinkPicked = (uri: string) =>
  oneAtATime(() => within(SHRINK_MS, pictures.resize(uri, MediaQualityMap.large, 1)));

/** Puts a photo or video of the camera in its place. */
export async function storeCapture({ uri, capturedAt }: Capture, place: AttachmentPlace): Promise<StoredFile> {
  // Nobody waits for it, and it reports its failures.
  void removeRootFolderUnusedImagesBatch();
  return { path: await moveFile(uri, place.position, place.base), createdAt: capturedAt };
}

async function storeAll(
  picked: PickedFile[],
  position: number,
  storeOne: (file: PickedFile, at: number) => Promise<StoredFile>,
  onStored?: (stored: StoredFile, file: PickedFile) => void,
) {
  const intake: Intake = { paths: [], failed: 0, leftOut: 0 };
  for (const file of picked) {
    try {
      const stored = await storeOne(file, position + intake.paths.length);
      intake.paths.push(stored.path);
      onStored?.(stored, file);
    } catch (error) {
      intake.failed += 1;
      observabilitySentry.logError(error);
    }
  }
  return intake;
}

interface Choice extends AttachmentPlace {
  /** Told at once what was picked, to show it until it is stored. Its addresses end with the operation. */
  onPicked?(picked: PickedFile[]): void;
  /** Told of each one when it is in its place, while others still wait. */
  onStored?(stored: StoredFile, file: PickedFile): void;
}

interface ImageChoice extends Choice {
  /** How many may be added; 1 to replace one. With 0 there is nothing to pick. */
  limit: number;
  kinds?: ('images' | 'videos')[];
}

/** From the phone's pictures. They are safe before `shrinkOriginal` makes them smaller; videos stay as they are. */
export async function pickImages({
  limit,
  kinds = ['images'],
  onPicked,
  onStored,
  ...place
}: ImageChoice): Promise<Intake> {
  if (limit < 1) return { paths: [], failed: 0, leftOut: 0 };
  const chosen = await filePickers.pickMedia({ kinds, limit });
  const picked = chosen.slice(0, limit);
  const surplus = chosen.slice(limit);
  surplus.forEach(({ uri }) => files.discard(uri));
  onPicked?.(picked);
  void removeRootFolderUnusedImagesBatch();
  const storeOne = async ({ uri, name, isImage }: PickedFile, position: number) => {
    if (!isImage) return { path: await moveFile(uri, position, place.base, name) };
    const target = getQuestionAttachmentPath(position, place.base) + ORIGINAL;
    return { path: await moveTo(target, uri, name), createdAt: new Date().toISOString() };
  };
  const storing = storeAll(picked, place.position, storeOne, onStored);
  // The app may end at any time: all are safe before the first one is made smaller.
  earlierWork = Promise.all([earlierWork, storing]);
  return { ...(await storing), leftOut: surplus.length };
}

/** Takes files of any kind. Only the extension of a document's name stays in the path. */
export async function pickDocuments({
  isMultiple = false,
  onPicked,
  onStored,
  ...place
}: Choice & { isMultiple?: boolean }): Promise<Intake> {
  const picked = await filePickers.pickDocuments({ isMultiple });
  onPicked?.(picked);
  const storeOne = async ({ uri, name }: PickedFile, position: number) => ({
    path: await moveFile(uri, position, place.base, name),
    name,
  });
  return storeAll(picked, place.position, storeOne, onStored);
}
