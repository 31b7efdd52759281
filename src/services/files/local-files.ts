import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { getExtension, getQuestionAttachmentPath, timeStamp } from './file-names';
import { getPresentPath } from './moved-files';

/** Where phones keep an app's documents. The longest beginning counts: a folder of ours may have the same name. */
const documentFolders = [
  /^.*\/Containers\/Data\/Application\/[A-F0-9-]+\/Documents\//,
  /^.*\/Documents\//,
  /^.*\/data\/user\/\d+\/[^/]+\/files\//,
  /^.*\/files\//,
];

function decoded(address: string): string {
  try {
    return decodeURIComponent(address);
  } catch {
    // A "%" of its own.
    return address;
  }
}

/**
 * The path below the app's documents, which is what records hold. Older records hold whole addresses, and the folder
 * moves with an update of the app.
 */
export function extractRelativePath(address: string): string {
  const path = address.startsWith('file://') ? decoded(address.slice('file://'.length)) : address;
  if (!path.startsWith('/')) return path;
  const folder = documentFolders.map((pattern) => pattern.exec(path)?.[0]).find(Boolean);
  return folder ? path.slice(folder.length) : path.split('/').slice(-2).join('/');
}

/** Where the file is now, also when the address is from before it moved. */
export const getPathOnPhone = (address: string): string => getPresentPath(extractRelativePath(address));

/** Also false for what can't be a file's path. */
export async function isLocalFileExist(address: string): Promise<boolean> {
  try {
    return await files.exists(getPathOnPhone(address));
  } catch {
    return false;
  }
}

/** Names hold the time to the second, and two files may come within one. A moved file keeps its old path to itself. */
async function getFreePath(path: string, ending: string): Promise<string> {
  let target = path + ending;
  for (let count = 2; await isLocalFileExist(target); count++) target = `${path}-${count}${ending}`;
  return target;
}

/** Puts a copy under the path, with the extension added, and gives the whole path. */
async function copyTo(path: string, source: string, extension = getExtension(source)): Promise<string> {
  const target = await getFreePath(path, extension && `.${extension}`);
  if (await isLocalFileExist(source)) {
    await files.copy(getPathOnPhone(source), target);
  } else {
    await files.adopt(source, target);
  }
  return target;
}

/** A copy in the folder, named after the present time. */
export const processFile = ({ uri, folderPath }: { uri: string; folderPath: string }): Promise<string> =>
  copyTo(`${folderPath}/${timeStamp()}`, uri);

/** Puts a captured or picked file in its place. The source goes when the copy is there. */
export const moveFile = (source: string, position: number, base: string, extension?: string): Promise<string> =>
  moveTo(getQuestionAttachmentPath(position, base), source, extension);

/** The same for a path that is known but for its extension. */
export async function moveTo(target: string, source: string, extension?: string): Promise<string> {
  // Asked before: once the file is in its place, whoever is to name it mustn't wait. The app may end at any time.
  const isOwn = await isLocalFileExist(source);
  const path = await copyTo(target, source, extension && getExtension(extension));
  try {
    if (isOwn) {
      await files.remove(getPathOnPhone(source));
    } else {
      files.discard(source);
    }
  } catch (error) {
    // The file is in its place; what stays behind only takes room.
    observabilitySentry.logError(error);
  }
  return path;
}

/** Whether the file is gone. One that is in cloud storage has none here, and stays there. */
export async function deleteAttachmentByURI(address: string): Promise<boolean> {
  try {
    const path = getPathOnPhone(address);
    if (await files.exists(path)) await files.remove(path);
    return true;
  } catch (error) {
    observabilitySentry.logError(error);
    return false;
  }
}

const LOOKED_AT = 200;
const REMOVED_AT_ONCE = 50;
const DAY = 24 * 60 * 60 * 1000;

/**
 * Removes pictures that lie in no folder: those that were picked for a form and never sent. A form that is open may
 * still need the young ones.
 */
export async function removeRootFolderUnusedImagesBatch(): Promise<void> {
  try {
    const names = (await files.list('')).slice(0, LOOKED_AT).filter((name) => /\.(jpe?g|png|gif)$/i.test(name));
    await Promise.all(
      names.slice(0, REMOVED_AT_ONCE).map(async (name) => {
        if ((await files.exists(name)) && Date.now() - (await files.changedAt(name)) > DAY) await files.remove(name);
      }),
    );
  } catch (error) {
    observabilitySentry.logError(error);
  }
}
