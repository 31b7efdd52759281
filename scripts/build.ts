import { createHash } from 'node:crypto';
import { existsSync, statSync } from 'node:fs';
import { readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { Advice, capture, commands, root, withProgress } from './processes';

export interface Build {
  /** The folder in `dist`. */
  name: string;
  /** As people read it. */
  title: string;
  project: string;
  /** Files and folders that it is made of, beside the settings in the environment. */
  sources: string[];
  /** For Expo's exporter. */
  settings: string[];
  /** Adds what the exporter doesn't make. `version` changes with everything that goes into the build. */
  finish?: (folder: string, version: string) => Promise<void>;
}

export const appSources = [
  'src',
  'app.json',
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'package.json',
  'package-lock.json',
  'scripts/never-drawn.js',
  'scripts/page-scripts.js',
  'scripts/reporting-names.js',
  'scripts/router-names.js',
  'scripts/single-imports.js',
  'scripts/build.ts',
];

/** The app asks the address that it came from. Only `npm start` runs app and back end on two ports. */
const environment: NodeJS.ProcessEnv = { ...process.env, NODE_ENV: 'production', EXPO_PUBLIC_DEV_BACKEND: '' };

export async function filesBelow(place: string): Promise<string[]> {
  const entries = await readdir(path.join(root, place), { withFileTypes: true });
  const lists = entries.map((entry) => {
    const file = path.join(place, entry.name);
    return entry.isDirectory() ? filesBelow(file) : [file];
  });
  return (await Promise.all(lists)).flat();
}

/** Changes with every file and setting that goes into the bundle. */
async function fingerprint({ sources }: Build): Promise<string> {
  const settingFiles = (await readdir(root)).filter((name) => name.startsWith('.env'));
  const present = [...sources, ...settingFiles].filter((place) => existsSync(path.join(root, place)));
  const lists = present.map((place) => (statSync(path.join(root, place)).isFile() ? [place] : filesBelow(place)));
  const files = (await Promise.all(lists)).flat().filter((file) => !/\.test\.tsx?$/.test(file));
  const contents = await Promise.all(files.sort().map((file) => readFile(path.join(root, file))));

  const hash = createHash('sha256');
  files.forEach((file, index) => hash.update(`${file}\0${contents[index]?.length}\0`).update(contents[index] ?? ''));
  const settings = Object.entries(environment).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  return hash.update(JSON.stringify(settings.sort())).digest('hex');
}

/** The folder with the build, made first when anything that goes into it has changed. */
export async function upToDate(build: Build): Promise<string> {
  const folder = path.join(root, 'dist', build.name);
  const stamp = `${folder}.stamp`;
  const wanted = await fingerprint(build);
  const built = await readFile(stamp, 'utf8').catch(() => '');
  if (built === wanted && existsSync(folder)) return folder;

  console.log(`Building ${build.title} …`);
  // Built beside the old one, so that a preview that is running never serves half an app.
  const fresh = `${folder}-${process.pid}`;
  const { code, log } = await withProgress(
    'building',
    capture(process.execPath, [commands.expo, 'export', ...build.settings, '--output-dir', fresh], {
      cwd: path.join(root, build.project),
      env: environment,
    }),
  );
  if (code !== 0) {
    await rm(fresh, { recursive: true, force: true });
    throw new Advice(`${log}\nThe app could not be built: the reason is above.`);
  }
  await build.finish?.(path.relative(root, fresh), wanted);
  await rm(folder, { recursive: true, force: true });
  await rename(fresh, folder);
  await writeFile(stamp, wanted);
  return folder;
}
