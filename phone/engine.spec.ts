/*
 * Checks the app against the Hermes version that is installed: its compiler has to accept the
 * bundle of the platform under test, and the stored list of what the engine has must carry the
 * same version number.
 */
import path from 'node:path';

import { version } from 'hermes-compiler/package.json';

import { readPhoneBuild } from '../scripts/phone-build';
import { capture, root } from '../scripts/processes';
import { expect, test } from './journey';
import hermes from './native/hermes.json';

const compilers: Record<string, string> = {
  linux: 'linux64-bin/hermesc',
  darwin: 'osx-bin/hermesc',
  win32: 'win64-bin/hermesc.exe',
};

test('the compiler of a release build takes the bundle', async ({ platform }, testInfo) => {
  // A system that is not listed leaves the path at the folder, which cannot be run.
  const compiler = path.join(root, 'node_modules/hermes-compiler/hermesc', compilers[process.platform] ?? '');
  const { bundle } = readPhoneBuild(platform);
  const { code, log } = await capture(compiler, ['-w', '-emit-binary', '-out', testInfo.outputPath('app.hbc'), bundle]);
  expect(code, log).toBe(0);
});

test('what the engine has is known of the version in use', () => {
  expect(hermes.version, 'scripts/hermes-names.ts tells how to read it anew').toBe(version);
});
