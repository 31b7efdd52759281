import { type Page } from '@playwright/test';

export interface ReportFile {
  /** The id of its report. One that was begun without a network has an id of the phone's until it reaches the server. */
  reportID: string;
  name: string;
  /** SHA-256 as hexadecimal text. */
  checksum: string;
}

const byName = (one: ReportFile, other: ReportFile) => (one.name < other.name ? -1 : 1);

/** All files of reports on the phone. */
export async function getFilesOnPhone(page: Page): Promise<ReportFile[]> {
  const files = await page.evaluate(async () => {
    const found: { reportID: string; name: string; checksum: string }[] = [];
    const walk = async (folder: FileSystemDirectoryHandle, parents: string[]) => {
      for await (const entry of folder.values()) {
        if (entry.kind === 'directory') {
          await walk(entry as FileSystemDirectoryHandle, [...parents, entry.name]);
        } else if (parents.length === 2) {
          const file = await (entry as FileSystemFileHandle).getFile();
          const hash = new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer()));
          const checksum = Array.from(hash, (byte) => byte.toString(16).padStart(2, '0')).join('');
          found.push({ reportID: parents[1]!, name: entry.name, checksum });
        }
      }
    };
    await walk(await navigator.storage.getDirectory(), []);
    return found;
  });
  return files.sort(byName);
}

export interface ServerState {
  storedFiles: { path: string; checksum: string }[];
}

export interface ServerReport {
  reportID: string;
  scheduleKey: string;
  questionnaireName: string;
  status: string;
  questions: { comment?: string }[];
  signatures: unknown;
  selfieSignatures: unknown;
  datetimeOut: string;
  datetimeSubmitted: string;
}

/** The files that a report on the server names, each as often as it does. One that isn't in the storage has no checksum. */
export function getFilesOnServer({ storedFiles }: ServerState, report: ServerReport): ReportFile[] {
  const { reportID, questions, signatures, selfieSignatures } = report;
  const checksums = new Map(storedFiles.map(({ path, checksum }) => [path, checksum]));
  const paths = JSON.stringify({ questions, signatures, selfieSignatures }).match(/(?<=")report\/[^"]+/g) ?? [];
  return paths
    .map((path) => ({ reportID, name: path.split('/').at(-1)!, checksum: checksums.get(path) ?? '' }))
    .sort(byName);
}
