import { writeFile } from 'node:fs/promises';
import path from 'node:path';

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

const forBrowsers = ['--platform', 'web', '--source-maps'];

const app: Build = {
  name: 'web',
  title: 'the app for the browser',
  project: '.',
  sources: [...appSources, 'public', 'scripts/web-build.ts'],
  settings: forBrowsers,
  finish: listAppFiles,
};

/** The router with one empty screen: what any app on it costs at least. */
const yardstick: Build = {
  name: 'yardstick',
  title: 'the yardstick',
  project: 'bench/yardstick',
  sources: ['bench/yardstick', 'package-lock.json'],
  settings: forBrowsers,
};

export const builtApp = () => upToDate(app);
export const builtYardstick = () => upToDate(yardstick);

/** Playwright's configuration names this file as its set-up. */
export default builtApp;
