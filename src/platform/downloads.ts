import { Directory, File, Paths } from 'expo-file-system';
import { PermissionsAndroid, Platform } from 'react-native';

import { type Downloads } from './contracts';
import { DownloadError, failingAs } from './download-error';
import { endRun, fetchFile, folderIn, startRun, withoutSpecialSigns } from './fetched-files';
import { readZipEntries, unpackZipEntry } from './zip-archive';

const APP_FOLDER = 'Tavelo';
/** The downloads of whoever uses the phone at the moment. */
const ANDROID_DOWNLOADS = 'file:///sdcard/Download';
/** From this version on, an app may write there without asking. */
const ANDROID_11 = 30;

async function openDownloads(): Promise<Directory> {
  if (Platform.OS !== 'android') return folderIn(new Directory(Paths.document), APP_FOLDER);
  if (Platform.Version < ANDROID_11) {
    const answer = await PermissionsAndroid.request('android.permission.WRITE_EXTERNAL_STORAGE');
    if (answer !== 'granted') throw new DownloadError('storage', 'The app may not write to the downloads');
  }
  return folderIn(new Directory(ANDROID_DOWNLOADS), APP_FOLDER);
}

const MOST_REFUSED_NAMES = 99;

/**
 * An empty file with a name of its own: "till.jpg", then "till (2).jpg". On Android the files of an earlier installation
 * keep their names, too, though the app neither sees them nor may write to them.
 */
function claimName(folder: Directory, name: string): File {
  const [, base = name, extension = ''] = /^(.+?)(\.[^.]*)?$/s.exec(name) ?? [];
  let refusals = 0;
  for (let count = 1; ; count++) {
    const free = count === 1 ? name : `${base} (${count})${extension}`;
    if (new File(folder, free).exists) continue;
    try {
      const file = folder.createFile(free, null);
      file.write('');
      return file;
    } catch (error) {
      if (++refusals > MOST_REFUSED_NAMES) throw error;
    }
  }
}

async function place(source: File, folder: Directory, name: string): Promise<File> {
  const target = claimName(folder, name);
  try {
    await source.copy(target, { overwrite: true });
  } catch (error) {
    target.delete();
    throw error;
  }
  return target;
}

async function unpack(archive: File, run: Directory, target: Directory, placed: File[]): Promise<void> {
  const handle = archive.open();
  try {
    // All names are looked at before the first file is written.
    for (const entry of readZipEntries(handle)) {
      const part = new File(run, 'part');
      part.create({ overwrite: true });
      const output = part.open();
      try {
        unpackZipEntry(handle, entry, (piece) => output.writeBytes(piece));
      } finally {
        output.close();
      }
      const names = entry.path.map(withoutSpecialSigns);
      const name = names.pop()!;
      placed.push(await failingAs('storage', () => place(part, names.reduce(folderIn, target), name)));
    }
  } finally {
    handle.close();
  }
}

export const downloads: Downloads = {
  async save(request) {
    const target = await failingAs('storage', openDownloads);
    const run = await failingAs('storage', async () => startRun('downloads'));
    const placed: File[] = [];
    try {
      const fetched = new File(run, 'fetched');
      await fetchFile(request, fetched);
      if (request.isArchive) await failingAs('archive', () => unpack(fetched, run, target, placed));
      else await failingAs('storage', () => place(fetched, target, withoutSpecialSigns(request.name)));
    } catch (error) {
      for (const file of placed) file.delete();
      throw error;
    } finally {
      endRun(run);
    }
  },
};
