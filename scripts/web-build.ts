import { createHash } from 'node:crypto';
import { existsSync, statSync } from 'node:fs';
import { readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { Advice, capture, commands, root, withProgress } from './processes';

interface Build {
  /** The folder in `dist`. */
  name: string;
  project: string;
  /** Files and folders that the bundle is made of, beside the settings in the environment. */
  sources: string[];
}

const app: Build = {
  name: 'web',
  project: '.',
  sources: [
    'src',
    'public',
    'app.json',
    'app.config.ts',
    'babel.config.js',
    'metro.config.js',
    'package.json',
    'package-lock.json',
    'scripts/page-scripts.js',
    'scripts/single-imports.js',
    'scripts/web-build.ts',
  ],
};

/** The router with one empty screen: what any app on it costs at least. */
const yardstick: Build = {
  name: 'yardstick',
  project: 'bench/yardstick',
  sources: ['bench/yardstick', 'package-lock.json'],
};

/** The app asks the address that it came from. Only `npm start` runs app and back end on two ports. */
const environment: NodeJS.ProcessEnv = { ...process.env, NODE_ENV: 'production', EXPO_PUBLIC_DEV_BACKEND: '' };

async function filesBelow(place: string): Promise<string[]> {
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

/**
 * Names all that the app is made of. public/app-sw.js keeps it, again with each new version; an open page finds out by the
 * second file whether it is still the newest.
 */
async function listAppFiles(folder: string, version: string) {
  const files = await Promise.all(['_expo', 'assets'].map((part) => filesBelow(path.join(folder, part))));
  const addresses = files.flat().map((file) => `/${path.relative(folder, file).replaceAll(path.sep, '/')}`);
  // The page of the UI kit is large, and for developers only.
  const list = JSON.stringify(addresses.filter((address) => !/\.map$|\/kit-[^/]+$/.test(address)));
  await writeFile(path.join(root, folder, 'app-files.js'), `// ${version}\nvar appFiles = ${list};\n`);
  await writeFile(path.join(root, folder, 'app-files.json'), list);
}

/** The folder with the built pages. Builds first when anything that goes into them has changed. */
async function upToDate(build: Build): Promise<string> {
  const folder = path.join(root, 'dist', build.name);
  const stamp = `${folder}.stamp`;
  const wanted = await fingerprint(build);
  const built = await readFile(stamp, 'utf8').catch(() => '');
  if (built === wanted && existsSync(path.join(folder, 'index.html'))) return folder;

  console.log(`Building ${build.name === 'web' ? 'the app for the browser' : `the ${build.name}`} …`);
  // Built beside the old one, so that a preview that is running never serves half an app.
  const fresh = `${folder}-${process.pid}`;
  const { code, log } = await withProgress(
    'building',
    capture(process.execPath, [commands.expo, 'export', '--platform', 'web', '--source-maps', '--output-dir', fresh], {
      cwd: path.join(root, build.project),
      env: environment,
    }),
  );
  if (code !== 0) {
    await rm(fresh, { recursive: true, force: true });
    throw new Advice(`${log}\nThe app could not be built: the reason is above.`);
  }
  if (build === app) await listAppFiles(path.relative(root, fresh), wanted);
  await rm(folder, { recursive: true, force: true });
  await rename(fresh, folder);
  await writeFile(stamp, wanted);
  return folder;
}

export const builtApp = () => upToDate(app);
export const builtYardstick = () => upToDate(yardstick);

/** Playwright's configuration names this file as its set-up. */
export default builtApp;
