import { accessSync, constants } from 'node:fs';
import path from 'node:path';

import { Advice, capture, withProgress } from './processes';

export function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** Every place where a program of this name may be, the best one first. */
export function placesOf(name: string): string[] {
  const folders = (process.env.PATH ?? '').split(path.delimiter).filter(Boolean);
  return folders.map((folder) => path.join(folder, name));
}

interface Need<Found> {
  /** What needs which program. */
  reason: string;
  name: string;
  /** Debian's. */
  packages: string[];
  /** What Node runs to get it elsewhere, for people who may not install packages, and for systems without these. */
  download?: string[];
  /** What a person can do about it, if not install these packages. */
  advice?: string;
  find: () => Found | undefined | Promise<Found | undefined>;
}

/** Finds a program, or gets it where that is possible without asking. */
export async function provide<Found>({ reason, name, packages, download, advice, find }: Need<Found>): Promise<Found> {
  const found = await find();
  if (found) return found;
  const install = ['install', '--no-install-recommends', ...packages];
  const problems: string[] = [];

  if (process.getuid?.() === 0 && isProgram('/usr/bin/apt-get')) {
    console.log(`Installing ${name} from Debian's packages: a minute or so, once.`);
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    for (const step of [['update'], ['--yes', ...install]]) {
      const { code, log } = await withProgress('installing', capture('apt-get', ['-qq', ...step], { env }));
      if (code !== 0) {
        problems.push(log);
        break;
      }
    }
    const installed = await find();
    if (installed) return installed;
  }

  if (download) {
    console.log(`Downloading ${name}: a minute or so, once.`);
    const { log } = await withProgress('downloading', capture(process.execPath, download));
    const downloaded = await find();
    if (downloaded) return downloaded;
    // It tries several times, and tells the same each time.
    problems.push([...new Set(log.split('\n'))].join('\n'));
  }

  const remedy = advice ?? `Install it (Debian, Ubuntu: sudo apt-get ${install.join(' ')}).`;
  throw new Advice([...problems, `${reason} ${remedy}`].join('\n'));
}
