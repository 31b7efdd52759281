import { Directory, File, Paths } from 'expo-file-system';

import { type FetchRequest } from './contracts';
import { DownloadError } from './download-error';

/** Android lets the app make something in a folder, but not write to a path where nothing is. */
export function folderIn(parent: Directory, name: string): Directory {
  const folder = new Directory(parent, name);
  return folder.exists ? folder : parent.createDirectory(name);
}

/** Not every file system takes these, and Android no address with a bracket. */
export const withoutSpecialSigns = (name: string) => name.replace(/[<>:"|?*[\]\p{Cc}]/gu, '_');

/** What is fetched lies in a folder of its own. What is left when the app ends goes with the next one of its kind. */
const runs = new Set<string>();
let runCount = 0;

export function startRun(kind: 'downloads' | 'opened'): Directory {
  const parent = folderIn(new Directory(Paths.cache), kind);
  for (const left of parent.list()) if (!runs.has(left.name)) left.delete();
  const name = `${Date.now()}-${++runCount}`;
  runs.add(name);
  return parent.createDirectory(name);
}

export function endRun(run: Directory): void {
  runs.delete(run.name);
  run.delete();
}

/** Fails with a `DownloadError`. */
export async function fetchFile(request: FetchRequest, target: File): Promise<void> {
  const { address, headers, signal, onProgress } = request;
  const task = File.createDownloadTask(address, target, {
    headers,
    signal,
    // In the background, an iPhone would wait for a network for days.
    sessionType: 'foreground',
    onProgress: ({ bytesWritten, totalBytes }) => onProgress?.(bytesWritten, totalBytes > 0 ? totalBytes : undefined),
  });
  // Android says nothing more of a download that is cancelled while it comes.
  const cancelled = new Promise<never>((_, reject) => {
    signal?.addEventListener('abort', () => reject(new Error('Cancelled')), { once: true });
  });
  try {
    await Promise.race([task.downloadAsync(), cancelled]);
  } catch (error) {
    // The phone tells it only in words.
    const status = /HTTP (\d{3})/.exec(String(error))?.[1];
    if (status) throw new DownloadError('refused', `Status ${status}`, { status: Number(status), cause: error });
    throw new DownloadError(
      /ENOSPC|no space|failed to move/i.test(String(error)) ? 'storage' : 'network',
      String(error),
      {
        cause: error,
      },
    );
  } finally {
    task.release();
  }
}
