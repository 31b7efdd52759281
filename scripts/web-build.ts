import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';

import { appSources, type Build, filesBelow, upToDate } from './build';
import { root } from './processes';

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

/** Packs once, as small as can be, what the back end would have to pack in a hurry. It finds the result by its name. */
async function packFiles(folder: string) {
  const files = await Promise.all(
    ['_expo', 'assets'].map((part) => filesBelow(path.join(folder, part)).catch(() => [])),
  );
  const worthPacking = files.flat().filter((file) => /\.(js|css|ttf)$/.test(file));
  const pack = async (file: string) =>
    writeFile(path.join(root, `${file}.br`), await promisify(brotliCompress)(await readFile(path.join(root, file))));
  await Promise.all(worthPacking.map(pack));
}

const forBrowsers = ['--platform', 'web', '--source-maps'];

const app: Build = {
  name: 'web',
  title: 'the app for the browser',
  project: '.',
  sources: [...appSources, 'assets/poppins', 'public', 'scripts/web-build.ts'],
  settings: forBrowsers,
  finish: async (folder, version) => {
    await listAppFiles(folder, version);
    await packFiles(folder);
  },
};

/** The router with one empty screen: what any app on it costs at least. */
const yardstick: Build = {
  name: 'yardstick',
  title: 'the yardstick',
  project: 'bench/yardstick',
  sources: ['bench/yardstick', 'package-lock.json', 'scripts/web-build.ts'],
  settings: forBrowsers,
  finish: packFiles,
};

export const builtApp = () => upToDate(app);
export const builtYardstick = () => upToDate(yardstick);

/** Playwright's configuration names this file as its set-up. */
export default builtApp;
