import { readFileSync } from 'node:fs';
import path from 'node:path';
import vm from 'node:vm';

import { buildSync } from 'esbuild';

import type * as NativeSide from '../native';
import { type Device } from './phone';

const scripts = new Map<string, vm.Script>();
/** Read once, however often the app is started. */
function compiled(file: string, read: () => string) {
  const script = scripts.get(file) ?? new vm.Script(read(), { filename: file });
  scripts.set(file, script);
  return script;
}

function readNativeSide() {
  const entryPoints = [path.join(__dirname, '../native/index.ts')];
  const settings = { bundle: true, target: 'es2022', globalName: 'nativeSide', write: false } as const;
  return buildSync({ entryPoints, ...settings }).outputFiles[0]?.text ?? '';
}

/** Starts the app in a JavaScript world of its own, which has nothing of Node's: only what `phone/native` puts there. */
export function startWorld(device: Device, bundle: string): typeof NativeSide {
  const context = vm.createContext({ device });
  compiled('native', readNativeSide).runInContext(context);
  compiled(bundle, () => readFileSync(bundle, 'utf8')).runInContext(context);
  return context.nativeSide;
}
