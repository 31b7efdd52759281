import { readdirSync, readFileSync } from 'node:fs';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { type ExpoConfig, getConfig } from 'expo/config';

import { appSources, type Build, upToDate } from './build';
import { capture, commands, root } from './processes';

export const platforms = ['android', 'ios'] as const;
export type Platform = (typeof platforms)[number];

/** A native module of Expo's kind, with what its views take and tell. */
export interface NativeModule {
  functions: string[];
  props: string[];
  events: string[];
}

/** `Name("ExpoCrypto")`, or `Name(moduleName)` with a constant of the same file. */
function readName(source: string) {
  const [, name, constant] = /^\s+Name\((?:"(\w+)"|(?:\w+\.)*(\w+))\)/m.exec(source) ?? [];
  return name ?? new RegExp(`\\b${constant}\\b[^=\\n]*= "(\\w+)"`).exec(source)?.[1];
}

/** What a build of the app really links, as the Kotlin and Swift sources of the packages describe it. */
async function readLinkedModules(platform: Platform) {
  const settings = ['resolve', '--platform', platform, '--json'];
  const { log } = await capture(process.execPath, [commands.autolinking, ...settings]);
  const packages: { projects?: { sourceDir: string }[]; pods?: { podspecDir: string }[] }[] = JSON.parse(log).modules;
  const folders = packages.flatMap(({ projects = [], pods = [] }) => [
    ...projects.map(({ sourceDir }) => sourceDir),
    ...pods.map(({ podspecDir }) => podspecDir),
  ]);
  const linked: Record<string, NativeModule> = {};
  for (const folder of new Set(folders)) {
    for (const file of await readdir(folder, { recursive: true })) {
      if (!/\.(kt|swift)$/.test(file)) continue;
      const source = await readFile(path.join(folder, file), 'utf8');
      const name = readName(source);
      const list = (pattern: RegExp) =>
        [...source.matchAll(pattern)].flatMap(([found]) => found.match(/\w+(?=")/g) ?? []);
      if (!name) continue;
      // A view's events may stand in a list above: `Events(cameraEvents)`.
      const [, eventList] = /\bEvents\((\w+)\)/.exec(source) ?? [];
      linked[name] = {
        functions: list(/\b(Async)?Function(<.*>)?\(\s*"\w+"/g),
        props: list(/\bProp\(\s*"\w+"/g),
        events: [
          ...list(/\bEvents\([^)]*\)/g),
          ...(eventList ? list(new RegExp(`\\b${eventList} = [^)\\]]*`, 'g')) : []),
        ],
      };
    }
  }
  return linked;
}

const buildOf = ({ project, ...build }: Pick<Build, 'name' | 'title' | 'project' | 'sources'>): Build => ({
  ...build,
  project,
  // What a release build gives to the compiler of the phones' engine.
  settings: [...platforms.flatMap((platform) => ['--platform', platform]), '--no-bytecode', '--no-minify'],
  async finish(folder) {
    const { exp: manifest } = getConfig(path.join(root, project), {
      isPublicConfig: true,
      skipSDKVersionRequirement: true,
    });
    for (const platform of platforms) {
      const facts = { manifest, linkedModules: await readLinkedModules(platform) };
      await writeFile(path.join(root, folder, `${platform}.json`), JSON.stringify(facts));
    }
  },
});

const app = buildOf({
  name: 'phones',
  title: 'the app for phones',
  project: '.',
  sources: [...appSources, 'modules', 'scripts/phone-build.ts'],
});

const yardstick = buildOf({
  name: 'phone-yardstick',
  title: 'the yardstick for phones',
  project: 'bench/yardstick',
  sources: ['bench/yardstick', 'package-lock.json', 'scripts/phone-build.ts'],
});

export const builtPhones = () => upToDate(app);
export const builtPhoneYardstick = () => upToDate(yardstick);

export interface PhoneBuild {
  /** The file with all the JavaScript. */
  bundle: string;
  manifest: ExpoConfig;
  linkedModules: Record<string, NativeModule>;
}

/** From the app's folder, or that of another build for phones. */
export function readPhoneBuild(platform: Platform, folder = path.join(root, 'dist', app.name)): PhoneBuild {
  const scripts = path.join(folder, '_expo/static/js', platform);
  const [bundle = ''] = readdirSync(scripts).filter((name) => /^entry-.*\.js$/.test(name));
  return {
    bundle: path.join(scripts, bundle),
    ...JSON.parse(readFileSync(path.join(folder, `${platform}.json`), 'utf8')),
  };
}

/** Playwright's configuration names this file as its set-up. */
export default builtPhones;
