import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';

import { commands, root } from './processes';

const run = (command: string, ...settings: string[]) =>
  execFileSync(process.execPath, [command, ...settings, '--json'], { cwd: root, encoding: 'utf8' });

/** The names of the entries that linked libraries bring into the app's manifest. */
function readLibraryEntries() {
  const folders: string[] = [];
  for (const kind of ['resolve', 'react-native-config']) {
    JSON.parse(run(commands.autolinking, kind, '--platform', 'android'), (name, value) => {
      if (name === 'sourceDir') folders.push(value);
      return value;
    });
  }
  return folders
    .map((folder) => path.join(folder, 'src/main/AndroidManifest.xml'))
    .filter((file) => existsSync(file))
    .flatMap((file) => [...readFileSync(file, 'utf8').matchAll(/<meta-data[^>]*?android:name=\s*"([^"]+)"/g)])
    .map(([, name]) => name);
}

// Otherwise the build ends with "Manifest merger failed".
test('an entry that a library gives as well takes its place', () => {
  const { android } = JSON.parse(run(commands.expo, 'config', '--type', 'introspect'))._internal.modResults;
  const entries: { $: Record<string, string> }[] = android.manifest.manifest.application[0]['meta-data'];
  const given = readLibraryEntries();
  expect(given).not.toHaveLength(0);
  const inTheWay = entries.filter(({ $ }) => given.includes($['android:name']) && !$['tools:replace']);
  expect(inTheWay).toEqual([]);
});
