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
  find: () => Found | undefined | Promise<Found | undefined>;
}

/** Finds a program, or installs Debian's packages where that is possible without asking. */
export async function provide<Found>({ reason, name, packages, find }: Need<Found>): Promise<Found> {
  const found = await find();
  if (found) return found;
  const install = ['install', '--no-install-recommends', ...packages];
  const advice = `${reason} Install it (Debian, Ubuntu: sudo apt-get ${install.join(' ')}).`;
  if (process.getuid?.() !== 0 || !isProgram('/usr/bin/apt-get')) throw new Advice(advice);

  console.log(`Installing ${name} from Debian's packages: a minute or so, once.`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  for (const step of [['update'], ['--yes', ...install]]) {
    const { code, log } = await withProgress('installing', capture('apt-get', ['-qq', ...step], { env }));
    if (code !== 0) throw new Advice(`${log}\n${advice}`);
  }
  const installed = await find();
  if (!installed) throw new Advice(advice);
  return installed;
}
